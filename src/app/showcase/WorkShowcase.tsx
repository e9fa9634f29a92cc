/*
 * Shows how works and people appear in rows and small signs, using fixed samples and no state. The
 * work that can be pressed answers with a short message, so a tap can be told from a long press.
 */
import { Press } from '@/kit/Press'
import { UserAvatar } from '@/kit/UserAvatar'
import { showMsg } from '@/utils/toast'
import { ItemStar } from '@/views/ItemStar'
import { ItemSummary } from '@/views/ItemSummary'
import { ItemTag } from '@/views/ItemTag'
import { CardSpecimen } from './CardSpecimen'
import { Chapter, Row, Specimen, State } from './Specimen'
import { AUTHOR, LONG_TITLE, PHOTOS, TITLE } from './samples'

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
  // What both summaries have in common. Each adds its own type, title, image and thumb.
  const work = {
    id: '1',
    customImage: '',
    publisher: '人民文学出版社',
    author: [AUTHOR],
  }
  // The two summaries are opposites: one has a picture and a thumb of 45, the other a long title,
  // an empty image and -1. Only the first sits in a `Press`. The stars below repeat 45 and -1 and
  // add 5 as a low value.
  return (
    <>
      <Specimen name="ItemSummary" about="A work of the record in a row">
        <Press
          onPress={() => showMsg('onPress')}
          onLongPress={() => showMsg('onLongPress')}
          testID="work"
        >
          <ItemSummary
            item={{
              ...work,
              type: 1,
              title: TITLE,
              image: PHOTOS.upright,
              thumb: 45,
            }}
          />
        </Press>
        <ItemSummary item={{ ...work, type: 2, title: LONG_TITLE, image: '', thumb: -1 }} />
      </Specimen>
      <Specimen
        name="ItemStar, ItemTag"
        about="Small signs beside a title; a work without a rating has no star"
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
            <ItemTag title="2nd time" />
          </State>
          <State name="theme">
            <ItemTag title="12 episodes" theme />
          </State>
        </Row>
      </Specimen>
    </>
  )
}

/**
 * The one `avatar` prop carries a colour, an empty text or the address of a picture. The last
 * sample leaves out the nickname and sets a size of its own.
 */
function People() {
  return (
    <Specimen name="UserAvatar" about="A colour, a picture or neither, with the name beside it">
      <Row>
        <UserAvatar avatar="#DD3B44" nickname={AUTHOR} />
        <UserAvatar avatar="" nickname="Nomra" onPress={() => {}} />
        <UserAvatar avatar={PHOTOS.square} size={56} />
      </Row>
    </Specimen>
  )
}
