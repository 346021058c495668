import { type ClientHttp2Session, connect } from 'node:http2'
import type { PushMessage } from './sendPush'
import { signToken } from './signToken'

const [day, halfHour] = [86_400, 1800]
const [longestWait, restAfter] = [30_000, 60_000]
const longestTag = 64

let session: ClientHttp2Session | undefined

/** The service wants one connection for many messages. */
function openSession(): ClientHttp2Session {
  if (session && !session.closed && !session.destroyed) return session
  const opened = connect(process.env.APPLE_PUSH_ADDRESS || 'https://api.push.apple.com')
  // Each request tells of it, too.
  opened.on('error', () => opened.destroy())
  opened.setTimeout(restAfter, () => opened.close())
  opened.unref()
  session = opened
  return opened
}

function ask(headers: Record<string, string>, body: string): Promise<{ status: number; said: string }> {
  return new Promise((resolve, reject) => {
    const request = openSession().request(headers)
    let status = 0
    let said = ''
    request.setEncoding('utf8')
    request.setTimeout(longestWait, () => request.destroy(new Error('The push service of Apple is silent')))
    request.on('response', (answer) => (status = Number(answer[':status'])))
    request.on('data', (text: string) => (said += text))
    request.on('end', () => resolve({ status, said }))
    request.on('error', reject)
    request.end(body)
  })
}

/** The same for half an hour, in all processes: the service refuses who changes it more often. */
function authorization(): string {
  const { APPLE_PUSH_KEY = '', APPLE_PUSH_KEY_ID: kid, APPLE_PUSH_TEAM: iss } = process.env
  const iat = Math.floor(Date.now() / 1000 / halfHour) * halfHour
  return `bearer ${signToken('ES256', { kid }, { iss, iat }, APPLE_PUSH_KEY)}`
}

/** Hands a message to the phone with this token. Answers false when the service knows it no longer. */
export async function sendToIphone(token: string, { title, body, tag, url }: PushMessage): Promise<boolean> {
  const headers = {
    ':method': 'POST',
    ':path': `/3/device/${encodeURIComponent(token)}`,
    authorization: authorization(),
    'apns-topic': process.env.APPLE_PUSH_APP ?? '',
    'apns-push-type': 'alert',
    'apns-priority': '10',
    'apns-expiration': String(Math.floor(Date.now() / 1000) + day),
    // A later message with the same one takes the place of the one before. The id stands at its end.
    'apns-collapse-id': tag.slice(-longestTag),
  }
  const { status, said } = await ask(
    headers,
    JSON.stringify({ aps: { alert: { title, body }, sound: 'default' }, url }),
  )
  if (status === 200) return true
  if (status === 410 || said.includes('BadDeviceToken')) return false
  throw new Error(`The push service of Apple answered ${status} ${said.slice(0, 200)}`)
}
