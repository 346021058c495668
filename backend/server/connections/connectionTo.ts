import type { Backend } from '~/backend/server/backend'
import { service as everything } from '~/backend/server/database/database'
import { ConnectionProblem } from './ConnectionProblem'
import type { OutsideService } from './outsideService'
import { unseal } from './seal'
import { longestRequest, readFields, sendOutside } from './sendOutside'
import { serviceNamed } from './serviceNamed'
import { goodToken } from './tokens'

/** What a module sends: a body that can be sent twice. */
type Sent = Omit<RequestInit, 'body' | 'signal' | 'redirect' | 'headers'> & {
  body?: string | Uint8Array<ArrayBuffer>
  headers?: Record<string, string>
}

export type Connection = {
  id: string
  accountName: string | null
  accountEmail: string | null
  /** Where the customer's own part of the service is, if each has one. */
  site?: string
  /** Sends a request with the token or key of the connection, to the hosts of its service only; from "/" on to that site. */
  fetch: (url: string, request?: Sent) => Promise<Response>
}

type Place = {
  workspaceId: string
  /** The connection of this person; without it that of the workspace. */
  userId?: string
  /** Which one, where a service is connected with several accounts; null for one that is gone. */
  id?: string | null
}

type Found = {
  id: string
  account_name: string | null
  account_email: string | null
  is_over: boolean
  sealed?: string
}

/** The newest of both kinds. A person who has left the workspace takes their connections along. */
const find = `
  select c.id, account_name, account_email, coalesce(token_expires_at <= now(), false) as is_over, null as sealed
  from oauth_connections c
  where workspace_id = $1 and provider = $2 and (not $4::boolean or c.id = $5::uuid) and user_id is not distinct from $3 and (user_id is null or exists (
    select from memberships m where m.workspace_id = c.workspace_id and m.user_id = c.user_id and is_live(m)))
  union all
  select i.id, account_name, null, not is_active, sealed
  from workspace_integrations i join workspace_integration_keys k on k.integration_id = i.id
  where i.workspace_id = $1 and integration_type = $2 and $3::uuid is null and not $4::boolean`

/**
 * The connection to a service of `backend/connections/`. Check first that whoever asks may use it. Without one, or with one
 * that is over, this throws a `ConnectionProblem` that says so.
 */
export async function connectionTo(
  backend: Backend,
  name: string,
  { workspaceId, userId, id: wanted }: Place,
): Promise<Connection> {
  const [provider, service] = serviceNamed(backend, name)
  const rows = await backend.database.transaction(everything, (sql) =>
    sql.query<Found>(find, [workspaceId, provider, userId ?? null, wanted !== undefined, wanted ?? null]),
  )
  const found = rows.find((row) => !row.is_over) ?? rows[0]
  const asked = { service: provider, owner: userId ? ('person' as const) : ('workspace' as const) }
  if (!found) throw new ConnectionProblem('missing', service.title, asked)
  if (found.is_over) throw new ConnectionProblem('expired', service.title, asked)
  const { id, account_name, account_email, sealed } = found
  const fields = sealed ? unseal<Record<string, string>>(backend.secrets, id, sealed) : undefined
  const send = fields ? sendWithKey(service, fields) : sendWithToken(backend, id, provider, service)
  const site = fields && service.key?.site?.(fields)
  return {
    id,
    accountName: account_name,
    accountEmail: account_email,
    site,
    async fetch(address, request = {}) {
      const url = new URL(address, site && `https://${site}`)
      const isOwn = service.hosts.includes(url.host) || url.host === site
      if (url.protocol !== 'https:' || !isOwn) throw new Error(`${url.host} is no host of ${service.title}`)
      return send({ ...request, url: url.href }).catch((error: unknown) => {
        throw error instanceof ConnectionProblem ? new ConnectionProblem(error.trouble, service.title, asked) : error
      })
    },
  }
}

const headersWith = ({ headers }: OutsideService, token: string) =>
  headers?.(token) ?? { authorization: `Bearer ${token}` }

type Send = (request: Sent & { url: string }) => Promise<Response>

const sendWithKey =
  (service: OutsideService, fields: Record<string, string>): Send =>
  (request) =>
    sendOutside(service, { ...request, headers: { ...request.headers, ...service.key?.headers(fields) } })

async function isRefused({ isRefusal }: OutsideService, answer: Response): Promise<boolean> {
  if (answer.status === 401) return true
  const isReadable = isRefusal && answer.headers.get('content-type')?.includes('json')
  return isReadable ? isRefusal(await readFields(answer.clone())) : false
}

function sendWithToken(backend: Backend, id: string, provider: string, service: OutsideService): Send {
  const { consent } = service
  if (!consent) throw new ConnectionProblem('missing', service.title)
  const connected = { id, provider, service, consent }
  return async (request) => {
    const ends = Date.now() + longestRequest
    const sendWith = (token: string) =>
      sendOutside(service, { ...request, headers: { ...request.headers, ...headersWith(service, token) } }, ends)
    const token = await goodToken(backend, connected)
    const answer = await sendWith(token)
    if (!(await isRefused(service, answer))) return answer
    await answer.body?.cancel()
    // Somebody may have ended the token at the service: a new one tells whether the access itself is over.
    return sendWith(await goodToken(backend, connected, token))
  }
}
