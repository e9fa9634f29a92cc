import { useRef, useState } from 'react'
import { useText } from '@/i18n/i18n'
import { useOwnWords } from '@/i18n/own-words'
import { Badge } from '@/kit/Badge'
import { Button } from '@/kit/Button'
import { CommonInput } from '@/kit/CommonInput'
import { Icon } from '@/kit/icons/Icon'
import { SearchBar, type SearchBarRef } from '@/kit/SearchBar'
import { Segments } from '@/kit/Segments'
import { SettingGroup } from '@/kit/SettingGroup'
import { SettingRow, SettingSwitch } from '@/kit/SettingRow'
import { Switch } from '@/kit/Switch'
import { Text } from '@/kit/Text'
import { TextField } from '@/kit/TextField'
import { createStyles, useTheme } from '@/theme/styles'
import { StarRating } from '@/views/StarRating'
import { Chapter, Row, Specimen, State } from './Specimen'
import { SENTENCE, TITLES } from './samples'

/** What one switches, chooses and types into. */
export function ControlShowcase() {
  return (
    <Chapter>
      <Switches />
      <Settings />
      <Rating />
      <Search />
      <Fields />
      <Badges />
    </Chapter>
  )
}

function Switches() {
  const t = useText()
  const [on, setOn] = useState(true)
  const [mode, setMode] = useState('week')
  return (
    <>
      <Specimen
        name="Switch"
        about={{ en: 'On or off, at once', zh_cn: '开或关，立即生效', zh_tw: '開或關，立即生效' }}
      >
        <Row>
          <State name={on ? 'on' : 'off'}>
            <Switch value={on} onValueChange={setOn} accessibilityLabel="Switch" />
          </State>
          <State name="onColor">
            <Switch value onColor="#2E9E6B" accessibilityLabel="Switch, green" />
          </State>
          <State name="on, disabled">
            <Switch value disabled accessibilityLabel="Switch, on and disabled" />
          </State>
          <State name="off, disabled">
            <Switch value={false} disabled accessibilityLabel="Switch, off and disabled" />
          </State>
        </Row>
      </Specimen>
      <Specimen
        name="Segments"
        about={{
          en: 'A few choices, of which one always holds',
          zh_cn: '少量选项，始终选中其一',
          zh_tw: '少量選項，始終選中其一',
        }}
      >
        <Segments
          segments={[
            { value: 'week', label: t('share_calendar_view_week') },
            { value: 'month', label: t('share_calendar_view_month') },
          ]}
          value={mode}
          onChange={setMode}
          accessibilityLabel="Segments"
        />
      </Specimen>
    </>
  )
}

function Settings() {
  const t = useText()
  const say = useOwnWords()
  const [on, setOn] = useState(true)
  return (
    <Specimen
      name="SettingGroup, SettingRow, SettingSwitch"
      about={{
        en: 'Rows that lead on, show a value or are switched',
        zh_cn: '可进入下一页、显示当前值或直接开关的行',
        zh_tw: '可進入下一頁、顯示目前值或直接開關的列',
      }}
      ground="bare"
    >
      <SettingGroup title={t('setting')} note={say(SENTENCE)}>
        <SettingRow icon="image-outline" title={t('edit')} value="3" onPress={() => {}} />
        <SettingRow
          title={say(TITLES.long)}
          subtitle={say(SENTENCE)}
          value={say(TITLES.long)}
          onPress={() => {}}
        />
        <SettingSwitch
          icon="star-outline"
          title={t('rating')}
          value={on}
          onValueChange={setOn}
          testID="setting-switch"
        />
        <SettingRow title={t('rename')} onPress={() => {}} disabled />
        <SettingRow title={t('delete')} onPress={() => {}} chevron={false} destructive />
      </SettingGroup>
    </Specimen>
  )
}

function Rating() {
  const [thumb, setThumb] = useState(5)
  return (
    <Specimen
      name="StarRating"
      about={{
        en: 'Tap a star or draw over them; arrow keys work too',
        zh_cn: '点击或滑动选择星级，也可用方向键',
        zh_tw: '點擊或滑動選擇星級，也可用方向鍵',
      }}
    >
      <StarRating thumb={thumb} onChange={setThumb} clearable />
      <StarRating thumb={30} onChange={() => {}} testID="star-rating-fixed" />
    </Specimen>
  )
}

function Search() {
  const styles = useStyles()
  const t = useText()
  const say = useOwnWords()
  const search = useRef<SearchBarRef>(null)
  const [heard, hear] = useState('')
  return (
    <Specimen
      name="SearchBar"
      about={{
        en: 'Reports each change, and the search key',
        zh_cn: '每次修改和按下搜索键都会通知',
        zh_tw: '每次修改和按下搜尋鍵都會通知',
      }}
    >
      <SearchBar
        ref={search}
        onChangeText={(text) => hear(`text ${text}`)}
        onSubmitEditing={(text) => hear(`search ${text}`)}
      />
      <SearchBar
        searchTxt={say(TITLES.short)}
        rightComponent={<Text style={styles.small}>{t('rating')}</Text>}
        testID="search-filled"
      />
      <Row>
        <Button
          kind="secondary"
          title="setText"
          onPress={() => search.current?.setText(say(TITLES.other))}
          testID="search-set"
        />
        <Text style={styles.small} testID="search-heard">
          {heard}
        </Text>
      </Row>
    </Specimen>
  )
}

function Fields() {
  const t = useText()
  const say = useOwnWords()
  const [name, setName] = useState('Nomra')
  const [password, setPassword] = useState('secret')
  const [asked, ask] = useState(false)
  return (
    <Specimen
      name="TextField, CommonInput"
      about={{
        en: 'One line of text, with its label and what is wrong with it',
        zh_cn: '单行文字，可带标题和错误提示',
        zh_tw: '單行文字，可帶標題和錯誤提示',
      }}
    >
      <TextField label={t('rename')} value={name} onChangeText={setName} />
      <TextField
        label={t('login_password_check')}
        value={password}
        onChangeText={setPassword}
        secureTextEntry
        error={password.length < 7 ? t('register_password_check') : ''}
        testID="password"
      />
      <TextField value="" onChangeText={() => {}} placeholder={say(TITLES.long)} />
      {asked ? (
        <CommonInput placeholder={t('input_placeholder')} testID="common-input" />
      ) : (
        <Button
          kind="secondary"
          title="CommonInput"
          onPress={() => ask(true)}
          testID="open-input"
        />
      )}
    </Specimen>
  )
}

function Badges() {
  const { colors } = useTheme()
  return (
    <Specimen
      name="Badge"
      about={{ en: 'A count or a dot', zh_cn: '数量或圆点', zh_tw: '數量或圓點' }}
    >
      <Row>
        <Icon name="chat-outline" />
        <Badge size={10} backgroundColor={colors.danger} />
        <Badge label={3} backgroundColor={colors.brand} />
        <Badge label={128} labelFormatterLimit={2} backgroundColor={colors.brand} />
        <Badge label={7} size={16} backgroundColor={colors.brand} />
        <Badge label="NEW" borderWidth={2} borderColor={colors.entryLine} backgroundColor="#222" />
      </Row>
    </Specimen>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  small: { ...fonts.body, color: colors.quietText },
}))
