/*
 * Holds the form of a ticket in state, draws its rows and pickers, and shows a live stub made from
 * the same state. Each input hands a partial form to one merge function, so the rows and the stub
 * follow together. Beside the form it keeps a copy of what was last written, which decides whether
 * a save inserts or updates and what has changed. Saving runs in a fixed order: check the fields,
 * look whether the rows still exist, upload a new photo, write, then leave.
 */
import { useRef, useState } from 'react'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { RowMissing } from '@/db/errors'
import { insertTicket } from '@/db/tickets'
import { useText } from '@/i18n/i18n'
import { tellFailure } from '@/i18n/tell-failure'
import { Button } from '@/kit/Button'
import { FormScrollView } from '@/kit/FormScrollView'
import { column } from '@/kit/frames'
import { DatePicker, type DatePickerHandle } from '@/kit/pickers/DatePicker'
import { Screen } from '@/kit/Screen'
import { SettingGroup } from '@/kit/SettingGroup'
import { useAlone } from '@/kit/useAlone'
import { useHandedBack } from '@/kit/useHandedBack'
import { useLeave } from '@/kit/useLeave'
import type { PickedImage } from '@/platform/picked-image'
import { createStyles } from '@/theme/styles'
import type { UserItem } from '@/types/record'
import { DateFormatter } from '@/utils/dates'
import { uuid } from '@/utils/id'
import { navigation } from '@/utils/navigation'
import { showMsg } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { ChoiceRow, FormRow, TextRow } from './FormRow'
import { GroundPicker } from './GroundPicker'
import { PairPicker } from './PairPicker'
import { PhotoField } from './PhotoField'
import { DEFAULT_FORMAT, DEFAULT_SEAT, movieTypeList, seatList } from './seats-and-formats'
import { TicketItem } from './TicketItem'
import { TicketStub } from './TicketStub'
import { changesOf, missingIn, NO_FILM, storedForm, stubOf, type TicketForm } from './ticket-form'
import { pickTicketPhoto, uploadTicketPhoto } from './ticket-photo'

const asOptions = (values: readonly string[]) => values.map((value) => ({ value, label: value }))
/**
 * Only the label gets the unit: an option with value and label 5 shows as 5排 but still stores 5.
 */
const withUnit = (options: typeof seatList.row, unit: string) =>
  options.map(({ value, label }) => ({ value, label: label + unit }))

const ROWS = withUnit(seatList.row, '排')
const SEATS = withUnit(seatList.seat, '座')
const LANGUAGES = asOptions(movieTypeList.language)
const TYPES = asOptions(movieTypeList.type)

/**
 * Tells a photo that has been uploaded from one that is still a path on the device; the save
 * uploads only the second kind.
 */
const isAddress = (photo: string): boolean => /^https?:/i.test(photo)

interface Props {
  /** The form as it was when the screen opened. */
  opened: TicketForm
  /** Absent for a new ticket. */
  ticketId?: string
  callbackData?: UserItem[]
}

/** The form of a ticket, with the stub that it makes under it. */
export function TicketEditor({ opened, ticketId, callbackData }: Props) {
  const styles = useStyles()
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  const database = useDatabase()
  const leave = useLeave()
  const dates = useRef<DatePickerHandle>(null)
  const [form, setForm] = useState(opened)
  /** As it is in the record, once it is there. */
  const [stored, setStored] = useState({ id: ticketId, form: opened })
  // True for a ticket opened by id and after a first successful write. It locks the film row, and
  // turns false again when a save finds both the ticket and its film gone.
  const isStored = stored.id !== undefined
  // The picture behind a local path in the form, kept because the upload needs more than the path.
  // It is null again after an upload or when the photo is removed.
  const [picked, setPicked] = useState<PickedImage | null>(null)
  // One state for both pickers, so that they can't be open at the same time.
  const [wheels, setWheels] = useState<'seat' | 'format'>()
  const { busy: saving, alone } = useAlone()
  // A guard apart from the one for saving, so that choosing a photo does not disable the save
  // button.
  const { alone: pickAlone } = useAlone()
  // Merges into the newest form, not the one of the render that made the call: a photo may arrive
  // after the user has typed on in other fields.
  const change = (part: Partial<TicketForm>) => setForm((now) => ({ ...now, ...part }))
  const closeWheels = () => setWheels(undefined)

  // A film chosen on the search screen comes back as the first item of a list. An empty list
  // changes nothing, and neither does a film that arrives for a stored ticket.
  useHandedBack('callbackData', callbackData, ([film]) => film && !isStored && change({ film }))

  const pickPhoto = () =>
    pickAlone(async () => {
      const picture = await pickTicketPhoto()
      if (!picture?.path) return
      setPicked(picture)
      change({ photo: picture.path })
    })

  /** Another device may have deleted it meanwhile. */
  const isGone = (table: 'tickets' | 'user_items', id: string): Promise<boolean> =>
    database
      .get(table)
      .find(id)
      .then(
        () => false,
        (error: unknown) => error instanceof RowMissing,
      )
  // Updates when the id is the stored one, otherwise inserts. It lets errors through to the save,
  // which reports them.
  const write = async (id: string, ticket: TicketForm) => {
    const { film } = ticket
    if (id === stored.id) {
      const row = await database.get('tickets').find(id)
      // Compared with the last written form, not the opened one, so a second save sends only what
      // changed since the first.
      await row.updateInfo(changesOf(stored.form, ticket))
    } else {
      // An insert needs the id and the type of the film; the check also narrows both for the
      // compiler.
      if (!film?.id || !film.type) throw new Error('the ticket has no film')
      const { id: userItem, type } = film
      await insertTicket(database, { id, type, userItem, ...storedForm(ticket) })
    }
    // Set only after the write has succeeded. After a failure the old state remains, and the next
    // try takes the same branch again.
    setStored({ id, form: ticket })
  }
  // Gives true only when the ticket is written and the screen could be left. The lookups count a
  // row as gone only on RowMissing; another database error leaves it as present, and the write
  // then decides.
  const save = async () => {
    const missing = missingIn(form, isStored)
    if (missing) {
      showMsg(missing)
      return false
    }
    // What was written in a ticket that is gone becomes a new one.
    const kept = stored.id && !(await isGone('tickets', stored.id)) ? stored.id : undefined
    // The film is looked up only when a new row is to be made. If its record is gone, the id is
    // dropped too, which unlocks the film row so that another can be chosen; the other fields stay
    // filled in.
    if (!kept && (await isGone('user_items', form.film?.id ?? ''))) {
      setStored({ id: undefined, form })
      change({ film: null })
      showMsg(NO_FILM)
      return false
    }
    let ticket = form
    // An address in the form is already uploaded, so only a freshly picked local file goes up.
    // Without an address in return the save stops before it writes a row.
    if (picked && form.photo && !isAddress(form.photo)) {
      const photo = await uploadTicketPhoto(picked)
      if (!photo) return false
      // A second try after a failed write has it already.
      setPicked(null)
      change({ photo })
      // The state change above does not alter the form this call holds, so the address is put into
      // a copy for the write.
      ticket = { ...form, photo }
    }
    // A fresh id never equals the stored one, which sends the write to its insert branch.
    const id = kept ?? uuid()
    try {
      await write(id, ticket)
    } catch (error) {
      tellFailure('ticket save', error, 'save_failed')
      return false
    }
    showMsg(t('save_success'))
    // Here isStored is still the value from before the write. A new ticket has it false and just
    // leaves; one opened as A but gone is saved as B, and the view is pointed to B.
    if (!leave()) return false
    // The page below shows the one that is gone.
    if (isStored && !kept) navigation.navigate('TicketView', { id })
    return true
  }

  const { film, format, seat, time, bgColor, bgType } = form
  return (
    <Screen
      title={t('person_ticket')}
      rightComponent={
        <Button
          kind="plain"
          title={t('save')}
          onPress={() => void alone(save)}
          disabled={saving}
          testID="ticket-save"
        />
      }
      ground="soft"
      testID="ticket-form"
    >
      <FormScrollView contentContainerStyle={[styles.content, { paddingBottom: bottom + 40 }]}>
        <SettingGroup>
          <FormRow label="影片">
            <TicketItem item={film} disabled={isStored} />
          </FormRow>
          <ChoiceRow
            label="影片制式"
            value={format ? [format.language, format.type].filter(Boolean).join(' ') : ''}
            placeholder="请选择影片制式"
            onPress={() => setWheels('format')}
            testID="ticket-format"
          />
          <TextRow
            label="影院"
            value={form.cinema}
            onChangeText={(cinema) => change({ cinema })}
            placeholder="请输入影院"
            testID="ticket-cinema"
          />
          <TextRow
            label="影厅"
            value={form.hall}
            onChangeText={(hall) => change({ hall })}
            placeholder="请输入影厅"
            testID="ticket-hall"
          />
          <ChoiceRow
            label="座位"
            value={seat ? `${seat.row}排${seat.seat}座` : ''}
            placeholder="请选择观影座位"
            onPress={() => setWheels('seat')}
            testID="ticket-seat"
          />
          <ChoiceRow
            label="时间"
            value={time && DateFormatter(time, 'YYYY-MM-DD HH:mm')}
            placeholder="请选择观影时间"
            onPress={() => dates.current?.show(time)}
            testID="ticket-time"
          />
          <TextRow
            label="票价"
            value={form.price}
            onChangeText={(price) => change({ price })}
            placeholder="请输入电影票价"
            keyboardType="numeric"
            testID="ticket-price"
          />
          <FormRow label="背景样式">
            <GroundPicker
              film={film}
              bgColor={bgColor}
              bgType={bgType}
              onChange={change}
              accessibilityLabel="背景样式"
            />
          </FormRow>
          <FormRow label="票根图片">
            <PhotoField
              photo={form.photo}
              onPick={() => void pickPhoto()}
              onRemove={() => {
                // The picture goes together with its path, so no file is held for a photo that the
                // form no longer has.
                setPicked(null)
                change({ photo: '' })
              }}
            />
          </FormRow>
        </SettingGroup>
        <TicketStub {...stubOf(form)} />
      </FormScrollView>
      <DatePicker
        ref={dates}
        showTime
        onPickerConfirm={(date) => change({ time: date.toISOString() })}
      />
      <PairPicker
        visible={wheels === 'seat'}
        title="座位"
        wheels={[
          { name: t('ticket_row'), options: ROWS, value: (seat ?? DEFAULT_SEAT).row },
          { name: t('ticket_seat'), options: SEATS, value: (seat ?? DEFAULT_SEAT).seat },
        ]}
        onPick={(row, seat) => change({ seat: { row, seat } })}
        close={closeWheels}
      />
      <PairPicker
        visible={wheels === 'format'}
        title="影片制式"
        wheels={[
          {
            name: t('ticket_language'),
            options: LANGUAGES,
            value: (format ?? DEFAULT_FORMAT).language,
          },
          { name: t('ticket_format'), options: TYPES, value: (format ?? DEFAULT_FORMAT).type },
        ]}
        onPick={(language, type) => change({ format: { language, type } })}
        close={closeWheels}
      />
    </Screen>
  )
}

const useStyles = createStyles(() => ({
  content: {
    ...column,
    gap: 30,
    paddingHorizontal: 16,
    paddingTop: 8,
  },
}))
