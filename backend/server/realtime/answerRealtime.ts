import { isVisitor } from '~/backend/server/account'
import { callerOf, sessionEnded } from '~/backend/server/auth/tokens'
import type { Backend, Visit } from '~/backend/server/backend'
import { keepShort, readBytes, readJson } from '~/backend/server/readText'
import { limits } from '~/backend/server/limits'
import { onlyLooking } from '~/backend/server/rest/problem'
import { maySend, ruledBy, speaksForItself } from './channelRights'
import { fieldsOf, type Message } from './frames'
import { mayPassOn, tooOften } from './mayPassOn'

const refuse = (status: number, message: string) => Response.json({ message }, { status })

type Sending = { channel: string; message: Message }

/** Sends to a channel without a socket: one message by its address, or several in the body. */
export async function answerRealtime({ request, url, from }: Visit, backend: Backend): Promise<Response> {
  const caller = callerOf(request, backend.secrets.signingKey, from)
  if (!caller) return refuse(401, sessionEnded)
  if (caller.claims.support_view) return refuse(403, onlyLooking)
  if (isVisitor(caller)) keepShort(request)
  const [, room] = /^\/realtime\/v1\/api\/present\/([^/]+)$/.exec(url.pathname) ?? []
  // Workers ask that, who have no pages of their own.
  if (room && caller.role === 'service_role')
    return Response.json(await backend.realtime.present(decodeURIComponent(room)))
  const [, channel, event] = /^\/realtime\/v1\/api\/broadcast(?:\/([^/]+)\/events\/([^/]+))?$/.exec(url.pathname) ?? []
  if (request.method !== 'POST' || !url.pathname.startsWith('/realtime/v1/api/broadcast'))
    return refuse(404, 'Unknown path')
  const sendings =
    channel && event
      ? await readOne(request, decodeURIComponent(channel), decodeURIComponent(event))
      : await readMany(request)
  if (!sendings) return refuse(400, 'The message cannot be read')
  const names = new Set(sendings.map(({ channel, message }) => ruledBy(channel, message.event)))
  if (names.size > limits.channelsAtOnce.everybody) return refuse(413, 'Send to fewer channels at once')
  if (!sendings.every(({ message }) => speaksForItself(caller, message.payload, message.event)))
    return refuse(403, 'You can only speak for yourself here')
  for (const name of names) {
    if (!(await maySend(backend.database, caller, name)))
      return refuse(403, `You have no right to send in the channel "${name}"`)
  }
  const size = Number(request.headers.get('content-length')) / sendings.length
  for (const { channel, message } of sendings) {
    if (!mayPassOn(caller, size, backend.realtime.countHearers(channel))) return refuse(429, tooOften)
    backend.realtime.send(channel, message)
  }
  return new Response(null, { status: 202 })
}

async function readOne(request: Request, channel: string, event: string): Promise<Sending[] | undefined> {
  const isBytes = request.headers.get('content-type') === 'application/octet-stream'
  const payload = isBytes
    ? await readBytes(request, limits.sentAtOnce.person)
    : await readJson(request, limits.sentAtOnce.person)
  return payload === undefined ? undefined : [{ channel, message: { event, payload } }]
}

async function readMany(request: Request): Promise<Sending[] | undefined> {
  const { messages } = fieldsOf(await readJson(request, limits.sentAtOnce.person))
  if (!Array.isArray(messages)) return undefined
  return messages.map((message) => {
    const { topic, event, payload } = fieldsOf(message)
    return { channel: String(topic), message: { event: String(event), payload } }
  })
}
