/*
 * Lets the user mix a set of colours as hex strings and hands them back as RGB triples. The outer
 * component shows the sheet and remounts its content at each opening, so unconfirmed edits are
 * gone the next time. Inside, one list of slots feeds the preview, the row of slots and the
 * picker, and a second state says which slot the picker writes to. Confirming first asks the
 * picker for a readable colour, then converts the whole list, and calls back when both succeed.
 */
import { useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { COMMON } from '@/constants/common'
import { builtKey, useText } from '@/i18n/i18n'
import { Gradient } from '@/kit/Gradient'
import { Icon } from '@/kit/icons/Icon'
import { AnswerBar } from '@/kit/overlays/AnswerBar'
import { Dialog } from '@/kit/overlays/Dialog'
import { SheetScrollView } from '@/kit/overlays/SheetScrollView'
import { Press } from '@/kit/Press'
import { ColorPickerPanel, type ColorPickerPanelHandle } from '@/kit/pickers/ColorPickerPanel'
import { Text } from '@/kit/Text'
import { useQuickTap } from '@/kit/useQuickTap'
import { createStyles, useTheme } from '@/theme/styles'
import type { ColorTriple } from '@/theme/type-colors'
import { DEFAULT_HEX_COLOR } from '@/utils/colors'
import { type Colored, convertWidgetHexSlotsToRgb } from './color-slots'

/**
 * `as const` keeps the values as literal keys, which `t` can check, instead of plain strings.
 */
const TITLES = { bg: 'widget_custom_background', theme: 'widget_custom_theme' } as const
/**
 * Read by slot number, so a background needs a name here for each slot it starts with.
 */
const BG_NAMES = ['widget_color_1', 'widget_color_2', 'widget_color_3'] as const

interface ColorsProps {
  type: Colored
  /** As #RRGGBB; a background's third one may be empty. */
  initialColors: readonly string[]
  onCancel: () => void
  /**
   * Gets the converted colours, with an empty triple for a background's third one left out. The
   * dialog does not hide itself afterwards: that is up to the owner of `visible`.
   */
  onConfirm: (colors: readonly ColorTriple[]) => void
}

/** A sheet in which the user mixes the colours of the background or of the item types. */
export function WidgetColorDialog({ visible, ...colors }: ColorsProps & { visible: boolean }) {
  const t = useText()
  // `count` is the key of the content. It grows on opening and not on closing: false to true makes
  // 0 into 1, and back to false leaves 1. So the content stays mounted while the sheet goes away,
  // and starts afresh when it comes again.
  const [opening, setOpening] = useState({ visible, count: 0 })
  // Setting state while rendering makes React render again at once, before the children, so the
  // old content is never drawn in a new opening. The comparison ends the repetition.
  if (opening.visible !== visible) {
    setOpening({ visible, count: opening.count + (visible ? 1 : 0) })
  }
  return (
    <Dialog
      bottom
      visible={visible}
      onRequestClose={colors.onCancel}
      useKeyboardAvoiding
      accessibilityLabel={t(TITLES[colors.type])}
      testID="widget-colors"
    >
      <Colors key={opening.count} {...colors} />
    </Dialog>
  )
}

/**
 * Holds the edits of one opening. It must be mounted anew for other colours, since it reads
 * `initialColors` just once.
 */
function Colors({ type, initialColors, onCancel, onConfirm }: ColorsProps) {
  const styles = useStyles()
  const t = useText()
  const panel = useRef<ColorPickerPanelHandle>(null)
  // As many entries as slots on screen, for as long as this is mounted: a removed colour becomes
  // an empty string and keeps its place.
  const [slots, setSlots] = useState(initialColors)
  // Every choice of a slot counts, so that the panel drops what it could not read.
  const [active, setActive] = useState({ slot: 0, choices: 0 })
  // `choices` grows even when the slot chosen is the one already active, so `syncKey` changes and
  // the picker takes up the slot's colour again.
  const choose = (slot: number) => setActive(({ choices }) => ({ slot, choices: choices + 1 }))
  // `with` copies the array, so the state itself is not changed. It would throw for an index
  // outside the list.
  const withColor = (hex: string) => slots.with(active.slot, hex)

  // The place to add a colour lies below the cross that removes it.
  const isQuickTap = useQuickTap()
  // Reached by pressing an empty slot. The new third colour starts as a copy of the second:
  // '#102030', '#405060', '' becomes '#102030', '#405060', '#405060'. Then it becomes the active
  // one, so that the picker changes it next.
  const add = () => {
    if (isQuickTap()) return
    setSlots(slots.with(2, slots[1] || DEFAULT_HEX_COLOR))
    choose(2)
  }
  // The result of `isQuickTap` is dropped because the call matters for its effect: this tap is
  // counted, and one that follows at once on the plus beneath does not add the colour back.
  const remove = () => {
    isQuickTap()
    setSlots(slots.with(2, ''))
    // If the removed slot stayed active, the next change in the picker would fill it again. When
    // another slot is active, the choice stays as it is.
    if (active.slot === 2) choose(1)
  }
  // Does nothing, and leaves the sheet open, if the picker has no valid colour or a needed slot is
  // empty.
  const confirm = () => {
    const hex = panel.current?.validate()
    // The validated colour is put in here because `slots` belongs to this render: a change that
    // the picker reports during `validate` would not show in it yet.
    const colors = hex && convertWidgetHexSlotsToRgb(withColor(hex), type)
    if (colors) onConfirm(colors)
  }

  return (
    <>
      <AnswerBar
        title={t(TITLES[type])}
        cancel={onCancel}
        confirm={confirm}
        testID="widget-colors"
      />
      <SheetScrollView
        contentContainerStyle={styles.content}
        bounces={false}
        keyboardShouldPersistTaps="handled"
      >
        {type === 'bg' && <Gradient colors={slots.filter(Boolean)} style={styles.preview} />}
        <View style={styles.slots} role="radiogroup" accessibilityLabel={t(TITLES[type])}>
          {slots.map((hex, slot) => (
            <Slot
              key={slot}
              name={type === 'bg' ? t(BG_NAMES[slot]) : t(builtKey(`tab_${COMMON.TABS[slot]}`))}
              upright={type === 'theme'}
              hex={hex}
              chosen={slot === active.slot}
              onPress={() => (hex ? choose(slot) : add())}
              onRemove={type === 'bg' && slot === 2 && hex ? remove : undefined}
              testID={`widget-color-${slot + 1}`}
            />
          ))}
        </View>
        <View style={styles.divider} />
        <ColorPickerPanel
          ref={panel}
          color={slots[active.slot] || DEFAULT_HEX_COLOR}
          syncKey={active.choices}
          showPreview={false}
          onChange={(hex) => setSlots(withColor(hex))}
        />
      </SheetScrollView>
    </>
  )
}

interface SlotProps {
  name: string
  /** Empty for a colour that can be added. */
  hex: string
  /**
   * Sets both the look of the frame and the checked state told to screen readers.
   */
  chosen: boolean
  /** The colour stands over its name. */
  upright: boolean
  /**
   * Chooses the slot, or adds a colour if `hex` is empty; the parent decides which.
   */
  onPress: () => void
  /**
   * The cross is drawn when this is given, which is so for a background's third colour while it
   * has one.
   */
  onRemove?: () => void
  testID: string
}

/**
 * An empty `hex` turns the slot from a radio button into a button for adding: dashed frame, a plus
 * for the dot, another label and no radio role. Spreading an empty string adds no props, which is
 * why `hex && {...}` works there.
 */
function Slot({ name, hex, chosen, upright, onPress, onRemove, testID }: SlotProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  // Upright slots have the larger dot, 24 instead of 18, as it stands alone on its line.
  const dot = upright ? styles.largeDot : styles.dot
  return (
    <View style={styles.place}>
      <Press
        style={[
          styles.slot,
          upright && styles.upright,
          chosen && styles.chosen,
          !hex && styles.free,
        ]}
        onPress={onPress}
        accessibilityLabel={hex ? `${name} ${hex}` : `${t('add')} ${name}`}
        {...(hex && { accessibilityRole: 'radio', 'aria-checked': chosen })}
        testID={testID}
      >
        {hex ? (
          <View style={[dot, { backgroundColor: hex }]} />
        ) : (
          <Icon name="plus" size={18} color={colors.quietText} />
        )}
        <Text
          style={[styles.name, upright && styles.small, chosen && styles.chosenName]}
          numberOfLines={1}
        >
          {name}
        </Text>
      </Press>
      {onRemove && (
        <Press
          style={styles.remove}
          onPress={onRemove}
          hitSlop={12}
          accessibilityLabel={`${t('delete')} ${name}`}
          testID={`${testID}-remove`}
        >
          <Icon name="close" size={12} color="#FFFFFF" />
        </Press>
      )}
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts, dark }) => {
  // Half transparent, light on dark and dark on light, so that a colour close to the ground behind
  // it still has an edge.
  const edge = dark ? 'rgba(255,255,255,0.2)' : 'rgba(0,0,0,0.12)'
  // Shared by both sizes of dot, each of which adds a radius of half its width: 9 for 18 and 12
  // for 24.
  const dot = { borderWidth: StyleSheet.hairlineWidth, borderColor: edge }
  return {
    content: { gap: 14, paddingHorizontal: 16, paddingTop: 8 },
    preview: {
      height: 40,
      borderRadius: 10,
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: edge,
    },
    slots: { flexDirection: 'row', gap: 6 },
    place: { flex: 1 },
    slot: {
      minHeight: 44,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: 6,
      paddingHorizontal: 4,
      borderRadius: 10,
      borderWidth: 1.5,
      borderColor: colors.entryLine,
      backgroundColor: colors.entryInner,
    },
    upright: { flexDirection: 'column', paddingHorizontal: 2, paddingVertical: 8 },
    chosen: {
      borderColor: colors.brandText,
      backgroundColor: dark ? 'rgba(125,177,255,0.14)' : 'rgba(64,97,143,0.08)',
    },
    free: { borderStyle: 'dashed', backgroundColor: 'transparent' },
    dot: { ...dot, width: 18, height: 18, borderRadius: 9 },
    largeDot: { ...dot, width: 24, height: 24, borderRadius: 12 },
    name: { ...fonts.subtitle, flexShrink: 1, color: colors.quietText },
    // The longest name fits beside four others in the narrowest window.
    small: { ...fonts.content },
    chosenName: { fontWeight: '600', color: colors.text },
    remove: {
      position: 'absolute',
      top: -6,
      right: -6,
      width: 18,
      height: 18,
      borderRadius: 9,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: dark ? '#555558' : '#666666',
    },
    divider: { height: StyleSheet.hairlineWidth, backgroundColor: colors.entryLine },
  }
})
