import type { IconName } from '@/constants/icon-name'
import type { WxReadReviewInfo } from '@/types/recognition'
import type { PreviewWork } from '@/types/search'

/** Draws one of the overlays; the shell mounts it once and it registers itself here. */
export interface OverlayHost<Options> {
  show(options: Options): void
  hide(): void
}

export type OverlayHandle<Options> = ReturnType<typeof overlayHandle<Options>>

/** The way to an overlay from everywhere, also from code that is no component. */
export function overlayHandle<Options>() {
  let host: OverlayHost<Options> | null = null
  return {
    /** False when nothing is there yet to draw it. */
    show(options: Options): boolean {
      host?.show(options)
      return host !== null
    },
    hide(): void {
      host?.hide()
    },
    setHost(next: OverlayHost<Options> | null): void {
      host = next
    },
  }
}

export interface AlertButton {
  text: string
  /** Plain by default. */
  style?: 'primary' | 'destructive' | 'plain'
  onPress?: () => void
}

interface AlertText {
  title: string
  message?: string
  /** The dialog has closed, by a button or without an answer; a button's own function follows. */
  onClose?: () => void
}

interface AlertQuestion {
  onCancel?: () => void
  onConfirm?: () => void
  buttons?: undefined
}

/** Buttons in the place of "cancel" and "confirm": the one that changes nothing first. */
interface AlertChoice {
  buttons: readonly AlertButton[]
}

export type AlertOptions = AlertText & (AlertQuestion | AlertChoice)

/** Asks something; each button closes the dialog and then calls its function. */
export const Alert = overlayHandle<AlertOptions>()

export interface ConfirmOptions {
  title: string
  /** The text to begin with. */
  content?: string
  keyboardType?: 'default' | 'number-pad' | 'decimal-pad' | 'email-address' | 'url'
  /** 40 by default. */
  maxLength?: number
  /** Both get the text as it was typed. */
  onConfirm?: (text: string) => void
  onCancel?: (text: string) => void
}

/** Asks for one line of text. */
export const Confirm = overlayHandle<ConfirmOptions>()

export interface ActionSheetOption {
  label: string
  description?: string
  /** Before the label and at the end of the row. */
  icon?: IconName
  rightIcon?: IconName
  destructive?: boolean
}

export interface ActionSheetOptions {
  /** A text, a text with a second line, or an option with more to it. */
  options: readonly (string | readonly [label: string, description: string] | ActionSheetOption)[]
  title?: string
  selectedIndex?: number
  onPress: (index: number) => unknown
  /** Keeps the sheet open until `onPress` has finished; otherwise it closes first. */
  afterClose?: boolean
}

/** Lets the user choose one of a few options. */
export const ActionSheet = overlayHandle<ActionSheetOptions>()

export interface CommentInputOptions {
  placeholder?: string
  /** 500 by default. */
  maxLength?: number
  /** The field stays open with its text when this rejects or answers false. */
  onSend: (text: string) => Promise<unknown>
}

/** A field above the keyboard for a comment. */
export const CommentInput = overlayHandle<CommentInputOptions>()

export type ExplainedPermission = 'photos' | 'camera'

interface PermissionQuestion {
  permission: ExplainedPermission
  answer: (agreed: boolean) => void
}

const permissionDialog = overlayHandle<PermissionQuestion>()

/** Says what a permission is for, before the system asks for it. */
export const PermissionDialog = {
  ...permissionDialog,
  /** True when the user agrees to be asked. */
  show: (permission: ExplainedPermission): Promise<boolean> =>
    new Promise((answer) => {
      if (!permissionDialog.show({ permission, answer })) answer(false)
    }),
}

export interface ItemDetailShowOptions {
  item: PreviewWork
  /** The record and the note in which the work was found; the new record refers to them. */
  itemRef?: string
  feedRef?: string
  /** Leaves out the buttons that add the work. */
  showOnly?: boolean
  /** Told of the work for which the user has chosen a status. */
  save?: (item: PreviewWork) => void
  /** Told when the sheet closes; after a choice twice. */
  close?: () => void
}

/** Previews a work that the user does not keep yet. */
export const ItemDetail = overlayHandle<ItemDetailShowOptions>()

interface WxReadFeedOptions extends WxReadReviewInfo {
  /** Told when the review has become a note. */
  onSave?: () => void
  /** Told when the dialog closes, also before an import. */
  close?: () => void
}

/** Shows a review found at WeRead and takes it into the record as a note. */
export const WxReadFeed = overlayHandle<WxReadFeedOptions>()

/** Asks for the consent to the policies; its answers belong to whoever draws it. */
export const PolicyDialog = overlayHandle<void>()
