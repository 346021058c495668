import { refreshOmnarAccessToken } from './backendClient'
import { errorMessageOf } from './backendError'
import { functionsAddress } from './backendSettings'
import type { Json } from './database.types'
import { edgeFunctionHeaders } from './edgeFunctionHeaders'
import { applyRegionHeader } from './routingRegion'
import { getOmnarSession } from './sessionStore'

type Rows = { [column: string]: Json | undefined } | { [column: string]: Json | undefined }[]

/** One operation on a table of a workspace, as it is sent. */
export type WorkspaceProxyRequest = {
  table: string
  operation: 'select' | 'insert' | 'update' | 'upsert' | 'delete'
  workspace_id: string
  /** Of a select, or of the rows to answer after a change. */
  columns?: string
  count?: string
  data?: Rows
  on_conflict?: string
  filters?: { column: string; operator: string; value: Json }[]
  order?: { column: string; ascending: boolean; nullsFirst: boolean }[]
  limit?: number
  offset?: number
  single?: true
  maybe_single?: true
  match?: { [column: string]: Json }
}

export type ProxyAnswer<T> = {
  data: T | null
  error: { message: string; code?: string } | null
  count?: number | null
  /** The read never reached the server: what is on screen is better than this empty answer. */
  isUnreached?: true
}

const expired = 'Your session has expired — please refresh the page'

/** A read that cannot be sent answers nothing; a change that cannot be sent is an error. */
function unsent<T>(request: WorkspaceProxyRequest, message: string): ProxyAnswer<T> {
  if (request.operation !== 'select') return { data: null, error: { message } }
  const isOne = request.single || request.maybe_single
  return { data: isOne ? null : ([] as T), error: null, isUnreached: true }
}

/** Runs one request through the data proxy. Failures are in the answer, never thrown. */
export async function executeWorkspaceProxyRequest<T>(request: WorkspaceProxyRequest): Promise<ProxyAnswer<T>> {
  const session = getOmnarSession()
  const token = session?.omnar_access_token || (session?.omnar_refresh_token && (await refreshOmnarAccessToken()))
  if (!session || !token) return unsent(request, expired)
  // The same for both tries: the server then makes a change once, even where only its answer was lost.
  const requestId = crypto.randomUUID()
  const send = (bearer: string) => {
    const headers = { ...edgeFunctionHeaders(bearer), 'x-omnar-user-id': session.user_id, 'x-request-id': requestId }
    const body = JSON.stringify(request)
    return fetch(`${functionsAddress}/workspace-data-proxy-v2`, {
      method: 'POST',
      headers: applyRegionHeader(headers),
      body,
    })
  }
  let failure = 'Network error'
  try {
    let answer = await send(token)
    // A refused token is renewed below `fetch`; a gateway may call the same fault an unavailable service.
    const renewed = answer.status === 503 && (await refreshOmnarAccessToken(token))
    if (renewed) {
      failure = 'Network error on retry'
      answer = await send(renewed)
    }
    if (answer.ok) {
      const { data, count }: { data: T; count?: number } = await answer.json()
      return { data, error: null, count }
    }
    const body: { error?: string; code?: string } = await answer.json().catch(() => ({ error: 'Request failed' }))
    return { data: null, error: { message: body.error || `Proxy error (${answer.status})`, code: body.code } }
  } catch (error) {
    return unsent(request, errorMessageOf(error, failure) || failure)
  }
}
