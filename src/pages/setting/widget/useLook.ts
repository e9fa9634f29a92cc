import { useAtomValue } from 'jotai'
import { useEffect, useEffectEvent, useState } from 'react'
import { tellFailure } from '@/i18n/tell-failure'
import { isExplained, SelectPictureWithPermission } from '@/kit/select-picture'
import { useAlone } from '@/kit/useAlone'
import { type WidgetConfig, widgetConfigAtom } from '@/state/statistics'
import { showLoading } from '@/utils/toast'
import { useWidgetBackground } from '@/views/statistics/useWidgetBackground'
import { getWidgetBackgroundLook } from '@/views/statistics/widget-look'
import { WIDGET_PICTURE, widgetPictureName } from '@/views/statistics/widget-picture'
import { type LookSections, lookOf, sectionsOf } from './look-sections'
import { clearPictures, saveLook } from './save-look'

/** The look as the user changes it; it counts once it is saved. */
export function useLook() {
  const config = useAtomValue(widgetConfigAtom)
  const [edited, setEdited] = useState<Partial<LookSections>>({})
  /** The file of a picture that is not saved yet. */
  const [picked, setPicked] = useState('')
  const picking = useAlone()
  const saving = useAlone()

  // What was not touched here follows changes from elsewhere.
  const sections: LookSections = { ...sectionsOf(config), ...edited }
  const look = lookOf(sections)
  const { selected, data } = sections.bg
  const kept = { selected: 'image', data: data.image } as const
  const { widgetBgImage } = useWidgetBackground(kept)
  const picture = picked || widgetBgImage

  /** Chooses for one part of the look; `made` is what the user has made of the choice. */
  const choose = <Part extends keyof LookSections>(
    part: Part,
    selected: LookSections[Part]['selected'],
    made?: NonNullable<WidgetConfig[Part]>['data'],
  ) =>
    setEdited((edits) => {
      const { data } = { ...sectionsOf(config), ...edits }[part]
      return { ...edits, [part]: { selected, data: made ? { ...data, [selected]: made } : data } }
    })

  const clear = useEffectEvent(() => clearPictures(widgetPictureName(kept)))
  useEffect(() => () => void clear(), [])

  const pickPicture = () =>
    picking.alone(async () => {
      try {
        const options = { mediaType: 'photo', cropping: true, ...WIDGET_PICTURE } as const
        setPicked((await SelectPictureWithPermission(options)).path)
        choose('bg', 'image')
      } catch (error) {
        if (!isExplained(error)) tellFailure('widget picture', error, 'record_cover_select_failed')
      }
    })

  const save = () =>
    saving.alone(async () => {
      void showLoading(true, '', 500)
      const newPicture = selected === 'image' ? picked : ''
      try {
        const { bg: savedGround } = await saveLook(look, newPicture)
        if (!newPicture) return
        const image = savedGround?.data ?? ''
        setEdited((edits) => {
          const { bg } = { ...sectionsOf(config), ...edits }
          return { ...edits, bg: { ...bg, data: { ...bg.data, image } } }
        })
        setPicked((latest) => (latest === newPicture ? '' : latest))
      } catch (error) {
        tellFailure('widget look', error, 'save_failed')
      }
    })

  return {
    sections,
    look,
    /** The address of the picture to choose; empty while there is none. */
    picture,
    background: getWidgetBackgroundLook(look.bg, selected === 'image' ? picture : ''),
    choose,
    pickPicture,
    save,
  }
}
