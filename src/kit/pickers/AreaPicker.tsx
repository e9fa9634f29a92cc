/*
 * Lets an owner open a bottom sheet through a ref and hands back three names once they are
 * confirmed. The wheels are all drawn from one derived value: `left`, their last position, fitted
 * to the divisions at hand, so a turn of an upper wheel also settles the lower ones. Without
 * `areaJson` the divisions are imported when `show` is called, and until they arrive the sheet
 * shows a loading sign and there is nothing to confirm.
 */
import { type Ref, useImperativeHandle, useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Loading } from '@/kit/Loading'
import { AnswerBar } from '@/kit/overlays/AnswerBar'
import { Dialog } from '@/kit/overlays/Dialog'
import { createStyles } from '@/theme/styles'
import { showMsg } from '@/utils/toast'
import {
  type Area,
  type AreaMap,
  citiesOf,
  countiesOf,
  firstArea,
  fitArea,
  provincesOf,
} from './areas'
import { useWheelHeight } from './useWheelHeight'
import { WheelPicker } from './WheelPicker'

const NAMES = ['取消', '确定'] as const

export interface AreaPickerHandle {
  show(): void
}

interface Props {
  /** The divisions of mainland China by default, which load when the picker first opens. */
  areaJson?: AreaMap
  onPickerConfirm: (area: Area) => void
  onPickerCancel?: () => void
  ref?: Ref<AreaPickerHandle>
}

const toOption = (name: string) => ({ value: name, label: name })

/** A sheet in which one picks a province, a city of it and a county of that. */
export function AreaPicker({ areaJson, onPickerConfirm, onPickerCancel, ref }: Props) {
  const styles = useStyles()
  const height = useWheelHeight()
  const t = useText()
  const [visible, setVisible] = useState(false)
  const [loaded, setLoaded] = useState<AreaMap>()
  /** Where the wheels were left; the next opening starts there. */
  const [left, setLeft] = useState<Area>()
  const areas = areaJson ?? loaded
  // Worked out at each render rather than stored, so that it follows both `left` and a new
  // `areaJson`. It is undefined as long as there are no divisions.
  const area = areas && (left ? fitArea(areas, left) : firstArea(areas))

  // There is no dependency list, so the handle is renewed after each render and `show` sees the
  // current `areas`. With an empty list it would keep the first ones and import again at each
  // opening.
  useImperativeHandle(ref, () => ({
    show() {
      setVisible(true)
      // The sheet is already visible here, which lets it show the loading sign meanwhile. After a
      // failure `loaded` stays unset, so the next `show` tries again.
      if (areas) return
      import('@/constants/data/areas.json').then(
        (file) => setLoaded(file.default),
        (error: unknown) => {
          console.warn('[areas]:', error)
          setVisible(false)
          showMsg(t('shared_list_load_fail'))
        },
      )
    },
  }))

  // Takes all three names, since the lower two may not exist under a new upper one. From 吉林省, 长春市,
  // 朝阳区 a turn to 北京市 gives 北京市, 北京市, 朝阳区 if both cities have a 朝阳区, else the first county.
  const turn = (change: Area) => areas && setLeft(fitArea(areas, change))
  const confirm = () => {
    setVisible(false)
    if (area) onPickerConfirm(area)
  }
  // `left` is not reset, so the wheels stand at the cancelled choice next time.
  const cancel = () => {
    setVisible(false)
    onPickerCancel?.()
  }

  return (
    <Dialog
      bottom
      visible={visible}
      onDismiss={() => setVisible(false)}
      accessibilityLabel={t('area_picker_title')}
      testID="area-picker"
    >
      <AnswerBar
        cancel={cancel}
        confirm={confirm}
        ready={area !== undefined}
        names={NAMES}
        testID="picker"
      />
      <View style={[styles.wheels, { height }]}>
        {area ? (
          <>
            <WheelPicker
              options={provincesOf(areas).map(toOption)}
              value={area[0]}
              onChange={(province) => turn([province, area[1], area[2]])}
              accessibilityLabel={t('area_picker_province')}
              testID="wheel-province"
            />
            <WheelPicker
              options={citiesOf(areas, area[0]).map(toOption)}
              value={area[1]}
              onChange={(city) => turn([area[0], city, area[2]])}
              accessibilityLabel={t('area_picker_city')}
              testID="wheel-city"
            />
            <WheelPicker
              options={countiesOf(areas, area[0], area[1]).map(toOption)}
              value={area[2]}
              onChange={(county) => turn([area[0], area[1], county])}
              accessibilityLabel={t('area_picker_county')}
              testID="wheel-county"
            />
          </>
        ) : (
          <Loading />
        )}
      </View>
    </Dialog>
  )
}

const useStyles = createStyles(() => ({
  wheels: {
    flexDirection: 'row',
    gap: 4,
    paddingHorizontal: 16,
  },
}))
