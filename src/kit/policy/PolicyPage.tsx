import { ScrollView } from 'react-native'
import { createStyles } from '@/theme/styles'
import { type DocumentType, PolicyDocument } from './PolicyDocument'

/** A document that scrolls within its dialog. */
export function PolicyPage({ type }: { type: DocumentType }) {
  const styles = useStyles()
  return (
    <ScrollView
      // Each document begins at its top.
      key={type}
      style={styles.page}
      contentContainerStyle={styles.text}
      showsVerticalScrollIndicator={false}
      tabIndex={0}
    >
      <PolicyDocument type={type} />
    </ScrollView>
  )
}

const useStyles = createStyles(() => ({
  // It takes the keys that scroll, and so the dialog's first focus, which only controls show.
  page: { outlineStyle: 'solid', outlineWidth: 0 },
  text: { paddingHorizontal: 20, paddingVertical: 24 },
}))
