import type { ComponentProps } from 'react'
import { ColorPickerDialog } from '@/kit/pickers/ColorPickerDialog'
import { DEFAULT_BG_COLOR, getTicketGradientColors } from './ticket-looks'

type Props = Omit<ComponentProps<typeof ColorPickerDialog>, 'getPreviewColors'>

/** Mixes a background; the preview is the gradient that the ticket will have. */
export function TicketColorPickerDialog({ initialColor = DEFAULT_BG_COLOR, ...props }: Props) {
  return (
    <ColorPickerDialog
      {...props}
      initialColor={initialColor}
      getPreviewColors={getTicketGradientColors}
    />
  )
}
