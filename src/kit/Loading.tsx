import { useEffect, useState } from 'react'
import { View } from 'react-native'
import { createStyles } from '@/theme/styles'
import { Spinner } from './Spinner'

const PATIENCE_MS = 200

/** Fills its place while something loads; what comes quickly shows no spinner. */
export function Loading() {
  const styles = useStyles()
  const [slow, setSlow] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setSlow(true), PATIENCE_MS)
    return () => clearTimeout(timer)
  }, [])
  return (
    <View style={styles.page} testID="loading">
      {slow && <Spinner />}
    </View>
  )
}

const useStyles = createStyles(() => ({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center' },
}))
