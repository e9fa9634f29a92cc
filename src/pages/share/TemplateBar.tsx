/*
 * Draws the row of templates as a radio group in a dark bar, with room for further controls below.
 * The choice is held by the parent: a press only reports an id, and the mark moves once chosen
 * comes back changed.
 */
import type { ReactNode } from 'react'
import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { Press } from '@/kit/Press'
import { Strip } from '@/kit/Strip'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import type { ShareTemplate } from '@/views/posters/template'

export interface TemplateChoice {
  templates: readonly ShareTemplate[]
  /**
   * Compared with the id of each template; an id that is not among them leaves no card marked.
   */
  chosen: string
  onChoose: (id: string) => void
}

interface TemplateBarProps extends TemplateChoice {
  /**
   * The bar lies over the scrolling card and takes no room in the layout, so the page needs this
   * height to pad its content. SharePage adds 16 to it: a bar of 200 asks for at least 216 below
   * the card.
   */
  onHeight: (height: number) => void
  /** Further choices, below the cards. */
  children?: ReactNode
}

/** The cards that can be chosen, at the bottom edge over the card itself. */
export function TemplateBar({ templates, chosen, onChoose, onHeight, children }: TemplateBarProps) {
  const styles = useStyles()
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  // The safe area is part of the bar's own padding, so an inset of 34 gives 46, and the measured
  // height already includes it. Controls that appear later make the bar taller and are reported
  // through onLayout too.
  return (
    <View
      style={[styles.bar, { paddingBottom: bottom + 12 }]}
      onLayout={({ nativeEvent }) => onHeight(nativeEvent.layout.height)}
      testID="share-templates"
    >
      <Strip contentContainerStyle={styles.line} role="radiogroup">
        {templates.map(({ id, titleKey, descriptionKey }) => (
          <Press
            key={id}
            style={[styles.template, id === chosen && styles.chosen]}
            onPress={() => onChoose(id)}
            accessibilityRole="radio"
            aria-checked={id === chosen}
            testID={`template-${id}`}
          >
            <Text style={styles.title} numberOfLines={1}>
              {t(titleKey)}
            </Text>
            <Text style={styles.description} numberOfLines={1}>
              {t(descriptionKey)}
            </Text>
          </Press>
        ))}
      </Strip>
      {children}
    </View>
  )
}

/**
 * The transparent border holds the place of the white one, so choosing a template does not shift
 * its text. Colours are fixed, not themed, because the bar is dark in either theme.
 */
const useStyles = createStyles(({ fonts }) => ({
  bar: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    paddingTop: 12,
    backgroundColor: 'rgba(0,0,0,0.8)',
  },
  line: { flexGrow: 1, gap: 8, paddingHorizontal: 16 },
  template: {
    minHeight: 52,
    minWidth: 112,
    maxWidth: 200,
    justifyContent: 'center',
    gap: 2,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderWidth: 1,
    borderColor: 'transparent',
    borderRadius: 12,
    backgroundColor: 'rgba(255,255,255,0.08)',
  },
  chosen: { borderColor: '#fff', backgroundColor: 'rgba(255,255,255,0.2)' },
  title: { ...fonts.subtitle, fontWeight: '600', color: '#fff' },
  description: { ...fonts.content, color: 'rgba(255,255,255,0.75)' },
}))
