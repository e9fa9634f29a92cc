import { type StyleProp, type TextStyle, View, type ViewStyle } from 'react-native'
import { COMMON } from '@/constants/common'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { ItemStar } from '@/views/ItemStar'
import { ItemTag } from '@/views/ItemTag'
import { ChaseBadge } from './ChaseBadge'
import { passOfItem, type RecordItem, showsChase } from './record-item'

interface Props {
  item: RecordItem
  /** The rating to show; none hides its badge. */
  thumb?: number
  /** Of the rating and of the number of the pass, where they lie on a cover. */
  style?: StyleProp<ViewStyle>
  textStyle?: StyleProp<TextStyle>
}

const STATUSES = {
  [COMMON.GIVEUP]: { text: '已弃', ground: 'rgba(240,50,50,0.75)', color: '#eee' },
  [COMMON.ARCHIVE]: { text: '归档', ground: 'rgba(255,180,50,0.75)', color: '#3d2600' },
}

/** What a work's entry is marked with: given up or archived, its rating, which reading it is, how far it is out. */
export function RecordBadges({ item, thumb, style, textStyle }: Props) {
  const styles = useStyles()
  const status = item.status === COMMON.NORMAL ? null : STATUSES[item.status]
  const pass = passOfItem(item)
  return (
    <>
      {status && (
        <View style={[styles.status, { backgroundColor: status.ground }]}>
          <Text style={[styles.statusText, { color: status.color }]}>{status.text}</Text>
        </View>
      )}
      <ItemStar thumb={thumb} style={style} contentStyle={textStyle} />
      {pass !== '' && (
        <ItemTag title={pass} theme={!style} style={style} contentStyle={textStyle} />
      )}
      {showsChase(item) && <ChaseBadge item={item} style={style} textStyle={textStyle} />}
    </>
  )
}

const useStyles = createStyles(({ fonts }) => ({
  status: {
    minHeight: 16,
    justifyContent: 'center',
    paddingHorizontal: 3,
    borderRadius: 4,
  },
  statusText: { ...fonts.label },
}))
