/*
 * Stacks the app: the screens at the bottom, the layers in their order above them, the toasts on
 * top. Dialogs and the loading indicator do not appear where their component stands; Layer hands
 * their content to the list that `Layers` draws. Toasts are drawn where ToastOverlay stands, which
 * is why it comes last.
 */
import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { CropOverlay } from '@/kit/crop/CropOverlay'
import { ActionSheetOverlay } from './ActionSheetOverlay'
import { AlertOverlay } from './AlertOverlay'
import { CommentOverlay } from './CommentOverlay'
import { ConfirmOverlay } from './ConfirmOverlay'
import { KeyboardFrame } from './KeyboardFrame'
import { useLayers } from './layers'
import { PermissionOverlay } from './PermissionOverlay'
import { ToastOverlay } from './ToastOverlay'

/** Wraps the screens, draws every overlay above them and answers the global handles; mounted once. */
export function OverlayHost({ children }: { children: ReactNode }) {
  return (
    <KeyboardFrame>
      <Layers>{children}</Layers>
      <ActionSheetOverlay />
      <AlertOverlay />
      <ConfirmOverlay />
      <CommentOverlay />
      <PermissionOverlay />
      <CropOverlay />
      <ToastOverlay />
    </KeyboardFrame>
  )
}

function Layers({ children }: { children: ReactNode }) {
  const layers = useLayers()
  // Screen readers get nothing below the topmost open layer. With two open layers and a closing
  // one above them, `top` is 1, so the screens and layer 0 are hidden. With none open it is -1 and
  // nothing is hidden.
  const top = layers.findLastIndex(({ open }) => open)
  return (
    <>
      <View style={FILL} aria-hidden={top >= 0} testID="screens">
        {children}
      </View>
      {layers.map((layer, index) => (
        <View
          key={layer.id}
          style={StyleSheet.absoluteFill}
          pointerEvents="box-none"
          aria-hidden={index < top}
        >
          {layer.content}
        </View>
      ))}
    </>
  )
}

const FILL = { flex: 1 }
