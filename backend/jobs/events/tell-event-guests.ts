import * as v from 'valibot'
import { readBoard, readShown } from '~/backend/functions/events/guests/eventView'
import { callFor } from '~/backend/server/functions/callFor'
import { job } from '~/backend/server/jobs/job'
import { photosAtOnce } from '~/packages/core/events/socialEvents'

const payload = v.object({ event_id: v.string(), photo_ids: v.array(v.string()) })

/** Shows guests and the big screen what has changed: photos that were let through or removed, or all that stands beside them. */
export default job(payload, async ({ event_id, photo_ids }, given) => {
  const call = callFor(null, given)
  const tell = (event: string, news: object) =>
    given.backend.realtime.send(`presence:${event_id}`, { event, payload: news })
  if (photo_ids.length === 0) return tell('board', { board: (await readBoard(call, event_id)) ?? null })
  for (let start = 0; start < photo_ids.length; start += photosAtOnce) {
    const some = photo_ids.slice(start, start + photosAtOnce)
    // oxlint-disable-next-line no-await-in-loop -- pages draw them one after the other anyway
    const photos = await readShown(call, event_id, some)
    const shown = new Set(photos.map(({ id }) => id))
    tell('photos', { photos, gone: some.filter((id) => !shown.has(id)) })
  }
})
