/*
 * Lays out the smaller building blocks one below the other, in sections that each hold the states
 * they need. Nothing is passed between the sections; what they share are the drawn pictures, the
 * overlong title and the styles. Many pieces appear several times with different props, so that
 * ordinary, empty, overlong and disabled cases stand side by side. Where a piece answers through a
 * callback or a promise, the answer is written next to it under a test id.
 */
import { type ReactNode, useRef, useState } from 'react'
import { ScrollView, View } from 'react-native'
import { Button } from '@/components/Button'
import { CommonHeader } from '@/components/CommonHeader'
import { CommonInput } from '@/components/CommonInput'
import { GlassLayer, useGlassSurface } from '@/components/Glass'
import { IconButton } from '@/components/IconButton'
import { Image } from '@/components/Image'
import { ItemStar } from '@/components/ItemStar'
import { ItemSummary } from '@/components/ItemSummary'
import { ItemTag } from '@/components/ItemTag'
import { Layer } from '@/components/overlays/Layer'
import { PhotoPager } from '@/components/preview/PhotoPager'
import { SearchBar, type SearchBarRef } from '@/components/SearchBar'
import { SettingGroup } from '@/components/SettingGroup'
import { SettingRow, SettingSwitch } from '@/components/SettingRow'
import { Switch } from '@/components/Switch'
import { type PictureOptions, SelectPictureWithPermission } from '@/components/select-picture'
import { Text } from '@/components/Text'
import { TextField } from '@/components/TextField'
import { UserAvatar } from '@/components/UserAvatar'
import { WebPage } from '@/components/web-page/WebPage'
import type { PickedImage } from '@/platform/picked-image'
import { createStyles, useTheme } from '@/theme/styles'

/**
 * Builds a picture as a data address, so that showing it needs no network. The proportions follow
 * the given size: at 900 by 1200 the sun sits at 630, 360 with radius 108, and the ground is a
 * triangle with its peak at 360, 540.
 */
const drawing = (hue: number, width: number, height: number): string => {
  const sun = `<circle cx="${width * 0.7}" cy="${height * 0.3}" r="${width * 0.12}" fill="#fff8"/>`
  const ground = `<path d="M0 ${height} L${width * 0.4} ${height * 0.45} L${width} ${height}Z" fill="#0003"/>`
  // Later shapes are painted over earlier ones: first the coloured ground sheet, then the sun,
  // then the triangle, which are both partly transparent and let the hue show through.
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><rect width="100%" height="100%" fill="hsl(${hue} 45% 55%)"/>${sun}${ground}</svg>`
  // The encoding is needed because the drawing contains # and %: in an address the first would
  // begin a fragment and cut off the rest, the second would be read as an escape.
  return `data:image/svg+xml,${encodeURIComponent(svg)}`
}

/**
 * Upright, wide and square, in this order. The places below pick them by index: the first serves
 * as a cover, the second as a banner and the third as an avatar, so reordering changes those too.
 */
const PHOTOS = [drawing(210, 900, 1200), drawing(30, 1600, 900), drawing(140, 800, 800)]

/**
 * Too long for one line on purpose; used wherever a title has to be cut.
 */
const LONG = '一个非常非常长的标题，长到一行之内怎么也放不下，必须用省略号结尾才行'

function Section({ title, children }: { title: string; children: ReactNode }) {
  const styles = useStyles()
  return (
    <View style={styles.section}>
      <Text style={styles.heading}>{title}</Text>
      {children}
    </View>
  )
}

function Headers() {
  const styles = useStyles()
  // Called without a colour it passes undefined on, which leaves the choice to IconButton; the
  // headers on dark ground or over a picture ask for white.
  const more = (color?: string) => (
    <IconButton name="dots-horizontal" accessibilityLabel="More" color={color} />
  )
  // The last header lies in an absolutely placed View over the banner. It comes after the picture,
  // so it is painted on top of it.
  return (
    <Section title="CommonHeader">
      <CommonHeader title="记录设置" />
      <CommonHeader title={LONG} placement="center" rightComponent={more()} />
      <CommonHeader title="短标题" placement="center" rightComponent={more('#fff')} theme="dark" />
      <CommonHeader title="TA的记录" theme="light" />
      <View>
        <Image source={{ uri: PHOTOS[1] }} style={styles.banner} />
        <View style={styles.overBanner}>
          <CommonHeader title="Over a picture" theme="transparent" rightComponent={more('#fff')} />
        </View>
      </View>
    </Section>
  )
}

function Fields() {
  const styles = useStyles()
  const search = useRef<SearchBarRef>(null)
  // Holds the last thing the search bar reported. The words "text" and "search" in front tell a
  // change from a submission, even when both carry the same string.
  const [heard, hear] = useState('')
  const [name, setName] = useState('小明')
  const [asked, ask] = useState(false)
  // Six characters, one fewer than the check below asks for, so the field starts out with its
  // error showing. A seventh character turns the error into an empty string.
  const [password, setPassword] = useState('secret')
  // The second search bar has neither a ref nor callbacks, so the button and the line of heard
  // text belong to the first alone. CommonInput is mounted only while asked is true, so each
  // opening gives a new one.
  return (
    <>
      <Section title="SearchBar">
        <SearchBar
          ref={search}
          onChangeText={(text) => hear(`text ${text}`)}
          onSubmitEditing={(text) => hear(`search ${text}`)}
          rightComponent={<Text style={styles.small}>书影音</Text>}
        />
        <SearchBar searchTxt="三体" testID="search-filled" />
        <View style={styles.row}>
          <Button
            kind="secondary"
            title="setText"
            onPress={() => search.current?.setText('百年孤独')}
            testID="search-set"
          />
          <Text style={styles.small} testID="search-heard">
            {heard}
          </Text>
        </View>
      </Section>
      <Section title="TextField, CommonInput">
        <TextField label="昵称" value={name} onChangeText={setName} placeholder="请输入昵称" />
        <TextField
          label="密码"
          value={password}
          onChangeText={setPassword}
          secureTextEntry
          error={password.length < 7 ? '密码需要大于 6 位' : ''}
          testID="password"
        />
        <Button
          kind="secondary"
          title="CommonInput"
          onPress={() => ask(!asked)}
          testID="open-input"
        />
        {asked && <CommonInput placeholder="请输入渠道名称" testID="common-input" />}
      </Section>
    </>
  )
}

function Badges() {
  const styles = useStyles()
  // The avatar prop is given a colour, an empty string and a picture address in turn. The last of
  // them has no nickname, and the empty one is the one that can be pressed.
  return (
    <Section title="ItemStar, ItemTag, UserAvatar">
      <View style={styles.row}>
        <ItemStar thumb={45} />
        <ItemStar thumb={5} />
        <ItemStar thumb={-1} />
        <ItemTag title="二刷" />
        <ItemTag title="更新至 12 集" theme />
        <ItemStar
          thumb={50}
          style={{ backgroundColor: 'rgba(255,255,255,.9)', borderColor: '#999' }}
          contentStyle={{ color: '#666' }}
        />
      </View>
      <View style={styles.row}>
        <UserAvatar avatar="#DD3B44" nickname="红" />
        <UserAvatar avatar="" nickname="没有头像" onPress={() => {}} />
        <UserAvatar avatar={PHOTOS[2]} size={56} />
      </View>
    </Section>
  )
}

function Works() {
  // The fields both works have in common. They are spread first, so whatever an item sets after
  // them wins: the second work replaces the author with an empty list.
  const work = { id: '1', customImage: '', publisher: '重庆出版社', author: ['刘慈欣'] }
  // Indexing the list may yield undefined for the type checker, while the image is passed as a
  // string, hence the fallback.
  return (
    <Section title="ItemSummary">
      <ItemSummary item={{ ...work, type: 1, title: '三体', image: PHOTOS[0] ?? '', thumb: 45 }} />
      <ItemSummary item={{ ...work, type: 2, title: LONG, image: '', thumb: -1, author: [] }} />
    </Section>
  )
}

function Pictures() {
  const styles = useStyles()
  const { colors } = useTheme()
  const glass = useGlassSurface(22, 0.85)
  // The index of the photo to begin with, or null while the preview is closed. It has to be
  // compared with null, since 0 is the first photo and would count as false.
  const [opened, open] = useState<number | null>(null)
  // The pager gets one address more than there are buttons, so the missing picture is reached only
  // by paging past the third. Closing unmounts the pager, so each opening starts afresh at the
  // chosen index.
  return (
    <>
      <Section title="Image">
        <View style={styles.row}>
          <Image source={{ uri: PHOTOS[0] }} style={styles.cover} />
          <Image source={{ uri: '' }} style={styles.cover} />
          <Image source={{}} style={styles.wide} />
          {/* Browser tests answer this address. */}
          <Image source={{ uri: '/showcase.png' }} style={styles.cover} testID="flaky-picture" />
          <Image source={{ uri: PHOTOS[1] }} style={styles.cover} blurRadius={6} lazy />
          <Image source={{ uri: PHOTOS[1] }} style={styles.wide} resizeMode="contain" />
        </View>
      </Section>
      <Section title="ImagePreview">
        <View style={styles.row}>
          {PHOTOS.map((_photo, index) => (
            <Button
              key={index}
              kind="secondary"
              title={`${index + 1}`}
              onPress={() => open(index)}
              testID={`preview-${index}`}
            />
          ))}
        </View>
        {opened !== null && (
          <Layer open>
            <PhotoPager
              photos={[...PHOTOS, '/missing.png']}
              initIndex={opened}
              close={() => open(null)}
            />
          </Layer>
        )}
      </Section>
      <Section title="Glass">
        <View>
          <Image source={{ uri: PHOTOS[1] }} style={styles.banner} />
          <View style={styles.glass}>
            <GlassLayer glass={glass} />
            <Text style={{ color: colors.text }}>写一条评论…</Text>
          </View>
        </View>
      </Section>
    </>
  )
}

/**
 * The keys become the titles and test ids of the buttons, the values go to the picker. Only the
 * last entry sets multiple, so the other two take the path for a single picture.
 */
const PICKS: Record<string, PictureOptions> = {
  one: {},
  cropped: { cropping: true, width: 300, height: 100 },
  many: { multiple: true },
}

function Photos() {
  const styles = useStyles()
  const [picked, setPicked] = useState<PickedImage[]>([])
  const [failure, setFailure] = useState('')
  // Clears the former result and failure before it asks, so that what is shown belongs to the
  // latest attempt. Anything thrown ends up as text and leaves the list of pictures empty.
  const pick = async (options: PictureOptions) => {
    setPicked([])
    setFailure('')
    try {
      // Several pictures arrive as a list, a single one is wrapped into a list, so the rendering
      // below knows only one shape. Writing multiple out as true or false in each branch tells the
      // type checker which of the two results to expect.
      setPicked(
        options.multiple
          ? await SelectPictureWithPermission({ ...options, multiple: true })
          : [await SelectPictureWithPermission({ ...options, multiple: false })],
      )
    } catch (error) {
      setFailure(String(error))
    }
  }
  // The path serves both as the address of the picture and as the key of its row. The failure line
  // is there even when empty, so it can be found at any time.
  return (
    <Section title="SelectPictureWithPermission">
      <View style={styles.row}>
        {Object.entries(PICKS).map(([name, options]) => (
          <Button
            key={name}
            kind="secondary"
            title={name}
            onPress={() => pick(options)}
            testID={`pick-${name}`}
          />
        ))}
      </View>
      {picked.map(({ path, filename, width, height, size }) => (
        <View key={path} style={styles.row}>
          <Image source={{ uri: path }} style={styles.wide} resizeMode="contain" />
          <Text style={styles.small} testID="picked">
            {`${filename} ${width}×${height}, ${size} B`}
          </Text>
        </View>
      ))}
      <Text style={styles.small} testID="pick-failure">
        {failure}
      </Text>
    </Section>
  )
}

function Settings() {
  const styles = useStyles()
  // One value drives three controls: the first switch, the second turned round, and the setting
  // row. Turning the second on sets this to false, which turns the other two off.
  const [on, setOn] = useState(true)
  // The two disabled switches have fixed values, one on and one off, and no callback. Rows with an
  // empty onPress are there to look pressable; the version row has none at all.
  return (
    <>
      <Section title="Switch">
        <View style={{ flexDirection: 'row', gap: 16 }}>
          <Switch value={on} onValueChange={setOn} accessibilityLabel="Switch" />
          <Switch value={!on} onValueChange={(value) => setOn(!value)} onColor="#2E9E6B" />
          <Switch value disabled />
          <Switch value={false} disabled />
        </View>
      </Section>
      <Section title="SettingGroup, SettingRow">
        <View style={styles.grouped}>
          <SettingGroup title="显示" note="关闭后，社区入口会一并隐藏。">
            <SettingRow icon="image-outline" title="封面样式" value="大图" onPress={() => {}} />
            <SettingRow title={LONG} subtitle="第二行说明" value={LONG} onPress={() => {}} />
            <SettingSwitch
              icon="star-outline"
              title="显示评分"
              subtitle="在列表里显示星级"
              value={on}
              onValueChange={setOn}
              testID="setting-switch"
            />
          </SettingGroup>
          <SettingGroup>
            <SettingRow title="版本" value="1.0.0" />
            <SettingRow title="不可用" onPress={() => {}} disabled />
            <SettingRow title="退出登录" onPress={() => {}} chevron={false} destructive />
          </SettingGroup>
        </View>
      </Section>
    </>
  )
}

function Pages() {
  const styles = useStyles()
  // The page gets its height from the box around it, as a scrolling parent sets no limit of its
  // own.
  return (
    <Section title="WebPage">
      <View style={styles.web}>
        <WebPage url="/config.json" />
      </View>
    </Section>
  )
}

export function PieceShowcase() {
  const styles = useStyles()
  // With "handled", a tap on a button takes effect at once even while a field has the keyboard
  // open; by default the first tap would only close the keyboard.
  return (
    <ScrollView
      style={styles.ground}
      contentContainerStyle={styles.page}
      keyboardShouldPersistTaps="handled"
    >
      <Headers />
      <Settings />
      <Badges />
      <Works />
      <Pictures />
      <Photos />
      <Fields />
      <Pages />
    </ScrollView>
  )
}

/**
 * The margin of -16 in grouped cancels the page's padding of 16, so that its background reaches
 * both edges; the two numbers must change together. The absolute styles, overBanner and glass, are
 * placed within the View that also holds the banner.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  ground: { backgroundColor: colors.pageBackground },
  page: { padding: 16, gap: 28 },
  grouped: { gap: 16, padding: 16, marginHorizontal: -16, backgroundColor: colors.background },
  section: { gap: 12 },
  heading: { ...fonts.h4, fontWeight: '600' },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 10 },
  small: { ...fonts.body, color: colors.subText },
  banner: { width: '100%', height: 150, borderRadius: 18 },
  overBanner: { position: 'absolute', left: 0, right: 0, top: 0 },
  cover: { width: 90, height: 126, borderRadius: 8 },
  wide: { width: 150, height: 60, borderRadius: 8 },
  glass: {
    position: 'absolute',
    left: 20,
    right: 20,
    bottom: 20,
    height: 56,
    justifyContent: 'center',
    paddingHorizontal: 20,
  },
  web: { height: 300 },
}))
