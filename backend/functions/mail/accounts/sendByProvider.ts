import type { Backend } from '~/backend/server/backend'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { connectionTo } from '~/backend/server/connections/connectionTo'

type Owner = { workspaceId: string; userId: string }

const ways = {
  microsoft: {
    service: 'microsoft-mail',
    title: 'Microsoft Mail',
    url: 'https://graph.microsoft.com/v1.0/me/sendMail',
    request: (raw: Buffer) => ({ headers: { 'content-type': 'text/plain' }, body: raw.toString('base64') }),
  },
  gmail: {
    service: 'google-mail',
    title: 'Gmail',
    url: 'https://gmail.googleapis.com/gmail/v1/users/me/messages/send',
    request: (raw: Buffer) => ({
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify({ raw: raw.toString('base64url') }),
    }),
  },
}

/** Hands a whole mail to the provider of an account. Answers why it was refused for good; what may pass is thrown. */
export async function sendByProvider(
  backend: Backend,
  provider: keyof typeof ways,
  owner: Owner,
  raw: Buffer,
): Promise<string | undefined> {
  const { service, title, url, request } = ways[provider]
  const connection = await connectionTo(backend, service, owner)
  const answer = await connection.fetch(url, { method: 'POST', ...request(raw) })
  if (answer.ok) {
    await answer.body?.cancel()
    return undefined
  }
  if (answer.status >= 500) throw new ConnectionProblem('unreachable', title)
  const said: unknown = await answer.json().catch(() => undefined)
  const reason = /"message"\s*:\s*"([^"]{1,300})"/.exec(JSON.stringify(said) ?? '')?.[1]
  return answer.status === 413 ? `The email is too large for ${title}` : `${title}: ${reason ?? answer.status}`
}
