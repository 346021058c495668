/*
 * Edits one table of the floor plan and writes the result straight to the backend. The fields live
 * in a form object that starts from the table row; saving checks them, creates a new area first if
 * one was asked for, then sends the table's changes. Removing goes through removeTable, which
 * answers with the bookings left without a table, and these are told in a toast. Both ways refresh
 * the cached rows before onClose, so the plan is asked to catch up before the form goes away.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import type { VenueTable } from '~/modules/retail/services/tablesData'
import { clockOf } from '~/modules/retail/services/reservationsData'
import type { Venue } from '~/modules/retail/services/venue'
import { useVenueToday } from '~/modules/retail/services/venueDay'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { normalizeBackendError } from '~/packages/db/backendError'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { changeRow } from '~/shared/records/changeRow'
import { changesOf } from '~/shared/records/changesOf'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { writeDay } from '~/shared/ui/days'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { areasQuery, removeTable } from './floorData'

/**
 * Value of the area select that means "make one now". It is not an id: the check and the save both
 * compare with it, and columnsOf swaps it for areaId so that it does not end up in area_id.
 */
const newArea = 'new'

/** A table of the plan while it is edited. */
export function TableForm({ venue, table, onClose }: { venue: Venue; table: VenueTable; onClose: () => void }) {
  const { t, i18n } = useTranslation('retail')
  const navigate = useNavigate()
  const today = useVenueToday(venue)
  const refresh = useTableRefresh()
  const { data: areas = [] } = useQuery(areasQuery(venue.workspace_id, venue.id))
  // Drawn once for as long as the form is mounted. If the area is stored but the table change
  // after it fails, a second press on save sends the same id again and does not make a second
  // area.
  const [areaId] = useState(() => crypto.randomUUID())
  // The first argument holds the starting values, the second gives for each checked field either
  // false or the text of its problem. An empty number field counts as 1 in the comparison: 5
  // booked from with 4 seats is refused, while an empty "booked from" passes with any number of
  // seats from 1. A table without an area starts with '', which columnsOf turns back into null.
  const form = useForm(
    {
      number: table.table_number,
      seats: table.capacity as number | null,
      fewest: table.min_capacity as number | null,
      shape: table.shape,
      area: table.area_id ?? '',
      areaName: '',
    },
    ({ number, seats, fewest, area, areaName }) => ({
      number: !number.trim() && t('floor.numberless', 'Enter a number'),
      seats: !seats && t('floor.seatless', 'Enter how many seats'),
      fewest: (fewest ?? 1) > (seats ?? 1) && t('floor.tooMany', 'More than it has seats'),
      areaName: area === newArea && !areaName.trim() && t('menu.nameless', 'Enter a name'),
    }),
  )
  const { area, areaName } = form.values
  const save = useMutation({
    mutationFn: async () => {
      // The area has to exist before the table row points to it. ignoreDuplicates makes a repeated
      // id a no-op instead of an error, and areas.length as sort_order gives 2 when two areas are
      // loaded.
      if (area === newArea) {
        const row = { id: areaId, name: areaName.trim(), venue_id: venue.id, workspace_id: venue.workspace_id }
        await backendClient
          .from('epos_areas')
          .upsert({ ...row, sort_order: areas.length }, { ignoreDuplicates: true })
          .throwOnError()
      }
      // Used for the current and for the first values, so that columns are compared with columns:
      // "5 " and "5" both become "5". The name is built from the number in the same language on
      // both sides, so it differs only when the number does.
      const columnsOf = ({ number, seats, fewest, shape, area }: typeof form.values) => ({
        table_number: number.trim(),
        name: t('tableNumber', 'Table {{number}}', { number: number.trim() }),
        capacity: seats ?? 1,
        min_capacity: fewest ?? 1,
        shape,
        area_id: area === newArea ? areaId : area || null,
      })
      await changeRow('epos_tables', table.id, changesOf(columnsOf(form.values), columnsOf(form.first)))
    },
    onSuccess: async () => {
      await refresh('epos_tables', 'epos_areas')
      onClose()
    },
    meta: { tellsFailure: true },
  })
  const remove = useMutation({
    // Past orders keep their table.
    mutationFn: () => removeTable(table.id, today),
    onSuccess: async (lost) => {
      await refresh('epos_tables', 'epos_reservations')
      onClose()
      // The bookings come sorted by day and time, so the first is the earliest; the toast's link
      // opens its day. An empty list means that nobody lost a table, and no toast appears.
      const [first] = lost
      if (!first) return
      const whenOf = ({ reservation_date: day, reservation_time: time }: typeof first) =>
        `${writeDay(day, i18n.language)} ${clockOf(time)}`
      showToast({
        kind: 'info',
        title: t('reservations:noTable', 'No table'),
        text: lost.map((guest) => `${guest.guest_name} · ${whenOf(guest)}`).join('\n'),
        action: {
          label: t('nav:reservations', 'Reservations'),
          onClick: () => void navigate(`/retail/reservations?day=${first.reservation_date}`),
        },
      })
    },
  })
  // 23505 is the Postgres code for a broken unique constraint, told here as a number already
  // taken. Other save errors show their own message in the same place, and a problem found by the
  // form itself goes before both.
  const problem = save.error && normalizeBackendError(save.error)
  const numberField = form.field('number')
  return (
    <div className="grid gap-4 p-4">
      <TextField
        label={t('floor.number', 'Number')}
        required
        {...numberField}
        problem={
          numberField.problem ??
          (problem?.code === '23505' ? t('floor.numberTaken', 'Another table has this number') : problem?.message)
        }
      />
      <NumberField label={t('floor.capacity', 'Seats')} min={1} max={40} decimals={0} {...form.field('seats')} />
      <NumberField
        label={t('floor.fewest', 'Booked from')}
        unit={t('floor.guestUnit', 'guests')}
        min={1}
        max={40}
        decimals={0}
        {...form.field('fewest')}
      />
      <Select
        label={t('floor.shape', 'Shape')}
        options={[
          { value: 'square', label: t('floor.square', 'Square') },
          { value: 'round', label: t('floor.round', 'Round') },
          { value: 'rectangle', label: t('floor.rectangle', 'Long') },
        ]}
        {...form.field('shape')}
      />
      <Select
        label={t('floor.area', 'Area')}
        options={[
          ...areas.map(({ id, name }) => ({ value: id, label: name })),
          { value: newArea, label: t('floor.newArea', 'New area…') },
        ]}
        {...form.field('area')}
      />
      {area === newArea && (
        <TextField label={t('floor.areaName', 'Name of the area')} required {...form.field('areaName')} />
      )}
      <div className="flex justify-between">
        <Button variant="ghost" loading={remove.isPending} onClick={() => remove.mutate()}>
          {t('floor.removeTable', 'Remove table')}
        </Button>
        <Button variant="primary" loading={save.isPending} onClick={() => form.check() && save.mutate()}>
          {t('save', 'Save')}
        </Button>
      </div>
    </div>
  )
}
