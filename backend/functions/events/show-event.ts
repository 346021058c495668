import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { linkFields, openLink, perMinute } from '~/backend/server/links/openLink'
import type { OpenedEvent } from '~/packages/core/events/socialEvents'
import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'
import { readBoard, readPhotos, readShown } from './guests/eventView'

/** All guests in one house have the same network address. */
const tries = perMinute(3000)
const body = v.object({
  ...linkFields,
  guest: v.pipe(v.string(), v.maxLength(100)),
  /** Shown by the link, wherever it stands. */
  photo: v.optional(v.pipe(v.string(), v.uuid())),
  /** The last photo that is there: those behind it follow. */
  behind: v.optional(v.object({ created_at: v.pipe(v.string(), v.isoTimestamp()), id: v.pipe(v.string(), v.uuid()) })),
})

const ofGuest = `
  select internal.workspace_signs(w) as workspace, (
    select coalesce(jsonb_object_agg(entry_id, choice), '{}') from social_event_entries
    where event_id = $1 and kind = 'vote' and guest_id = $2) as choices
  from social_events e join workspaces w on w.id = e.workspace_id where e.id = $1`

type OfGuest = { workspace: WorkspaceSigns & { name: string }; choices: Record<string, number> }

/** An event for whoever has its code, with the newest photos. */
export default edgeFunction(async (call): Promise<OpenedEvent | Pick<OpenedEvent, 'photos'>> => {
  const { guest, behind, photo, ...sent } = await readBody(call.request, body)
  const { id } = await openLink(call, 'event', sent, tries)
  const photos = await readPhotos(call, id, guest, behind)
  if (behind) return { photos }
  const board = await readBoard(call, id)
  const [own] = await call.asService((sql) => sql.query<OfGuest>(ofGuest, [id, guest]))
  if (!board || !own) throw new FunctionProblem(404, 'This link no longer works')
  if (!photo || photos.some((one) => one.id === photo)) return { board, photos, ...own }
  const [linked] = await readShown(call, id, [photo])
  return { board, photos, ...own, linked }
})
