import * as v from 'valibot'
import { edgeFunction, type FunctionCall, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { inTurns } from '~/backend/server/inTurns'
import { limiter } from '~/backend/server/limiter'
import { openLink, type OpenLink, perMinute } from '~/backend/server/links/openLink'
import { readBytes } from '~/backend/server/readText'
import { guestLimits } from '~/packages/core/events/socialEvents'
import { type LiveEvent, liveEvent } from './guests/openEvent'
import { guestEntry, takeEntry } from './guests/takeEntry'
import { sentFile, takeFile } from './guests/takeFile'
import { whileHeard } from './guests/whileHeard'

/** All guests in one house have the same network address. */
const tries = perMinute(3000)
const ofGuest = limiter(60, 60_000)
/** All clips of a party meet in the memory of one process: a few arrive at once, and each is taken apart alone. */
const arriving = inTurns(8)
const storing = inTurns(1)
/** The slowest lines bring something in this time. Whoever brings nothing makes room for others. */
const patience = 120_000

/**
 * Takes what a guest adds to an event while that is live: a photo or clip as a form, words and votes as JSON. The address of
 * the request names the event, so that nobody sends a film only to hear that it is over.
 */
export default edgeFunction(async (call): Promise<{ is_waiting: boolean; is_first?: boolean }> => {
  const { searchParams } = new URL(call.request.url)
  const link = await openLink(call, 'event', { link: (searchParams.get('link') ?? '').slice(0, 200) }, tries)
  const countFor = (guest: string) => {
    if (!ofGuest.take(`${link.id} ${guest}`)) throw new FunctionProblem(429, 'Too many requests. Wait a minute')
  }
  const type = call.request.headers.get('content-type') ?? ''
  if (!type.startsWith('multipart/')) {
    const entry = await readBody(call.request, guestEntry)
    countFor(entry.guest)
    return takeEntry(call, link, entry)
  }
  const event = await call.asService((sql) => liveEvent(sql, link))
  const isLarge = Number(call.request.headers.get('content-length') ?? Infinity) > guestLimits.photo + 1024 ** 2
  return isLarge ? arriving(() => take(call, link, event, countFor)) : take(call, link, event, countFor)
})

async function take(call: FunctionCall, link: OpenLink, event: LiveEvent, countFor: (guest: string) => void) {
  const { method, headers, body } = call.request
  const arrived = { method, headers, body: body && whileHeard(body, patience) }
  // What frames the file in the request, and the picture of a clip, come on top.
  const bytes = await readBytes(arrived, guestLimits.clip + 2 * 1024 ** 2)
  if (!bytes) throw new FunctionProblem(413, 'This file is too large.')
  const store = async () => {
    const type = { 'content-type': headers.get('content-type') ?? '' }
    const form = await new Response(new Uint8Array(bytes), { headers: type }).formData().catch(() => new FormData())
    const { success, output } = v.safeParse(sentFile, Object.fromEntries(form))
    if (!success) throw new FunctionProblem(400, 'No file was chosen')
    countFor(output.guest)
    return takeFile(call, link, event, output)
  }
  return bytes.length > guestLimits.photo + 1024 ** 2 ? storing(store) : store()
}
