import { View } from 'react-native'
import { ListFoot } from '@/kit/lists/ListFoot'
import type { Pages } from '@/kit/lists/usePages'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import type { Section } from './SectionBar'

interface Props {
  section: Section
  isEmpty: boolean
  state: Pages['state']
  retry: () => void
}

const EMPTY = { comments: '暂无评论', likes: '暂无点赞' }

/** What stands under the comments or the likes that are there so far. */
export function SectionFoot({ section, isEmpty, state, retry }: Props) {
  const styles = useStyles()
  if (state === 'failed') return <ListFoot foot="retry" retry={retry} />
  return (
    <View style={styles.foot} testID="section-foot">
      {state === 'loading' || state === 'new' ? (
        <Spinner />
      ) : isEmpty ? (
        <Text style={styles.text}>{EMPTY[section]}</Text>
      ) : (
        section === 'comments' && state === 'end' && <Text style={styles.text}>- 已全部加载 -</Text>
      )}
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  foot: { minHeight: 72, alignItems: 'center', justifyContent: 'center' },
  text: { ...fonts.subtitle, color: colors.quietText },
}))
