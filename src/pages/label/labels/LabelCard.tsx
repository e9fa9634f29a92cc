/*
 * Draws one label as a card with its name, its counts and an optional cover, and offers the
 * actions on it. A tap opens the works that carry the label; a long press or the dots button opens
 * a sheet for editing, changing or removing the cover, and deleting. The counts come from the
 * parent once they are known, and the card reads them itself when an action needs them sooner or
 * fresher. Editing is handed back to the parent through onEdit, while cover changes and deletion
 * are started here.
 */
import { useNavigation } from '@react-navigation/native'
import { memo } from 'react'
import { StyleSheet, View } from 'react-native'
import { type LabelUses, readLabelUses } from '@/db/label-uses'
import { type Translate, useText } from '@/i18n/i18n'
import { IconButton } from '@/kit/IconButton'
import { Image } from '@/kit/Image'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import type { UserLabel } from '@/types/record'
import { getLabelThumbImage } from '@/utils/images'
import { ActionSheet } from '@/utils/overlays'
import { sleep } from '@/utils/timing'
import { showMsg } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { changeCover, coverAddress, setCover } from '../cover'
import { deleteLabel } from '../edit-labels'

/**
 * One shared object for labels that nothing carries, so such cards are given the same reference at
 * each render. It must not be changed in place.
 */
export const NO_USES: LabelUses = { itemList: [], feedList: [] }
/** The sheet has gone before the dialog comes. */
const EDIT_DELAY_MS = 300

interface Props {
  uid: string
  item: UserLabel
  /** What carries the label; undefined until it is counted. */
  uses?: LabelUses
  onEdit: (label: UserLabel) => void
}

/**
 * A kind with no entries is left out: 3 works and 2 notes give two parts joined by a bar, 3 works
 * alone give one part, and nothing at all gives an empty line.
 */
function countLine({ itemList, feedList }: LabelUses, t: Translate): string {
  // The text is cut at its slash and the first part names the works.
  const [works = ''] = t('label_my').split('/')
  const counts = []
  if (itemList.length > 0) counts.push(`${works.trim()} ${itemList.length}`)
  if (feedList.length > 0) counts.push(`${t('statistic_feed')} ${feedList.length}`)
  return counts.join(' | ')
}

/** A label on its cover, with how much carries it. */
export const LabelCard = memo(function LabelCard({ uid, item, uses, onEdit }: Props) {
  const styles = useStyles()
  const t = useText()
  const database = useDatabase()
  const navigation = useNavigation()
  const { id, content, options } = item

  // Reads the uses of the user's labels anew and picks this one; a label absent from the result
  // counts as unused.
  const count = async () => (await readLabelUses(database, uid)).get(id) ?? NO_USES
  // The target screen needs both lists as parameters. Counts from the parent are passed on as they
  // are, and the database is read only while they are still undefined.
  const open = async () =>
    navigation.navigate('RankingLabelList', {
      ranking: { id, content },
      ...(uses ?? (await count())),
    })
  // Deletion rests on a fresh count rather than the uses prop, which may be undefined. One work or
  // one note is enough to stop it with a message.
  const remove = async () => {
    const { itemList, feedList } = await count()
    if (itemList.length + feedList.length > 0) showMsg(t('label_delete_msg'))
    else {
      const failed = (await deleteLabel(database, id)) === null
      showMsg(t(failed ? 'delete_failed' : 'delete_success'))
    }
  }
  // The sheet gets the texts and answers with an index, so both must come from this one array.
  // Removing the cover is offered only when there is one, which moves delete from index 3 to 2
  // without it.
  const choices = [
    {
      label: t('edit'),
      run: () => {
        void sleep(EDIT_DELAY_MS).then(() => onEdit(item))
      },
    },
    { label: t('rank_setting_change_cover'), run: () => changeCover(database, uid, item) },
    ...(options.img
      ? [{ label: t('rank_setting_remove_cover'), run: () => setCover(database, item, '') }]
      : []),
    { label: t('delete'), run: remove },
  ]
  const showChoices = () =>
    ActionSheet.show({
      title: content,
      options: choices.map(({ label }) => label),
      // An index outside the array does nothing.
      onPress: (index) => choices[index]?.run(),
      afterClose: true,
    })

  return (
    <View style={styles.card}>
      {options.img && (
        <Image
          source={{ uri: getLabelThumbImage(coverAddress(options.img)) }}
          style={StyleSheet.absoluteFill}
        />
      )}
      <Press
        style={[styles.face, options.img ? styles.veil : styles.plain]}
        onPress={open}
        onLongPress={showChoices}
        testID="label-card"
      >
        <Text style={styles.name} numberOfLines={1}>
          {content}
        </Text>
        <Text style={styles.counts} numberOfLines={1}>
          {countLine(uses ?? NO_USES, t)}
        </Text>
      </Press>
      <IconButton
        name="dots-horizontal"
        size={20}
        color="#fff"
        style={styles.menu}
        onPress={showChoices}
        accessibilityLabel={`${t('edit')} ${content}`}
        testID="label-card-menu"
      />
    </View>
  )
})

/**
 * The hidden overflow cuts the absolutely placed cover to the rounded corners. The face is
 * darkened over a cover in both themes, and without one only in the light theme, where the white
 * text lies on the brand colour.
 */
const useStyles = createStyles(({ colors, dark }) => ({
  card: {
    flex: 1,
    height: 92,
    borderRadius: 14,
    overflow: 'hidden',
    backgroundColor: dark ? colors.card : colors.brand,
  },
  face: { flex: 1, justifyContent: 'flex-end', gap: 2, padding: 12 },
  veil: { backgroundColor: dark ? 'rgba(0,0,0,0.45)' : 'rgba(0,0,0,0.6)' },
  plain: { backgroundColor: dark ? undefined : 'rgba(0,0,0,0.6)' },
  name: { color: '#fff', fontWeight: '600' },
  counts: { color: 'rgba(255,255,255,0.85)', fontSize: 12 },
  menu: { position: 'absolute', top: 0, right: 0 },
}))
