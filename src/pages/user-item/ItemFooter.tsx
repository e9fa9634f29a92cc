import { type ReactNode, useEffect, useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { FloatingFoot, FOOT_GAP, FOOT_MARGIN, FOOT_WIDTH } from '@/kit/FloatingFoot'
import { GlassLayer, useGlassSurface } from '@/kit/Glass'
import { Gradient } from '@/kit/Gradient'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import type { UserItemAction } from '@/state/hand-over'
import { createStyles, useTheme } from '@/theme/styles'
import { useAppSize } from '@/theme/useAppSize'
import { navigation } from '@/utils/navigation'
import { detailFont, fitFont } from './fonts'

interface Props {
  itemId: string
  action: UserItemAction
  /** Larger texts, as the detail page has them. */
  large: boolean
  onOverview: () => void
}

/** What can be done with the current round, and the way to a new note. */
export function ItemFooter({ itemId, action, large, onOverview }: Props) {
  const styles = useStyles()
  const { colors, fonts } = useTheme()
  const t = useText()
  const glass = useGlassSurface(HEIGHT / 2, 0.94)
  const { progress, steppers } = action
  const inProgress = action.mode === 'progress' && progress && steppers
  const title = large ? detailFont(fonts.title) : fonts.title
  return (
    <FloatingFoot
      ground={
        <Gradient
          colors={[colors.pageBackground, colors.pageBackground]}
          fadeIn
          towards="bottom"
          style={styles.fade}
        />
      }
      testID="item-footer"
    >
      <View style={[styles.surface, styles.bar]}>
        <GlassLayer glass={glass} />
        {inProgress ? (
          <Settling key="progress">
            <Readout {...progress} large={large} onPress={onOverview} />
            <Steppers {...steppers} />
          </Settling>
        ) : (
          <Settling key={action.primary?.key}>
            {action.secondary && (
              <Press
                style={styles.button}
                onPress={action.secondary.onPress}
                testID={`item-action-${action.secondary.key}`}
              >
                <Text style={title} numberOfLines={1}>
                  {action.secondary.label}
                </Text>
              </Press>
            )}
            {action.secondary && action.primary && <View style={styles.divider} />}
            {action.primary && (
              <Press
                style={styles.button}
                onPress={action.primary.onPress}
                testID={`item-action-${action.primary.key}`}
              >
                <Text style={[title, styles.primary]} numberOfLines={1}>
                  {action.primary.label}
                </Text>
              </Press>
            )}
          </Settling>
        )}
      </View>
      <Press
        style={[styles.surface, styles.note]}
        onPress={() => navigation.navigate('FeedInput', { itemId })}
        accessibilityLabel={t('record_comment')}
        testID="item-note"
      >
        <GlassLayer glass={glass} />
        <Icon name="feather" size={22} />
      </Press>
    </FloatingFoot>
  )
}

const SETTLE_MS = 400

/** What takes the place of another action takes no touch at first: a second tap was meant for that one. */
function Settling({ children }: { children: ReactNode }) {
  const styles = useStyles()
  const [settled, setSettled] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setSettled(true), SETTLE_MS)
    return () => clearTimeout(timer)
  }, [])
  return (
    <View style={styles.actions} pointerEvents={settled ? 'auto' : 'none'}>
      {children}
    </View>
  )
}

interface ReadoutProps extends NonNullable<UserItemAction['progress']> {
  large: boolean
  onPress: () => void
}

function Readout({ step, totalStep, unit, infinity, large, onPress }: ReadoutProps) {
  const styles = useStyles()
  const { fonts } = useTheme()
  const width = Math.min(useAppSize().width, FOOT_WIDTH) - AROUND_READOUT
  const total = infinity ? '' : `/ ${totalStep}`
  const sized = (font: typeof fonts.h1, digits: number, height: number) =>
    fitFont(large ? detailFont(font) : font, digits, { width, height })
  const small = [sized(fonts.title, total.length + SHORT_UNIT, 20), styles.quiet]
  return (
    <Press style={styles.readout} onPress={onPress} testID="item-progress">
      <Text
        style={[sized(fonts.h1, String(step).length, 30), styles.step]}
        numberOfLines={1}
        testID="item-step"
      >
        {step}
      </Text>
      <View style={styles.total}>
        {total !== '' && (
          <Text style={small} numberOfLines={1}>
            {total}
          </Text>
        )}
        {unit !== '' && (
          <Text style={[small, styles.unit]} numberOfLines={1}>
            {unit}
          </Text>
        )}
      </View>
    </Press>
  )
}

function Steppers({
  onBack,
  onForward,
  onSave,
  saveEnabled,
}: NonNullable<UserItemAction['steppers']>) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  return (
    <>
      <Press
        style={styles.stepper}
        onPress={onBack}
        accessibilityLabel={t('work_step_back')}
        testID="step-back"
      >
        <Icon name="minus" size={24} />
      </Press>
      <Press
        style={styles.stepper}
        onPress={onForward}
        accessibilityLabel={t('work_step_forward')}
        testID="step-forward"
      >
        <Icon name="plus" size={24} />
      </Press>
      <Press
        style={styles.stepper}
        onPress={onSave}
        accessibilityLabel={t('save')}
        aria-disabled={!saveEnabled}
        testID="step-save"
      >
        <Icon
          name={saveEnabled ? 'check-circle' : 'check-circle-outline'}
          size={28}
          color={saveEnabled ? colors.brandText : colors.inactiveColor}
        />
      </Press>
    </>
  )
}

const HEIGHT = 50
const STEPPER = 48
const INDENT = 16
/** What the row holds besides the readout. */
const AROUND_READOUT = 2 * FOOT_MARGIN + FOOT_GAP + HEIGHT + 3 * STEPPER + INDENT
/** The room of a unit of one letter, in digits; longer ones are cut. */
const SHORT_UNIT = 2

const useStyles = createStyles(({ colors, dark }) => ({
  fade: { position: 'absolute', left: 0, right: 0, top: -24, bottom: 0 },
  surface: {
    height: HEIGHT,
    borderRadius: HEIGHT / 2,
    boxShadow: dark ? '0 4px 18px rgba(0,0,0,0.5)' : '0 4px 18px rgba(20,30,50,0.16)',
  },
  bar: { flex: 1 },
  actions: { flex: 1, flexDirection: 'row', alignItems: 'center' },
  button: {
    flex: 1,
    height: HEIGHT,
    paddingHorizontal: 12,
    alignItems: 'center',
    justifyContent: 'center',
  },
  primary: { fontWeight: '600', color: colors.brandText },
  divider: { width: 1, height: 20, backgroundColor: colors.entryLine },
  readout: {
    flex: 1,
    height: HEIGHT,
    flexDirection: 'row',
    // Where they do not fit side by side, the total stands below the step.
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    columnGap: 4,
    paddingLeft: INDENT,
  },
  step: { fontWeight: '700', fontVariant: ['tabular-nums'] },
  total: { flexDirection: 'row', gap: 4, maxWidth: '100%' },
  // A long unit gives way, not the number.
  quiet: { flexShrink: 0, color: colors.quietText },
  unit: { flexShrink: 1 },
  stepper: { width: STEPPER, height: 48, alignItems: 'center', justifyContent: 'center' },
  note: { width: HEIGHT, alignItems: 'center', justifyContent: 'center' },
}))
