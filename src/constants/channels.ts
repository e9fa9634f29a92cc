import type { ImageRequireSource } from 'react-native'
import aliyun from '../../assets/img/channel/aliyun.png'
import baidu from '../../assets/img/channel/baidu.png'
import bilibili from '../../assets/img/channel/bilibili.png'
import eBook from '../../assets/img/channel/e-book.png'
import fanqie from '../../assets/img/channel/fanqie.png'
import iqiyi from '../../assets/img/channel/iqiyi.png'
import jinjiang from '../../assets/img/channel/jinjiang.png'
import kindle from '../../assets/img/channel/kindle.png'
import mgtv from '../../assets/img/channel/mgtv.png'
import migu from '../../assets/img/channel/migu.png'
import qidian from '../../assets/img/channel/qidian.png'
import qimao from '../../assets/img/channel/qimao.png'
import qq from '../../assets/img/channel/qq.png'
import quark from '../../assets/img/channel/quark.png'
import wx from '../../assets/img/channel/wx.png'
import xiaomi from '../../assets/img/channel/xiaomi.png'
import youku from '../../assets/img/channel/youku.png'

/** Where a work was read or watched. */
export interface ChannelInfo {
  /** The name shown, the same in every language. */
  label: string
  /** The code that records hold. */
  value: string
  img?: ImageRequireSource
  icon?: 'theater' | 'book-open-page-variant-outline'
}

const NO_CHANNEL: ChannelInfo = { label: '无', value: 'none' }

export const MOVIE_CHANNELS: readonly ChannelInfo[] = [
  NO_CHANNEL,
  { label: '影院', value: 'cinema', icon: 'theater' },
  { label: '腾讯视频', value: 'qq', img: qq },
  { label: '爱奇艺', value: 'iqiyi', img: iqiyi },
  { label: '优酷视频', value: 'youku', img: youku },
  { label: '哔哩哔哩', value: 'bilibili', img: bilibili },
  { label: '芒果TV', value: 'mgtv', img: mgtv },
  { label: '咪咕视频', value: 'migu', img: migu },
  { label: '小米电视', value: 'xiaomi', img: xiaomi },
  { label: '阿里云盘', value: 'aliyun', img: aliyun },
  { label: '百度云盘', value: 'baidu', img: baidu },
  { label: '夸克网盘', value: 'quark', img: quark },
]

export const BOOK_CHANNELS: readonly ChannelInfo[] = [
  NO_CHANNEL,
  { label: '纸质书', value: 'paper', icon: 'book-open-page-variant-outline' },
  { label: '电子书', value: 'e-book', img: eBook },
  { label: 'Kindle', value: 'kindle', img: kindle },
  { label: '起点', value: 'qidian', img: qidian },
  { label: '晋江', value: 'jinjiang', img: jinjiang },
  { label: '微信阅读', value: 'wx', img: wx },
  { label: '番茄小说', value: 'fanqie', img: fanqie },
  { label: '七猫小说', value: 'qimao', img: qimao },
]
