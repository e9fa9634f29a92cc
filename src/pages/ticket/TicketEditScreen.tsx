/*
 * Opens the ticket form. An effect on mount reads the starting form from the database and combines
 * it with a scanned ticket left in the store. The editor is mounted only when that form is there,
 * because it copies the form into its own state just once; until then an empty screen with the
 * same title is shown.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import type { Database } from '@/db/database'
import { useText } from '@/i18n/i18n'
import { Screen } from '@/kit/Screen'
import { useParams } from '@/kit/useParams'
import { scanTicketAtom } from '@/state/hand-over'
import { store } from '@/state/store'
import type { RootParams } from '@/types/routes'
import { useDatabase } from '@/views/database-context'
import { TicketEditor } from './TicketEditor'
import { formOf, NEW_TICKET, type TicketForm, withScanned } from './ticket-form'

type Params = NonNullable<RootParams['TicketEdit']>

/**
 * A ticket id wins over a record id. A failed lookup of either is logged and gives the blank form,
 * so the screen opens anyway.
 */
async function readForm(database: Database, { id, itemId }: Params): Promise<TicketForm> {
  try {
    if (id) return formOf(await (await database.get('tickets').find(id)).toPureData())
    if (!itemId) return NEW_TICKET
    const film = await database.get('user_items').find(itemId)
    return { ...NEW_TICKET, film: film.toPureData() }
  } catch (error) {
    console.warn('[ticket]:', error)
    return NEW_TICKET
  }
}

/** Makes a cinema ticket for a work of the record, or changes a stored one. */
export function TicketEditScreen() {
  const t = useText()
  const database = useDatabase()
  const params = useParams('TicketEdit') ?? {}
  // Kept from the first render, so the reset of the atom does not reach this form.
  const [scanned] = useState(() => store.get(scanTicketAtom))
  const [opened, setOpened] = useState<TicketForm>()

  const open = useEffectEvent(async () => {
    const form = await readForm(database, params)
    setOpened(scanned ? withScanned(form, scanned) : form)
  })
  useEffect(() => {
    void open()
    // Left with or without a ticket: the next form is not for this one.
    return () => void store.set(scanTicketAtom, null)
  }, [])

  return opened ? (
    <TicketEditor opened={opened} ticketId={params.id} callbackData={params.callbackData} />
  ) : (
    <Screen title={t('person_ticket')} ground="soft" testID="ticket-form" />
  )
}
