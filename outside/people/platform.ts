/*
 * Holds the publishing accounts and their posts as plain data, along with the function that turns
 * a ranking into its public form. A post is one of four shapes told apart by "kind", and the small
 * builders below fill in that field so that the data stays short. Posts refer to works by number
 * and to notes by author and work, and store ages in days instead of dates. Only publicRank looks
 * works up in the catalogue, at the time it is called.
 */
import { catalogued } from './catalogued.js'

/**
 * A titled chart. The order of works is the order of the chart, and the first one also lends its
 * picture to the whole in publicRank.
 */
interface Ranking {
  kind: 'ranking'
  id: string
  title: string
  desc: string
  works: number[]
}

/**
 * A line of text with several works under it. Unlike a ranking it has no id or title of its own.
 */
interface HotList {
  kind: 'list'
  text: string
  works: number[]
}

/**
 * One work recommended with a sentence of its own.
 */
interface Card {
  kind: 'work'
  work: number
  desc: string
}

/** Names a note by its author and work. */
interface Shared {
  /**
   * Carries no text, just a pointer. The post for work 601 by 后排左三, for example, means the entry
   * in notes-others.ts with the same "by" and "on". Both have to match exactly, and the pair is
   * clear only while no author has two notes on one work.
   */
  kind: 'note'
  by: string
  on: number
}

/** How many days ago it came out. */
type Post = { days: number } & (Ranking | HotList | Card | Shared)

/**
 * The id is a fixed text written by hand and has to differ from account to account. The
 * update_freq is a label beside the posts; their real spacing comes from each post's days.
 */
interface PublishingAccount {
  id: string
  name: string
  bio: string
  update_freq: 'daily' | 'weekly' | 'monthly' | 'irregular'
  avatar: string
  posts: Post[]
}

/**
 * Days come first in all four builders, so a column of posts reads as a timeline. Works are
 * trailing arguments, which is why the longer charts below spread an array into the call.
 */
const ranking = (
  days: number,
  id: string,
  title: string,
  desc: string,
  ...works: number[]
): Post => ({
  kind: 'ranking',
  days,
  id,
  title,
  desc,
  works,
})
const list = (days: number, text: string, ...works: number[]): Post => ({
  kind: 'list',
  days,
  text,
  works,
})
/**
 * The number after the days is the work, not a second age: card(14, 306, ...) is a post about work
 * 306 from 14 days ago.
 */
const card = (days: number, work: number, desc: string): Post => ({
  kind: 'work',
  days,
  work,
  desc,
})
const note = (days: number, by: string, on: number): Post => ({ kind: 'note', days, by, on })

/**
 * Kept as a constant so that other modules can pick out the rankings account by name without
 * repeating the text.
 */
export const RANKINGS = 'Nomra公榜'

/**
 * Posts run from newest to oldest within each account. Ages may be fractions for posts of the same
 * day: 0.2 is a little under five hours ago. Every work number has to exist in the catalogue, and
 * every note post needs its note.
 */
export const publishers: PublishingAccount[] = [
  {
    id: 'nomra-rankings',
    name: RANKINGS,
    bio: '由大家的记录汇成的榜单，每月更新',
    update_freq: 'monthly',
    avatar: '#C9972B',
    posts: [
      ranking(
        2,
        'chinese-novels',
        '一生要读的中文小说',
        '按记录人数与评分排出，每年修订一次',
        ...[104, 105, 106, 107, 109, 111, 112, 116, 101, 115, 110, 113],
      ),
      list(5, '上榜之后，大家最近在读', 115, 104, 116, 101, 110),
      ranking(
        9,
        'films-again',
        '年度重看电影',
        '被看过两次以上最多的影片',
        ...[203, 213, 231, 201, 206, 220, 229, 204, 218, 211],
      ),
      card(14, 306, '本月公榜升幅最大的一部剧，三个老人把秋天走成了一个圈。'),
      list(20, '榜单之外的遗珠：电影', 217, 219, 230, 216, 233),
      ranking(
        31,
        'night-podcasts',
        '深夜必听播客',
        '睡前一小时收听最多的节目',
        ...[403, 401, 404, 406, 402, 409, 405, 407],
      ),
      card(36, 403, '讲普通人的故事，适合一个人走夜路的时候听。'),
      list(44, '从书到剧，你更喜欢哪一版', 145, 308, 143, 309, 132, 318),
      card(52, 231, '三个小时的家常，看完想给家人拍一张背影。'),
      list(60, '榜单之外的遗珠：书', 112, 129, 139, 118, 137),
      ranking(
        70,
        'series-at-once',
        '一口气看完的剧',
        '从第一集到最后一集用时最短',
        ...[306, 313, 316, 312, 301, 320, 305, 315, 330],
      ),
      card(78, 801, '过去一年里被打开次数最多的一款游戏。'),
      list(86, '地铁上也能读完的薄书', 119, 122, 129, 104, 111),
      card(95, 116, '火塘边讲了一整天的故事，记录人数连续三个月上升。'),
      list(103, '大家的年度开年第一部电影', 204, 203, 234, 232, 224),
      card(112, 601, '公榜第一次有话剧进入前十。'),
      list(120, '听众选出的通勤专辑', 428, 426, 423, 431, 425),
      card(128, 110, '被标记为“会再读一遍”最多的散文集。'),
      list(136, '一家人一起看', 232, 204, 210, 224, 203),
      card(144, 320, '动画类评分第一，理由写得最多的两个字是“温柔”。'),
      list(152, '周末两天可以通关', 821, 817, 824, 814, 816),
      ranking(
        160,
        'world-literature',
        '世界文学入门',
        '第一次读外国小说，大家从这里开始',
        ...[117, 121, 122, 119, 124, 120, 131, 128, 130, 137],
      ),
      ranking(
        190,
        'live-shows',
        '值得买票的现场',
        '看过的人里，九成愿意再看一次',
        ...[601, 603, 616, 615, 608, 609, 605, 614],
      ),
      ranking(
        220,
        'hundred-hours',
        '一百小时俱乐部',
        '平均游戏时间超过一百小时',
        ...[801, 804, 813, 810, 818, 819, 802, 811, 806],
      ),
      ranking(
        250,
        'whole-albums',
        '可以单曲循环的专辑',
        '从头到尾没有一首想跳过',
        ...[423, 428, 426, 429, 421, 430, 434, 425, 432],
      ),
    ],
  },
  {
    id: 'today-notes',
    name: '今日书签',
    bio: '每天挑一篇写得好的感想',
    update_freq: 'daily',
    avatar: '#3B6E8F',
    posts: [
      note(0.2, '不吃香菜的猫', 110),
      note(1, '山月', 306),
      note(2, '旧书摊', 105),
      note(3, '周末影院', 203),
      note(4, '老周看片', 220),
      note(5, 'kiki在读书', 115),
      note(6, '慢车', 107),
    ],
  },
  {
    id: 'list-lab',
    name: '片单研究所',
    bio: '一张片单解决一个周末',
    update_freq: 'weekly',
    avatar: '#7A4E8A',
    posts: [
      list(0.5, '下雨天，适合把灯关掉看的电影', 204, 213, 217, 230, 229, 216),
      list(7, '主角都在路上', 209, 207, 203, 328, 222),
      list(14, '厨房戏特别好看的剧', 317, 313, 310, 306),
      note(16, '胶片机', 213),
    ],
  },
  {
    id: 'new-this-week',
    name: '每周新番新剧',
    bio: '本周开播、更新和完结',
    update_freq: 'weekly',
    avatar: '#D1495B',
    posts: [
      card(0.8, 325, '海边小镇的邮局收到一封迟到多年的信，本周每天更新。'),
      card(3, 326, '老巷子里的修灯铺子开张了，节奏很慢，适合配着晚饭看。'),
      card(8, 328, '雪地里的邮路还在延长，第二季已经可以接着看。'),
      list(15, '正在追的人最多', 325, 328, 320, 326),
    ],
  },
  {
    id: 'ear-cinema',
    name: '耳朵放映室',
    bio: '播客、专辑和广播剧',
    update_freq: 'weekly',
    avatar: '#2F7F79',
    posts: [
      card(1.5, 404, '三个人聊天，像坐在你家客厅的地毯上。'),
      list(6, '跑步五公里刚好一集', 407, 405, 401, 406),
      card(12, 453, '戴上耳机，宇宙真的闪烁了一下。'),
      note(18, '白噪音', 429),
    ],
  },
  {
    id: 'stage-notes',
    name: '前排与后排',
    bio: '剧场里发生的事',
    update_freq: 'monthly',
    avatar: '#8C2F39',
    posts: [
      note(4, '后排左三', 601),
      card(13, 603, '两个剧组抢一个舞台，三十多年过去，观众还在两边一起笑。'),
      list(40, '第一次进剧场看什么', 603, 607, 601, 608),
    ],
  },
  {
    id: 'save-point',
    name: '游戏存档点',
    bio: '给没有时间打游戏的人',
    update_freq: 'weekly',
    avatar: '#35524A',
    posts: [
      card(2.5, 816, '一局二十分钟，输了也觉得自己变强了。'),
      list(9, '和朋友坐在一张沙发上玩', 820, 817, 803, 818),
      note(11, '只玩简单模式', 813),
    ],
  },
  {
    id: 'night-shelf',
    name: '深夜书架',
    bio: '睡前读十页',
    update_freq: 'daily',
    avatar: '#2B3A67',
    posts: [
      card(0.4, 137, '一只没有名字的猫，把全家人看了个透。'),
      card(1.4, 112, '骆驼队走过去，童年也跟着走过去。'),
      note(2.4, 'Momo', 119),
      list(3.4, '十页就够的短章节', 119, 110, 112, 129),
    ],
  },
  {
    id: 'nomra-reads',
    name: 'Nomra Reads',
    bio: 'Books and films from the English shelf',
    update_freq: 'weekly',
    avatar: '#1F6F50',
    posts: [
      note(5, 'Marta', 152),
      card(10, 151, 'Sand, spice and a family that should have stayed at home.'),
      list(17, 'Long journeys, short chapters', 152, 151, 410, 824),
    ],
  },
  {
    id: 'old-prints',
    name: '老电影修复站',
    bio: '',
    update_freq: 'irregular',
    avatar: '#5C4742',
    posts: [
      card(21, 220, '新的修复版里，雨终于一滴一滴分得清了。'),
      list(66, '三个小时也不嫌长', 220, 202, 208, 231),
    ],
  },
  {
    id: 'letters',
    name: '编辑部来信',
    bio: '我们在做什么，想听你说什么',
    update_freq: 'irregular',
    avatar: '#B4654A',
    posts: [list(1.8, '这个月编辑部桌上的书', 116, 115, 125, 138), note(27, '二两茶', 112)],
  },
]

/** As posts carry it, and as whoever collects it keeps it. */
export function publicRank({ id, title, desc, works }: Ranking) {
  // The id is set after the spread so that it wins over any id the catalogue entry might bring: in
  // a chart a work goes by its did.
  const list = works.map((work) => {
    const entry = catalogued(work)
    return { ...entry, id: entry.did }
  })
  // The chart's image is that of its first work, so reordering the works can change the cover.
  // Without works, or without a picture on the first, it falls back to an empty string. The list
  // keeps the order of the works.
  return { id, title, desc, image: list[0]?.image ?? '', list }
}
