import { useText } from '@/i18n/i18n'
import { Press } from '@/kit/Press'
import { UserAvatar } from '@/kit/UserAvatar'
import { showMsg } from '@/utils/toast'
import { ItemStar } from '@/views/ItemStar'
import { ItemSummary } from '@/views/ItemSummary'
import { ItemTag } from '@/views/ItemTag'
import { CardSpecimen } from './CardSpecimen'
import { Chapter, Row, Specimen, State } from './Specimen'
import { PHOTOS } from './samples'

/** Works and people. */
export function WorkShowcase() {
  return (
    <Chapter>
      <Works />
      <People />
      <CardSpecimen />
    </Chapter>
  )
}

function Works() {
  const t = useText()
  const work = {
    id: '1',
    customImage: '',
    publisher: t('showcase_publisher'),
    author: [t('showcase_author')],
  }
  return (
    <>
      <Specimen name="ItemSummary" about="showcase_about_work_rows">
        <Press
          onPress={() => showMsg('onPress')}
          onLongPress={() => showMsg('onLongPress')}
          testID="work"
        >
          <ItemSummary
            item={{
              ...work,
              type: 1,
              title: t('showcase_title_short'),
              image: PHOTOS.upright,
              thumb: 45,
            }}
          />
        </Press>
        <ItemSummary
          item={{ ...work, type: 2, title: t('showcase_title_long'), image: '', thumb: -1 }}
        />
      </Specimen>
      <Specimen name="ItemStar, ItemTag" about="showcase_about_work_signs">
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
            <ItemTag title={t('showcase_tag_second_time')} />
          </State>
          <State name="theme">
            <ItemTag title={t('showcase_tag_episodes')} theme />
          </State>
        </Row>
      </Specimen>
    </>
  )
}

function People() {
  const t = useText()
  return (
    <Specimen name="UserAvatar" about="showcase_about_avatar">
      <Row>
        <UserAvatar avatar="#DD3B44" nickname={t('showcase_author')} />
        <UserAvatar avatar="" nickname="Nomra" onPress={() => {}} />
        <UserAvatar avatar={PHOTOS.square} size={56} />
      </Row>
    </Specimen>
  )
}
