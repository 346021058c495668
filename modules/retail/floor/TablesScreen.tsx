/*
 * Draws the floor of a venue and keeps it in step with tables, open orders, alerts and today's
 * reservations. The screen holds the edit mode, and the part below it loads the data and remembers
 * the id of the chosen table. That id is looked up in the loaded tables, and beside the plan opens
 * either the form, while editing, or the panel with the table's orders. Adding, seeding and moving
 * write to the backend and then refresh the tables, so the cached query stays the one source for
 * what is drawn.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Armchair, Pencil, Plus, X } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { openOrdersQuery } from '~/modules/retail/services/ordersData'
import { exampleWords } from '~/modules/retail/services/exampleWords'
import { nextReservation, reservationsQuery } from '~/modules/retail/services/reservationsData'
import { tablesQuery, type VenueTable } from '~/modules/retail/services/tablesData'
import { useKitchenMoves } from '~/modules/retail/services/useKitchenMoves'
import { VenuePage } from '~/modules/retail/services/VenuePage'
import type { Venue } from '~/modules/retail/services/venue'
import { useVenueToday } from '~/modules/retail/services/venueDay'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { changeRow } from '~/shared/records/changeRow'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { Sheet } from '~/shared/ui/Sheet'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { useNow } from '~/shared/ui/useNow'
import { FloorAlerts } from './FloorAlerts'
import { floorAlertsQuery } from './floorData'
import { FloorPlan } from './FloorPlan'
import { freePlace } from './floorPlan'
import { TableForm } from './TableForm'
import { TablePanel } from './TablePanel'
import '~/modules/retail/services/touch.css'

/** The room as it is, with what each table needs. */
export function TablesScreen() {
  const { t } = useTranslation('retail')
  const { canAccess } = useModuleAccess()
  // Kept above Floor because the button in the page's head and the floor both need it. Floor is
  // keyed by venue, so changing the venue drops the chosen table there while the edit mode stays
  // as it is.
  const [isEditing, setEditing] = useState(false)
  return (
    <VenuePage
      title={t('floor.title', 'Tables')}
      scrolls={false}
      actions={() =>
        canAccess('retail', 'contribute') &&
        (isEditing ? (
          <Button variant="primary" onClick={() => setEditing(false)}>
            {t('done', 'Done')}
          </Button>
        ) : (
          <Button icon={Pencil} onClick={() => setEditing(true)}>
            {t('edit', 'Edit')}
          </Button>
        ))
      }
    >
      {(venue) => <Floor key={venue.id} venue={venue} isEditing={isEditing} onEdit={() => setEditing(true)} />}
    </VenuePage>
  )
}

/**
 * onEdit is for the empty state, which has to switch the edit mode on from inside; elsewhere
 * isEditing is just read.
 */
function Floor({ venue, isEditing, onEdit }: { venue: Venue; isEditing: boolean; onEdit: () => void }) {
  const { t } = useTranslation('retail')
  const queryClient = useQueryClient()
  const refresh = useTableRefresh()
  const query = useQuery(tablesQuery(venue.workspace_id, venue.id))
  // Orders, alerts and reservations fall back to empty lists, so the plan can be drawn as soon as
  // the tables are there. Only the tables query goes to QueryView, which means that a failure of
  // the others does not replace the plan with the error title.
  const { data: orders = [] } = useQuery(openOrdersQuery(venue.workspace_id, venue.id))
  const { data: alerts = [] } = useQuery(floorAlertsQuery(venue.workspace_id, venue.id))
  const { data: reservations = [] } = useQuery(reservationsQuery(venue, useVenueToday(venue)))
  const now = useNow()
  const moveOrder = useKitchenMoves(venue)
  const [chosen, setChosen] = useState<string>()
  // Looked up on each render instead of stored, so the panel shows the refreshed row after a
  // change. When the id is no longer in the list, for instance after the table was removed, table
  // is undefined and the panel goes away without a call to close.
  const table = query.data?.find(({ id }) => id === chosen)
  const close = () => setChosen(undefined)

  // The caller draws the id, so the new row can be chosen by it after the insert without reading
  // it back.
  const add = useMutation({
    mutationFn: async (id: string) => {
      const tables = query.data ?? []
      // One more than the highest number. Numbers that are not numeric count as 0: "3", "7" and
      // "Bar" give "8", and an empty floor gives "1".
      const number = String(Math.max(0, ...tables.map(({ table_number }) => Number(table_number) || 0)) + 1)
      // The new table joins the area of the last table in the list, or none if there are no
      // tables. Its place is then worked out from the tables of that area alone, since positions
      // are counted within an area.
      const area_id = tables.at(-1)?.area_id ?? null
      const row = { id, venue_id: venue.id, workspace_id: venue.workspace_id, area_id, table_number: number }
      const name = t('tableNumber', 'Table {{number}}', { number })
      const place = freePlace(tables.filter((other) => other.area_id === area_id))
      await backendClient
        .from('epos_tables')
        .insert({ ...row, ...place, name })
        .throwOnError()
      // The refresh comes before the choice, because chosen only leads to a panel once the list
      // contains the id.
      await refresh('epos_tables')
      setChosen(id)
    },
  })
  // The database function makes the example tables for this venue; the words for them are passed
  // in, built with the current translation.
  const seed = useMutation({
    mutationFn: async () => {
      await backendClient.rpc('seed_tables', { p_venue_id: venue.id, p_words: exampleWords(t) }).throwOnError()
      await refresh('epos_tables')
    },
  })
  // The new place goes into the cache before the backend has answered, so a dropped table stays
  // where it was dropped instead of jumping back during the request. The cache key has to be that
  // of tablesQuery, and the list is copied, not changed in place, so that React Query sees new
  // data. onSettled refreshes after success and failure alike, which puts the stored place in
  // charge again.
  const move = useMutation({
    mutationFn: ({ id, ...place }: { id: string; position_x: number; position_y: number }) =>
      changeRow('epos_tables', id, place),
    onMutate: ({ id, ...place }) =>
      queryClient.setQueryData<VenueTable[]>(tablesQuery(venue.workspace_id, venue.id).queryKey, (tables) =>
        tables?.map((one) => (one.id === id ? { ...one, ...place } : one)),
      ),
    onSettled: () => refresh('epos_tables'),
  })

  return (
    <QueryView
      query={query}
      errorTitle={t('floor.failed', 'The tables could not be loaded')}
      empty={
        <EmptyState
          icon={Armchair}
          title={t('floor.empty', 'No tables yet')}
          text={t('floor.emptyText', 'Draw your room, and see which table needs somebody')}
          actions={
            <>
              <Button loading={seed.isPending} onClick={() => seed.mutate()}>
                {t('floor.example', 'Add example tables')}
              </Button>
              <Button
                variant="primary"
                loading={add.isPending}
                onClick={() => {
                  // With the edit mode on, the new table opens in its form once it is chosen;
                  // without it the order panel would open.
                  onEdit()
                  add.mutate(crypto.randomUUID())
                }}
              >
                {t('floor.add', 'Add table')}
              </Button>
            </>
          }
        />
      }
    >
      {(tables) => (
        <div className="flex min-h-0 flex-1">
          <div className="flex min-w-0 flex-1 flex-col">
            {isEditing ? (
              <div className="px-4 pb-3 md:px-6">
                <Button icon={Plus} loading={add.isPending} onClick={() => add.mutate(crypto.randomUUID())}>
                  {t('floor.add', 'Add table')}
                </Button>
              </div>
            ) : (
              <FloorAlerts alerts={alerts} onTable={setChosen} />
            )}
            <FloorPlan
              tables={tables}
              orders={orders}
              alerts={alerts}
              bookingOf={({ id }) => nextReservation(reservations, id, venue, now)}
              chosen={chosen}
              isEditing={isEditing}
              onChoose={setChosen}
              onMove={({ id }, position_x, position_y) => move.mutate({ id, position_x, position_y })}
            />
          </div>
          {table && (
            <Beside title={table.name} onClose={close}>
              {isEditing ? (
                <TableForm key={table.id} venue={venue} table={table} onClose={close} />
              ) : (
                <TablePanel
                  venue={venue}
                  table={table}
                  orders={orders.filter(({ table_id }) => table_id === table.id)}
                  guests={reservations.find((one) => one.table_id === table.id && one.status === 'seated')}
                  onMove={moveOrder}
                />
              )}
            </Beside>
          )}
        </div>
      )}
    </QueryView>
  )
}

/** Beside the plan where there is room, else a sheet over it. */
function Beside({ title, onClose, children }: { title: string; onClose: () => void; children: ReactNode }) {
  const { t } = useTranslation('common')
  const isWide = useMatchMedia('(min-width: 80rem)')
  // A sheet brings its own title and close handling, while the wide layout has to draw both
  // itself. The width asked for is 1280 pixels at the usual 16 pixels per rem.
  if (!isWide) {
    return (
      <Sheet title={title} onClose={onClose}>
        {children}
      </Sheet>
    )
  }
  return (
    <aside aria-label={title} className="flex w-panel shrink-0 flex-col border-s bg-background">
      <header className="flex h-14 shrink-0 items-center px-4">
        <h2 className="heading flex-1 truncate text-xl">{title}</h2>
        <IconButton icon={X} label={t('close', 'Close')} onClick={onClose} />
      </header>
      <div className="min-h-0 flex-1 overflow-y-auto">{children}</div>
    </aside>
  )
}
