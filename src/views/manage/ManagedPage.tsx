import type { ReactNode } from 'react'
import { View } from 'react-native'
import { column } from '@/kit/frames'
import { Loading } from '@/kit/Loading'
import { Screen } from '@/kit/Screen'
import { createStyles } from '@/theme/styles'
import { ManageHeader } from './ManageHeader'
import type { Managed } from './useManaged'

interface Props {
  title?: string
  managed: Managed<{ id: string }>
  save: () => Promise<void>
  /** In the header, while nothing is managed. */
  action?: ReactNode
  /** What can be done, under the rows. */
  foot: ReactNode
  testID: string
  /** The rows, once they are read. */
  children: ReactNode
}

/** The page of rows that are put in order, added and removed. */
export function ManagedPage({ title, managed, save, action, foot, testID, children }: Props) {
  const styles = useStyles()
  return (
    <Screen
      header={
        <ManageHeader
          title={title}
          managing={managed.managing}
          cancel={managed.cancel}
          save={save}
          action={action}
        />
      }
      testID={testID}
    >
      <View style={styles.list}>{managed.rows ? children : <Loading />}</View>
      {foot}
    </Screen>
  )
}

const useStyles = createStyles(() => ({
  list: { flex: 1, ...column },
}))
