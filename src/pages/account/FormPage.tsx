import type { ReactNode } from 'react'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { FormScrollView } from '@/kit/FormScrollView'
import { Screen } from '@/kit/Screen'
import { createStyles } from '@/theme/styles'
import { Form } from './Form'

interface Props {
  title: string
  onSubmit: () => void
  children: ReactNode
  testID: string
}

/** A page with one form, whose fields the browser and its password managers see as one. */
export function FormPage({ title, onSubmit, children, testID }: Props) {
  const styles = useStyles()
  const { bottom } = useSafeAreaInsets()
  return (
    <Screen title={title} ground="soft" testID={testID}>
      <FormScrollView contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}>
        <Form style={styles.form} onSubmit={onSubmit}>
          {children}
        </Form>
      </FormScrollView>
    </Screen>
  )
}

/** Wider lines of fields are no easier to fill in. */
export const FORM_WIDTH = 420

const useStyles = createStyles(({ colors }) => ({
  content: { paddingHorizontal: 16, paddingTop: 8, alignItems: 'center' },
  form: {
    width: '100%',
    maxWidth: FORM_WIDTH,
    gap: 12,
    padding: 16,
    borderRadius: 14,
    backgroundColor: colors.entryPanel,
  },
}))
