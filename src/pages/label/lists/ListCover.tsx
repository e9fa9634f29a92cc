/*
 * Draws the covers of a list's first entries as a strip of equal widths, reading the works itself
 * by their ids. The covers stay undefined until the first read ends, and only a read that finds no
 * works gives the plain background.
 */
import { useEffect, useState } from 'react'
import { View } from 'react-native'
import { Image } from '@/kit/Image'
import { createStyles } from '@/theme/styles'
import { getItemThumbImage } from '@/utils/images'
import { useDatabase } from '@/views/database-context'

const MOST_COVERS = 10

interface Cover {
  id: string
  uri: string
}

/** The covers of a list's first works, side by side. */
export function ListCover({ items }: { items: readonly { id: string }[] }) {
  const styles = useStyles()
  const database = useDatabase()
  const [covers, setCovers] = useState<readonly Cover[]>()
  // Joined into one string so that a new array with the same ids does not start the effect again.
  const ids = items
    .slice(0, MOST_COVERS)
    .map(({ id }) => id)
    .filter(Boolean)
    .join()

  useEffect(() => {
    let wanted = true
    const wantedIds = ids.split(',').filter(Boolean)
    database
      .get('user_items')
      .findAll(wantedIds)
      .then((found) => {
        // Follows the order of the list, and leaves out ids without a work.
        const works = wantedIds.flatMap((id) => found.get(id) ?? [])
        if (wanted) setCovers(works.map((work) => ({ id: work.id, uri: getItemThumbImage(work) })))
      })
      .catch((error: unknown) => console.error('[list cover]:', error))
    return () => {
      // Drops an answer that comes after the ids have changed or the view is gone.
      wanted = false
    }
  }, [database, ids])

  return (
    <View style={[styles.box, covers?.length === 0 && styles.bare]} testID="rank-cover">
      {covers?.map((cover) => (
        <Image key={cover.id} source={cover} style={styles.cover} />
      ))}
    </View>
  )
}

const useStyles = createStyles(({ dark }) => ({
  box: { flex: 1, flexDirection: 'row' },
  bare: { backgroundColor: dark ? 'rgba(255,255,255,0.2)' : 'rgba(0,0,0,0.2)' },
  cover: { flex: 1, height: '100%' },
}))
