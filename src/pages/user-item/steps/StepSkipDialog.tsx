import { useState } from 'react'
import { useText } from '@/i18n/i18n'
import { RowList } from '@/kit/lists/RowList'
import { AnswerBar } from '@/kit/overlays/AnswerBar'
import { Dialog, useCloseDialog } from '@/kit/overlays/Dialog'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { useStanding } from '@/kit/useStanding'
import { createStyles } from '@/theme/styles'

export interface SkipRange {
  /** The first unit that the step covers, and the step itself, which cannot be skipped. */
  first: number
  end: number
  skipped: readonly number[]
}

interface Props {
  /** Null while it is closed. */
  range: SkipRange | null
  onConfirm: (skipped: number[]) => void
  onClose: () => void
}

/** Marks units that a step went over without watching or reading them. */
export function StepSkipDialog({ range, onConfirm, onClose }: Props) {
  const t = useText()
  return (
    <Dialog
      visible={range !== null}
      containerStyle={BOX}
      onDismiss={onClose}
      accessibilityLabel={t('record_edit_step_skip')}
      testID="step-skip"
    >
      {range && <Choices {...range} onConfirm={onConfirm} />}
    </Dialog>
  )
}

function Choices({ first, end, skipped, onConfirm }: SkipRange & Pick<Props, 'onConfirm'>) {
  const styles = useStyles()
  const t = useText()
  const close = useCloseDialog()
  const [units] = useState(() => Array.from({ length: end - first }, (_, i) => first + i))
  const [chosen, setChosen] = useState<ReadonlySet<number>>(new Set(skipped))
  // Browsers measure the list as narrow as it looks while the dialog still grows.
  const isGrown = useStanding(true, null)
  const toggle = (unit: number) => {
    const next = new Set(chosen)
    if (!next.delete(unit)) next.add(unit)
    setChosen(next)
  }
  const confirm = () => {
    close()
    onConfirm([...chosen])
  }
  return (
    <>
      <AnswerBar
        title={t('record_edit_step_skip')}
        cancel={close}
        confirm={confirm}
        testID="step-skip"
      />
      <RowList
        data={units}
        numColumns={4}
        keyExtractor={String}
        extraData={[chosen, isGrown]}
        renderItem={({ item: unit }) => {
          const isChosen = chosen.has(unit)
          return (
            <Press
              style={[styles.unit, isChosen && styles.chosen]}
              onPress={() => toggle(unit)}
              accessibilityRole="checkbox"
              aria-checked={isChosen}
              testID={`step-skip-${unit}`}
            >
              <Text style={[styles.number, isChosen && styles.chosenText]}>{unit}</Text>
            </Press>
          )
        }}
        contentContainerStyle={styles.units}
      />
    </>
  )
}

const BOX = { height: 350 }

const useStyles = createStyles(({ colors, fonts }) => ({
  units: { paddingHorizontal: 7, paddingVertical: 7 },
  unit: {
    height: 44,
    margin: 5,
    borderRadius: 10,
    borderWidth: 1,
    borderColor: colors.entryLine,
    backgroundColor: colors.card,
    alignItems: 'center',
    justifyContent: 'center',
  },
  chosen: { borderColor: colors.brand, backgroundColor: colors.brand },
  number: { ...fonts.subtitle },
  chosenText: { color: colors.onBrand },
}))
