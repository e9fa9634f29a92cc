/*
 * Shows a photographed page with a tappable box over each recognised line, and hands the words of
 * the ticked lines to `onPick`. The frame is measured first; from its size follow the place of the
 * picture and then, through `boxesOf`, the places of the lines. Boxes, blocks and ticks share one
 * index, so the order of `blocks` must stay the same while the page is shown.
 */
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { ScanBadge } from '@/kit/camera/ScanBadge'
import { Image } from '@/kit/Image'
import { Press } from '@/kit/Press'
import type { Size } from '@/kit/zoom/zoom'
import { createStyles } from '@/theme/styles'
import type { PageText } from './read-photo'
import { TwoAnswers } from './TwoAnswers'
import { boxesOf, fitted, lineGap, textOfPicked } from './word-boxes'

interface Props {
  page: PageText
  onBack: () => void
  onPick: (text: string) => void
}

/** Lets the user tap the lines to take from a photographed page. */
export function WordPicker({ page: { path, size, blocks }, onBack, onPick }: Props) {
  const styles = useStyles()
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  // Null until the first layout, and until then neither picture nor boxes are drawn. A later
  // layout, as after a rotation, places both anew.
  const [frame, setFrame] = useState<Size | null>(null)
  // Holds indices into `blocks` rather than words, so two lines that read the same can be ticked
  // separately.
  const [picked, setPicked] = useState<ReadonlySet<number>>(new Set())
  const toggle = (index: number) => {
    // React skips the redraw when it gets the same object back, so the change goes into a copy.
    const next = new Set(picked)
    // `delete` answers false when the index was not there, and just then it is added.
    if (!next.delete(index)) next.add(index)
    setPicked(next)
  }

  const drawn = frame && fitted(size, frame)
  const boxes = drawn ? boxesOf(blocks, size, drawn) : []
  // Lines are low for a finger: each takes its share of the room between them.
  const room = Math.min(lineGap(boxes) / 4, 4)
  // With a gap of 12 the room is 3: each box grows by 3 on a side and `hitSlop` adds 3 more, so
  // two neighbours use up the 12 and meet without overlapping. From a gap of 16 on the limit of 4
  // holds, and without a gap the room is 0.
  return (
    <View style={[styles.area, { paddingBottom: bottom + 16 }]} testID="word-picker">
      <View
        style={styles.frame}
        onLayout={({ nativeEvent: { layout } }) =>
          setFrame({ width: layout.width, height: layout.height })
        }
      >
        {drawn && <Image source={{ uri: path }} style={[styles.picture, drawn]} />}
        {boxes.map(({ left, top, width, height }, index) => (
          <Press
            key={index}
            style={[
              styles.block,
              picked.has(index) && styles.picked,
              { left: left - room, top: top - room },
              { width: width + 2 * room, height: height + 2 * room },
            ]}
            hitSlop={room}
            onPress={() => toggle(index)}
            accessibilityRole="checkbox"
            aria-checked={picked.has(index)}
            accessibilityLabel={blocks[index]?.words}
            testID="word-block"
          />
        ))}
      </View>
      <TwoAnswers
        names={[t('back'), t('scan_take_text')]}
        onCancel={onBack}
        onConfirm={() => onPick(textOfPicked(blocks, picked))}
      />
      <ScanBadge text={t('scan_msg')} testID="scanner-hint" />
    </View>
  )
}

const useStyles = createStyles(() => ({
  area: { flex: 1, alignItems: 'center', gap: 16, backgroundColor: '#000' },
  frame: { flex: 1, alignSelf: 'stretch' },
  picture: { position: 'absolute' },
  block: {
    position: 'absolute',
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: '#000',
    backgroundColor: 'rgba(0,0,0,.2)',
  },
  picked: { backgroundColor: 'rgba(31,191,100,.3)' },
}))
