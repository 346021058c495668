import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'

export type TableBooking = {
  id: string
  venueId: string
  /** Without one the smallest that is free. */
  tableId?: string | null
  date: string
  time: string
  party: number
  name: string
  phone: string | null
  notes?: string | null
  source: 'agent' | 'web'
}

/** Books a table, once for each id. False where none is free any more. */
export async function bookTable(sql: Sql, booking: TableBooking): Promise<boolean> {
  const { id, venueId, tableId, date, time, party, name, phone, notes, source } = booking
  // Whoever books in this venue stands in line here, so that the table that was found free still is.
  await sql.query('select pg_advisory_xact_lock(hashtextextended($1, 0))', [`tables ${venueId}`])
  const [known] = await sql.query<{ venue_id: string }>('select venue_id from epos_reservations where id = $1', [id])
  if (known && known.venue_id !== venueId) throw new FunctionProblem(409, 'This booking belongs to another venue')
  if (known) return true
  const free = await sql.query<{ id: string }>('select id from internal.free_tables($1, $2::date, $3::time, $4)', [
    venueId,
    date,
    time,
    party,
  ])
  const table = tableId ? free.find((one) => one.id === tableId) : free[0]
  if (!table) return false
  await sql.query(
    `insert into epos_reservations (id, workspace_id, venue_id, table_id, guest_name, phone, notes, reservation_date, reservation_time, party_size, source)
     select $1, workspace_id, id, $3, $4, $5, $6, $7, $8, $9, $10 from epos_venues where id = $2`,
    [id, venueId, table.id, name, phone, notes ?? null, date, time, party, source],
  )
  return true
}
