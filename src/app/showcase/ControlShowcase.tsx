/*
 * Shows the kit's controls in small components, each of which keeps the state of its own samples.
 * Most live samples are controlled: the value comes from useState and the change handler writes it
 * back, so the new value returns through a render. Samples with a fixed value or an empty handler
 * stay as they are, which shows a state that does not move. No value leaves its component, so all
 * of them start afresh when the page is mounted again.
 */
import { useRef, useState } from 'react'
import { useText } from '@/i18n/i18n'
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
import { LONG_TITLE, OTHER_TITLE, SENTENCE, TITLE } from './samples'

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

/**
 * Just the first switch is bound to state, and its caption is computed from the same value, so the
 * two cannot disagree. The others pass a constant value and no handler.
 */
function Switches() {
  const t = useText()
  const [on, setOn] = useState(true)
  // Holds the value of a segment, not its label or index, so it must equal one of the values
  // listed in segments; the labels can change with the language without touching it.
  const [mode, setMode] = useState('week')
  return (
    <>
      <Specimen name="Switch" about="On or off, at once">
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
      <Specimen name="Segments" about="A few choices, of which one always holds">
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

/**
 * One row is the switch bound to state; the others have empty handlers, so that they are given an
 * onPress without leading anywhere. LONG_TITLE stands as both title and value of one row, which
 * makes the two compete for its width.
 */
function Settings() {
  const t = useText()
  const [on, setOn] = useState(true)
  return (
    <Specimen
      name="SettingGroup, SettingRow, SettingSwitch"
      about="Rows that lead on, show a value or are switched"
      ground="bare"
    >
      <SettingGroup title={t('setting')} note={SENTENCE}>
        <SettingRow icon="image-outline" title={t('edit')} value="3" onPress={() => {}} />
        <SettingRow title={LONG_TITLE} subtitle={SENTENCE} value={LONG_TITLE} onPress={() => {}} />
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

/**
 * The first rating writes its changes back and may be cleared. The second always receives 30 and
 * ignores what onChange reports, so its value stays the same after a tap; it has a testID of its
 * own to tell it from the first.
 */
function Rating() {
  const [thumb, setThumb] = useState(5)
  return (
    <Specimen name="StarRating" about="Tap a star or draw over them; arrow keys work too">
      <StarRating thumb={thumb} onChange={setThumb} clearable />
      <StarRating thumb={30} onChange={() => {}} testID="star-rating-fixed" />
    </Specimen>
  )
}

function Search() {
  const styles = useStyles()
  const t = useText()
  // The first bar is given no text as a prop. The button writes into it through this handle
  // instead, and the optional call does nothing while the bar is not mounted.
  const search = useRef<SearchBarRef>(null)
  // Holds the latest report alone, since each one replaces the one before. If the bar reports "ab"
  // as a change and then as a search, the line reads "text ab" and then "search ab". The prefix
  // tells which handler ran.
  const [heard, hear] = useState('')
  return (
    <Specimen name="SearchBar" about="Reports each change, and the search key">
      <SearchBar
        ref={search}
        onChangeText={(text) => hear(`text ${text}`)}
        onSubmitEditing={(text) => hear(`search ${text}`)}
      />
      <SearchBar
        searchTxt={TITLE}
        rightComponent={<Text style={styles.small}>{t('rating')}</Text>}
        testID="search-filled"
      />
      <Row>
        <Button
          kind="secondary"
          title="setText"
          onPress={() => search.current?.setText(OTHER_TITLE)}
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
  const [name, setName] = useState('Nomra')
  // The starting value has six characters, and 6 < 7, so the field shows its error from the
  // beginning. A seventh character makes the error an empty string; deleting it brings the error
  // back. The check runs at every render and needs no state of its own.
  const [password, setPassword] = useState('secret')
  // CommonInput is mounted after a press and not with the page. Nothing sets this back to false,
  // so the input then stays in the button's place until Fields itself is unmounted.
  const [asked, ask] = useState(false)
  return (
    <Specimen
      name="TextField, CommonInput"
      about="One line of text, with its label and what is wrong with it"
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
      <TextField value="" onChangeText={() => {}} placeholder={LONG_TITLE} />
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

/**
 * The samples vary one thing after another: no label at all, a short number, a number of three
 * digits with a formatter limit, a set size, and a text with a border. The icon beside them gives
 * a measure for their size.
 */
function Badges() {
  const { colors } = useTheme()
  return (
    <Specimen name="Badge" about="A count or a dot">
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

/**
 * Shared by Search for the bar's right side and for the line of reports. This constant is defined
 * below its users, which works because they call it while rendering, after the whole module has
 * been evaluated.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  small: { ...fonts.body, color: colors.quietText },
}))
