import { service, type Sql } from '~/backend/server/database/database'
import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { publicLinks } from '~/backend/server/storage/publicLinks'
import { type EventBoard, type EventPhoto, photosAtOnce } from '~/packages/core/events/socialEvents'

export const eventBucket = 'event-media'

/** With the moment to the last digit, so that the next ones begin exactly behind it. */
const columns = `id, kind, url, small_url, width, height, caption, author_name, to_json(created_at) #>> '{}' as created_at,
  status = 'waiting' as is_waiting`

const wall = `
  select ${columns} from social_event_photos
  where event_id = $1 and (status = 'shown' or guest_id = $2)
    and ($3::timestamptz is null or (created_at, id) < ($3, $4::uuid))
  order by social_event_photos.created_at desc, id desc limit ${photosAtOnce}`

/** Addresses in place of the names of files. They hold for a day. */
async function withLinks<Row extends { url: string; small_url: string | null }>(
  call: FunctionCall,
  rows: Row[],
): Promise<Row[]> {
  const names = rows.flatMap(({ url, small_url }) => (small_url ? [url, small_url] : [url]))
  const links = await publicLinks({ ...call, caller: service }, eventBucket, names)
  return rows.map((row) => ({
    ...row,
    url: links[row.url] ?? '',
    small_url: row.small_url && (links[row.small_url] ?? null),
  }))
}

export type Behind = { created_at: string; id: string }

/** The newest photos, or those behind another one. Whoever added one that still waits sees it, too. */
export async function readPhotos(
  call: FunctionCall,
  event: string,
  guest: string | null,
  behind?: Behind | null,
): Promise<EventPhoto[]> {
  const values = [event, guest, behind?.created_at ?? null, behind?.id ?? null]
  return withLinks(call, await call.asService((sql) => sql.query<EventPhoto>(wall, values)))
}

/** Those of the photos that everybody may see. */
export async function readShown(call: FunctionCall, event: string, ids: string[]): Promise<EventPhoto[]> {
  const shown = `select ${columns} from social_event_photos where event_id = $1 and id = any ($2::uuid[]) and status = 'shown'`
  return withLinks(call, await call.asService((sql) => sql.query<EventPhoto>(shown, [event, ids])))
}

/** Undefined once the event is deleted. */
export async function readBoard(call: FunctionCall, event: string): Promise<EventBoard | undefined> {
  const read = (sql: Sql) =>
    sql.query<{ board: EventBoard | null }>('select internal.event_board($1) as board', [event])
  const [row] = await call.asService(read)
  const board = row?.board
  if (!board?.pair) return board ?? undefined
  const photos = await withLinks(
    call,
    board.pair.photos.map((photo) => ({ ...photo, url: photo.small_url })),
  )
  return {
    ...board,
    pair: { ...board.pair, photos: photos.map(({ url, ...photo }) => ({ ...photo, small_url: url })) },
  }
}
