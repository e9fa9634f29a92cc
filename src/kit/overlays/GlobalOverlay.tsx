import { Fragment, type ReactNode, useLayoutEffect, useState, useSyncExternalStore } from 'react'
import type { OverlayHandle } from '@/utils/overlays'
import { Dialog, type DialogProps } from './Dialog'
import { Showings } from './showings'

interface Props<Options>
  extends Omit<DialogProps, 'visible' | 'children' | 'accessibilityLabel' | 'contentId'> {
  handle: Pick<OverlayHandle<Options>, 'setHost'>
  /** Told of each showing that has ended, whether it was closed or replaced. */
  ended?: (options: Options) => void
  /** What a screen reader calls it. */
  label: (options: Options) => string
  /** `close` answers false when it was closed before. */
  children: (options: Options, close: () => boolean) => ReactNode
}

/** The dialog behind a global handle. */
export function GlobalOverlay<Options>({
  handle,
  ended,
  label,
  children,
  ...dialog
}: Props<Options>) {
  const [showings] = useState(() => new Showings<Options>(ended))
  const list = useSyncExternalStore(showings.subscribe, showings.all)

  // Before the screens' own effects, which may already show something.
  useLayoutEffect(() => {
    handle.setHost(showings)
    return () => handle.setHost(null)
  }, [handle, showings])

  return list.map(({ id, dialog: key, options, open }) => (
    <Dialog
      {...dialog}
      key={key}
      visible={open}
      contentId={id}
      accessibilityLabel={label(options)}
      onRequestClose={() => showings.close(id)}
      onDismiss={() => showings.remove(key)}
    >
      <Fragment key={id}>{children(options, () => showings.close(id))}</Fragment>
    </Dialog>
  ))
}
