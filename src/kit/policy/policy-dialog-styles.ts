import { StyleSheet } from 'react-native'
import { createStyles } from '@/theme/styles'

export const usePolicyDialogStyles = createStyles(({ colors }) => ({
  // As high as it may become, so that it keeps its place while the text loads.
  box: { height: '65%' },
  line: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.entryLine },
  buttons: { flexDirection: 'row', gap: 12, padding: 16 },
  half: { flex: 1 },
  confirm: { margin: 16 },
}))
