import { View } from 'react-native'
import type { IconName } from '@/constants/icon-name'
import { useText } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { pressed } from '@/platform/spoken'
import { createStyles, useTheme } from '@/theme/styles'
import { TOOLS } from './toolbar-words'

interface Props {
  tool: keyof typeof TOOLS
  icon: IconName
  /** Left out by buttons that are never on. */
  active?: boolean
  /** Drawn as if it were on: there is something for it to do. */
  ready?: boolean
  /** Whether the panel that it opens is open. */
  expanded?: boolean
  size?: number
  onPress: () => unknown
}

export function ToolButton({ tool, icon, active, ready, expanded, size = 24, onPress }: Props) {
  const styles = useStyles()
  const { dark } = useTheme()
  const t = useText()
  const activeColor = dark ? '#fff' : '#000'
  return (
    <Press
      style={styles.button}
      onPress={() => void onPress()}
      accessibilityLabel={t(TOOLS[tool])}
      {...pressed(active)}
      aria-expanded={expanded}
      testID={`tool-${tool}`}
    >
      <Icon name={icon} size={size} color={active || ready ? activeColor : '#999'} />
    </Press>
  )
}

export function ToolSeparator() {
  const styles = useStyles()
  return <View style={styles.separator} />
}

const useStyles = createStyles(({ dark }) => ({
  button: { flex: 1, maxWidth: 54, height: 44, alignItems: 'center', justifyContent: 'center' },
  separator: {
    width: 1,
    height: 19,
    backgroundColor: dark ? 'rgba(255,255,255,0.16)' : 'rgba(0,0,0,0.12)',
  },
}))
