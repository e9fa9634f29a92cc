/*
 * Runs a share screen with a card that an image service draws. Pressing the main button leads
 * through generate to prepare, which checks consent, style text and model and gives an order, or
 * null when something is missing. A finished poster is added to those of usePosters and opened in
 * the preview, from where it can go to SharePage for export or be deleted. The board to draw from
 * is mounted among the overlays, as the order takes its picture from there.
 */
import { useAtomValue } from 'jotai'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import type { View } from 'react-native'
import { useLanguage, useText } from '@/i18n/i18n'
import { useAwaitedPictures } from '@/kit/awaited-pictures'
import {
  getImageServiceConfig,
  hasImageServiceConsent,
  saveImageServiceConfig,
  saveImageServiceConsent,
} from '@/services/image-service/config'
import type { ImageServiceConfig } from '@/services/image-service/models'
import { deletePosterFile } from '@/services/image-service/poster-files'
import type { PosterScope } from '@/services/image-service/posters'
import { userInfoAtom } from '@/state/user-info'
import { Alert } from '@/utils/overlays'
import { showMsg } from '@/utils/toast'
import { captureCard } from '@/views/posters/capture-card'
import { SharePage, type SharePageProps } from '../SharePage'
import type { TemplateChoice } from '../TemplateBar'
import { Board } from './Board'
import { Controls } from './Controls'
import type { PosterOrder } from './draw-poster'
import { History } from './History'
import { ModelSheet } from './ModelSheet'
import { PosterPreview, type Shown } from './PosterPreview'
import { CUSTOM_POSTER_STYLE_ID } from './prompts/styles'
import { DRAWN_TEMPLATE_ID, type PosterSource } from './source'
import { TextSheet } from './TextSheet'
import { usePosterRun } from './usePosterRun'
import { usePosters } from './usePosters'

const QUALITY = 0.95

/** Resolves with whether the user agrees that a service gets what the poster shows; closing refuses. */
const askForConsent = (title: string, message: string): Promise<boolean> =>
  new Promise((resolve) => {
    // The first call of resolve wins. After a confirm, the microtask holds back the false of
    // onClose until onConfirm has answered true; closing in another way leaves just the false.
    const shown = Alert.show({
      title,
      message,
      onConfirm: () => resolve(true),
      // Also without a button; a button's own function comes right after.
      onClose: () => queueMicrotask(() => resolve(false)),
    })
    // Without an alert no callback will come, so the refusal is given here and prepare does not
    // wait forever.
    if (!shown) resolve(false)
  })

interface DrawnPostersPageProps extends SharePageProps {
  cards: TemplateChoice
  source: PosterSource
  /** Stands in the place of every card while there is nothing to show on one. */
  missing?: ReactNode
}

/** A Share screen whose last card is one that an image service draws. */
export function DrawnPostersPage({
  source,
  cards,
  missing,
  children,
  ...page
}: DrawnPostersPageProps) {
  const t = useText()
  const language = useLanguage()
  const { uid } = useAtomValue(userInfoAtom)
  const { scope, shown: shownPart } = source
  const isOn = cards.chosen === DRAWN_TEMPLATE_ID
  // One by one, so that typing a text does not draw the history again.
  const { state, choose, pick, unpick, add, remove } = usePosters(uid, scope)
  // Empty until the Board is mounted; prepare gives no order in that case.
  const boardView = useRef<View>(null)
  const pictures = useAwaitedPictures()
  // One value for both text sheets, so they cannot be open together.
  const [sheet, setSheet] = useState<'style' | 'prompt' | null>(null)
  // Both the config that the sheet starts from and the sign that it is open; null closes it.
  const [editing, setEditing] = useState<ImageServiceConfig | null>(null)
  // Kept apart from the open flag, so that closing the preview does not throw away what it shows.
  const [preview, setPreview] = useState<Shown | null>(null)
  const [isPreviewOpen, setIsPreviewOpen] = useState(false)
  const [exported, setExported] = useState<string | null>(null)
  const closeSheet = () => setSheet(null)

  // A ref, because the callback of a run belongs to an older render and could not see the present
  // value otherwise.
  const shownNow = useRef(shownPart)
  // biome-ignore lint/correctness/useExhaustiveDependencies: a poster of another week is none of this one.
  useEffect(() => {
    shownNow.current = shownPart
    unpick()
  }, [shownPart])

  // Opens the preview again even when the user has closed it in the meantime.
  const show = (next: Shown) => {
    setPreview(next)
    setIsPreviewOpen(true)
  }
  const { run, start, stop } = usePosterRun(show, (result) => {
    // The poster is added in any case. If the press was made on part A and the screen now shows B,
    // the choice is undone afterwards, so that a poster of A does not stand for B.
    add(result)
    // This is still what was shown at the press.
    if (shownNow.current !== shownPart) unpick()
    show({ kind: 'image', uri: result.uri, scope })
  })
  // A run keeps its own board mounted, even when the user moves to another card or part; without a
  // run the board is there just for the drawn card.
  const board = run?.board ?? (isOn && source.board)

  const readFailed = (error: unknown) => {
    console.warn('[image models]:', error)
    showMsg(t('shared_list_load_fail'))
  }
  // Reads the config at each opening. A failed reading shows a message and leaves the sheet
  // closed.
  const openModels = () => void getImageServiceConfig(uid).then(setEditing, readFailed)

  // The steps go from consent to the style text to the model, and each can end with null. The user
  // then does what is asked and presses again, as nothing resumes by itself.
  const prepare = async (): Promise<PosterOrder | null> => {
    if (!state) return null
    const { styleId, customStylePrompt, customPrompt } = state
    if (!(await hasImageServiceConsent())) {
      const agreed = await askForConsent(
        t('share_calendar_ai_consent_title'),
        t('share_calendar_ai_consent_message'),
      )
      if (!agreed) return null
      // Saved after a yes alone, so whoever refuses is asked again at the next press.
      await saveImageServiceConsent()
    }
    // Spaces alone count as no text. Other styles pass, whatever stands in the custom text.
    if (styleId === CUSTOM_POSTER_STYLE_ID && !customStylePrompt.trim()) {
      setSheet('style')
      showMsg(t('share_calendar_ai_custom_style_required'))
      return null
    }
    // Read at this point and not kept from an earlier render, so that models saved just before are
    // used.
    const config = await getImageServiceConfig(uid)
    const { apiKey, baseUrl } = config.models[config.selectedModelId]
    // Opens the sheet with the config just read, so that the missing key or address can be filled
    // in.
    if (!apiKey || !baseUrl) {
      setEditing(config)
      return null
    }
    // The source and the choices are those of the render in which the press was made, even if the
    // questions above took a while. The view is looked up after them.
    const told = source.describe({ language, styleId, customStylePrompt, customPrompt })
    const view = boardView.current
    if (!told || !view) return null
    // leftOut serves the message below and stays out of the order. What was cut is told to the
    // user, and the order goes on.
    const { leftOut, ...order } = told
    if (leftOut > 0) {
      const isNote = scope.kind === 'feed'
      showMsg(t(isNote ? 'share_ai_note_cut' : 'share_ai_left_out', { count: leftOut }))
    }
    // Takes no picture yet: whoever carries out the order calls it with the number of pixels
    // allowed.
    const capture = (mostPixels: number) =>
      captureCard(view, pictures, { quality: QUALITY, mostPixels })
    return { uid, scope, config, styleId, ...order, capture }
  }
  const generate = () => {
    // The same button stops a run that is on, so a second press cannot start another.
    if (run) stop()
    else start(source.board, prepare).catch(readFailed)
  }
  // The scope comes with the poster, since it need not be the one now on the screen. The entry
  // goes before the file: if deleting the file fails, no entry is left that points to a missing
  // picture. Success is told after both.
  const removePoster = async (poster: { uri: string; scope: PosterScope }) => {
    await remove(poster.scope, poster.uri)
    await deletePosterFile(poster.uri)
    showMsg(t('delete_success'))
  }

  return (
    <SharePage
      {...page}
      // Nobody knows of which week a poster of the weeks is.
      name={exported === null || 'id' in scope ? page.name : 'Nomra'}
      cards={cards}
      exported={exported}
      onExported={() => setExported(null)}
      inPlace={
        isOn && !missing ? (
          <History
            posters={state?.results}
            onOpen={(poster) => {
              pick(poster)
              show({ kind: 'image', uri: poster.uri, scope })
            }}
          />
        ) : undefined
      }
      controls={
        isOn && (
          <Controls
            styleId={state?.styleId ?? ''}
            onStyle={(styleId) => {
              // The style is chosen before its text exists; the sheet opens at once for it, and
              // prepare asks again if it stays empty.
              choose({ styleId })
              if (styleId === CUSTOM_POSTER_STYLE_ID) setSheet('style')
            }}
            onModels={openModels}
            onPrompt={() => setSheet('prompt')}
            onGenerate={generate}
            isRead={state !== null}
            hasCard={source.board !== null}
            hasPoster={Boolean(state?.result)}
            startedAt={run?.startedAt}
          />
        )
      }
      withoutExport={isOn}
      overlays={(isCovered) => (
        <>
          {board && (
            <Board view={boardView} pictures={pictures}>
              {board}
            </Board>
          )}
          <TextSheet
            visible={sheet === 'style'}
            close={closeSheet}
            title={t('share_calendar_ai_custom_style_title')}
            placeholder={t('share_calendar_ai_custom_style_placeholder')}
            value={state?.customStylePrompt ?? ''}
            onChange={(customStylePrompt) => choose({ customStylePrompt })}
          />
          <TextSheet
            visible={sheet === 'prompt'}
            close={closeSheet}
            title={t('share_calendar_ai_prompt')}
            placeholder={t('share_calendar_ai_prompt_placeholder')}
            value={state?.customPrompt ?? ''}
            onChange={(customPrompt) => choose({ customPrompt })}
          />
          <ModelSheet
            saved={editing}
            close={() => setEditing(null)}
            save={(next, before) => saveImageServiceConfig(uid, next, before)}
          />
          {preview && (
            <PosterPreview
              visible={isPreviewOpen && !isCovered && sheet === null && editing === null}
              close={() => setIsPreviewOpen(false)}
              shown={preview}
              onShare={setExported}
              onDelete={(poster) => void removePoster(poster)}
            />
          )}
        </>
      )}
    >
      {missing ?? children}
    </SharePage>
  )
}
