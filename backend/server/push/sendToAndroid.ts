import * as v from 'valibot'
import { readFields, sendOutside } from '~/backend/server/connections/sendOutside'
import type { PushMessage } from './sendPush'
import { signToken } from './signToken'

const service = { title: 'Firebase Cloud Messaging' }

/** The file with the key of a service account, as its service hands it out. */
const account = v.object({
  project_id: v.string(),
  client_email: v.string(),
  private_key: v.string(),
  token_uri: v.optional(v.string(), 'https://oauth2.googleapis.com/token'),
})

let access: { token: string; ends: number } | undefined

async function accessToken({ client_email, private_key, token_uri }: v.InferOutput<typeof account>): Promise<string> {
  if (access && access.ends > Date.now()) return access.token
  const now = Math.floor(Date.now() / 1000)
  const scope = 'https://www.googleapis.com/auth/firebase.messaging'
  const claims = { iss: client_email, scope, aud: token_uri, iat: now, exp: now + 3600 }
  const assertion = signToken('RS256', {}, claims, private_key)
  const body = new URLSearchParams({ grant_type: 'urn:ietf:params:oauth:grant-type:jwt-bearer', assertion })
  const answer = await sendOutside(service, { url: token_uri, method: 'POST', body })
  const { access_token, expires_in } = await readFields(answer)
  if (!answer.ok || typeof access_token !== 'string') {
    throw new Error(`The push service of Android refuses its account: ${answer.status}`)
  }
  // A minute is left for the way.
  access = { token: access_token, ends: Date.now() + (Number(expires_in ?? 3600) - 60) * 1000 }
  return access.token
}

/** Hands a message to the phone with this token. Answers false when the service knows it no longer. */
export async function sendToAndroid(token: string, { title, body, tag, url }: PushMessage): Promise<boolean> {
  const own = v.parse(v.pipe(v.string(), v.parseJson(), account), process.env.ANDROID_PUSH_ACCOUNT)
  const message = {
    token,
    notification: { title, body },
    data: { url },
    // A later message with the same tag takes the place of the one before.
    android: { priority: 'high', ttl: '86400s', notification: { tag } },
  }
  const answer = await sendOutside(service, {
    url: `https://fcm.googleapis.com/v1/projects/${encodeURIComponent(own.project_id)}/messages:send`,
    method: 'POST',
    headers: { authorization: `Bearer ${await accessToken(own)}`, 'content-type': 'application/json' },
    body: JSON.stringify({ message }),
  })
  if (answer.ok) {
    await answer.body?.cancel()
    return true
  }
  const said = JSON.stringify(await readFields(answer))
  // A project that is not found is no dead phone.
  if (answer.status === 404 && said.includes('UNREGISTERED')) return false
  if (answer.status === 401) access = undefined
  throw new Error(`The push service of Android answered ${answer.status}`)
}
