import { currentAccessToken } from './backendClient'
import { errorMessageOf } from './backendError'
import { backendAddress, backendKey } from './backendSettings'
import { executeWorkspaceProxyRequest, type ProxyAnswer, type WorkspaceProxyRequest } from './dataProxy'
import { readTableAnswer, tableRequest } from './tableRequest'

/** Reads rows of a workspace straight from their table. Failures are in the answer, never thrown. */
export async function queryWorkspaceTable<T>(request: WorkspaceProxyRequest): Promise<ProxyAnswer<T>> {
  try {
    const asked = tableRequest(request, backendAddress, `Bearer ${(await currentAccessToken()) ?? backendKey}`)
    asked.headers.set('apikey', backendKey)
    const { data, error, count } = await readTableAnswer(await fetch(asked), request)
    return { data: data as T | null, error, ...(count === undefined ? {} : { count }) }
  } catch (error) {
    return { data: null, error: { message: errorMessageOf(error, 'Direct query failed') } }
  }
}

/** Runs any request on a table of a workspace: changes go through the data proxy, which makes each of them once. */
export function runWorkspaceProxyRequest<T>(request: WorkspaceProxyRequest): Promise<ProxyAnswer<T>> {
  return request.operation === 'select' ? queryWorkspaceTable(request) : executeWorkspaceProxyRequest(request)
}
