import * as v from 'valibot'
import { service, type Sql } from '~/backend/server/database/database'
import { type FunctionCall, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import type { OpenLink } from '~/backend/server/links/openLink'
import { type MadePicture, pictureAside, pictureFormatOf } from '~/backend/server/pictures/pictureAside'
import { withoutPlace } from '~/backend/server/pictures/withoutPlace'
import { storeContents } from '~/backend/server/storage/storeContents'
import { guestLimits, hasGoal } from '~/packages/core/events/socialEvents'
import { eventBucket, readShown } from './eventView'
import { isHeldBack, type LiveEvent, liveEvent } from './openEvent'
import { guestName } from './takeEntry'

/** A photo or clip as the form of a guest brings it, with the `id` that its row will have. */
export const sentFile = v.object({
  id: v.pipe(v.string(), v.uuid()),
  guest: v.pipe(v.string(), v.minLength(8), v.maxLength(100)),
  name: guestName,
  caption: v.optional(v.pipe(v.string(), v.trim(), v.maxLength(300)), ''),
  file: v.instance(File),
  /** What stands for a clip on the wall. */
  poster: v.optional(v.instance(File)),
  /** The guest allows that it is shown as what they say about the host. */
  may_show: v.optional(v.literal('yes')),
})

/** Walls are made of these. */
const smallSide = 720
const largestSide = 2048

/** So many of each are kept, whoever sends them. */
const mostOfEvent = { photo: 10_000, clip: 500 }

type Ready = { type: string; ending: string; bytes: Uint8Array }

function needed(made: MadePicture) {
  if ('problem' in made) throw new FunctionProblem(415, 'This photo can’t be read. Try another one')
  return { ...made, bytes: withoutPlace(made.bytes) }
}

const read = async (file: File) => new Uint8Array(await file.arrayBuffer())

async function smallOf(picture: Uint8Array<ArrayBuffer>) {
  const format = pictureFormatOf(picture)
  if (!format) throw new FunctionProblem(415, 'Choose a photo or a short clip')
  return needed(await pictureAside({ file: picture, format, isPhoto: true, longestSide: smallSide }))
}

const endings = { Jpeg: 'jpg', Png: 'png', WebP: 'webp' } as const

/** The photo for large screens. What browsers can't show becomes a JPEG, all else stays as it was sent. */
async function largeOf(picture: Uint8Array<ArrayBuffer>): Promise<Ready> {
  const format = pictureFormatOf(picture)
  if (format && format !== 'Heic' && format !== 'Tiff') {
    return { type: `image/${format.toLowerCase()}`, ending: endings[format], bytes: withoutPlace(picture) }
  }
  const made = needed(await pictureAside({ file: picture, format: format!, isPhoto: true, longestSide: largestSide }))
  return { type: 'image/jpeg', ending: 'jpg', bytes: made.bytes }
}

/** What a clip is by how it begins, whatever its name says. */
function clipOf(bytes: Uint8Array): Ready | undefined {
  const start = Buffer.from(bytes.subarray(0, 12))
  if (start.toString('hex', 0, 4) === '1a45dfa3') return { type: 'video/webm', ending: 'webm', bytes }
  return start.toString('latin1', 4, 8) === 'ftyp' && !pictureFormatOf(bytes)
    ? { type: 'video/mp4', ending: 'mp4', bytes }
    : undefined
}

const insertion = `
  insert into social_event_photos (id, event_id, kind, url, small_url, width, height, caption, author_name, guest_id, status, is_testimonial)
  values ($1, $2, $3, $4, $5, $6, $7, $8, $9, $10, $11, $12)`

/** Whether the host looks at it before others see it, and whether it is the first of this guest. */
type Taken = { is_waiting: boolean; is_first: boolean }

const counted = 'select count(*)::int as count from social_event_photos where event_id = $1 and kind = $2'

const others = 'select from social_event_photos where event_id = $1 and guest_id = $2 and id <> $3 limit 1'

/** Stores what a guest adds, and shows it on every open page unless the host looks at it first. */
export async function takeFile(
  call: FunctionCall,
  link: OpenLink,
  event: LiveEvent,
  sent: v.InferOutput<typeof sentFile>,
): Promise<Taken> {
  const { id, guest, file, poster } = sent
  const status = isHeldBack(event) ? 'waiting' : 'shown'
  const findKnown = async (): Promise<Taken | undefined> => {
    const before = 'select status from social_event_photos where id = $1 and event_id = $2 and guest_id = $3'
    const [known] = await call.asService((sql) => sql.query<{ status: string }>(before, [id, link.id, guest]))
    return known && { is_waiting: known.status === 'waiting', is_first: false }
  }
  // The answer to an earlier try was lost.
  const known = await findKnown()
  if (known) return known

  const bytes = await read(file)
  const clip = clipOf(bytes)
  const { guest_upload = 'photos_and_clips' } = event.settings
  if (guest_upload === 'none') throw new FunctionProblem(409, 'Only the host can add photos to this event')
  if (clip && guest_upload === 'photos') throw new FunctionProblem(409, 'This event takes photos only')
  if (bytes.length > guestLimits[clip ? 'clip' : 'photo']) throw new FunctionProblem(413, 'This file is too large.')
  const seen = clip ? poster && (await read(poster)) : bytes
  const small = seen && (await smallOf(seen))
  const large = clip ?? (await largeOf(bytes))

  const folder = `${link.workspace_id}/social_events/${link.id}/`
  const [url, small_url] = [`${folder}${id}.${large.ending}`, small ? `${folder}${id}-small.jpg` : null]
  const contents = [
    { place: { bucket: eventBucket, name: url }, type: large.type, content: clip ? file : blobOf(large.bytes) },
  ]
  if (small && small_url) {
    const place = { bucket: eventBucket, name: small_url }
    contents.push({ place, type: 'image/jpeg', content: blobOf(small.bytes) })
  }
  const isTestimonial = sent.may_show === 'yes' && hasGoal(event.settings, 'testimonials')
  const values = [id, link.id, clip ? 'clip' : 'photo', url, small_url, small?.width ?? null, small?.height ?? null]
  values.push(sent.caption || null, sent.name || null, guest, status)
  const store = async (sql: Sql) => {
    // It may have ended while the file was on its way.
    await liveEvent(sql, link)
    const [stored] = await sql.query<{ count: number }>(counted, [link.id, clip ? 'clip' : 'photo'])
    if ((stored?.count ?? 0) >= mostOfEvent[clip ? 'clip' : 'photo'])
      throw new FunctionProblem(409, 'This event is full. Ask the host to make room')
    await sql.query(insertion, [...values, isTestimonial])
  }
  try {
    await storeContents(contents, service, call.backend, store)
  } catch (error) {
    // An earlier try was still at work, and has stored it by now.
    const stored = await findKnown()
    if (stored) return stored
    throw error
  }
  const is_first = (await call.asService((sql) => sql.query(others, [link.id, guest, id]))).length === 0
  if (status === 'shown') {
    const photos = await readShown(call, link.id, [id])
    call.backend.realtime.send(`presence:${link.id}`, { event: 'photos', payload: { photos, gone: [], is_first } })
  }
  return { is_waiting: status === 'waiting', is_first }
}

const blobOf = (bytes: Uint8Array) => new Blob([new Uint8Array(bytes)])
