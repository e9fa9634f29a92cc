import { useOwnWords } from '@/i18n/own-words'
import { Press } from '@/kit/Press'
import { UserAvatar } from '@/kit/UserAvatar'
import { showMsg } from '@/utils/toast'
import { ItemStar } from '@/views/ItemStar'
import { ItemSummary } from '@/views/ItemSummary'
import { ItemTag } from '@/views/ItemTag'
import { Chapter, Row, Specimen, State } from './Specimen'
import { AUTHOR, PHOTOS, PUBLISHER, TITLES } from './samples'

/** Works and people. */
export function WorkShowcase() {
  return (
    <Chapter>
      <Works />
      <People />
    </Chapter>
  )
}

function Works() {
  const say = useOwnWords()
  const work = { id: '1', customImage: '', publisher: say(PUBLISHER), author: [say(AUTHOR)] }
  return (
    <>
      <Specimen
        name="GeneralItemInfo, ItemSummary"
        about={{
          en: 'A work of the record in a row; the first reads it and opens its page',
          zh_cn: '一行显示一部作品；前者会读取记录并可打开详情',
          zh_tw: '一列顯示一部作品；前者會讀取記錄並可開啟詳情',
        }}
      >
        <Press
          onPress={() => showMsg('onPress')}
          onLongPress={() => showMsg('onLongPress')}
          testID="work"
        >
          <ItemSummary
            item={{ ...work, type: 1, title: say(TITLES.short), image: PHOTOS.upright, thumb: 45 }}
          />
        </Press>
        <ItemSummary item={{ ...work, type: 2, title: say(TITLES.long), image: '', thumb: -1 }} />
      </Specimen>
      <Specimen
        name="ItemStar, ItemTag"
        about={{
          en: 'Small signs beside a title; a work without a rating has no star',
          zh_cn: '标题旁的小标记；未评分的作品没有星标',
          zh_tw: '標題旁的小標記；未評分的作品沒有星標',
        }}
      >
        <Row>
          <State name="45">
            <ItemStar thumb={45} />
          </State>
          <State name="5">
            <ItemStar thumb={5} />
          </State>
          <State name="-1">
            <ItemStar thumb={-1} />
          </State>
          <State name="tag">
            <ItemTag title={say({ en: '2nd time', zh_cn: '二刷', zh_tw: '二刷' })} />
          </State>
          <State name="theme">
            <ItemTag
              title={say({ en: '12 episodes', zh_cn: '共 12 集', zh_tw: '共 12 集' })}
              theme
            />
          </State>
        </Row>
      </Specimen>
    </>
  )
}

function People() {
  const say = useOwnWords()
  return (
    <Specimen
      name="UserAvatar"
      about={{
        en: 'A colour, a picture or neither, with the name beside it',
        zh_cn: '颜色、图片或默认头像，旁边可显示昵称',
        zh_tw: '顏色、圖片或預設頭像，旁邊可顯示暱稱',
      }}
    >
      <Row>
        <UserAvatar avatar="#DD3B44" nickname={say(AUTHOR)} />
        <UserAvatar avatar="" nickname="Nomra" onPress={() => {}} />
        <UserAvatar avatar={PHOTOS.square} size={56} />
      </Row>
    </Specimen>
  )
}
