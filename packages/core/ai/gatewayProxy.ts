import { backendClient } from '~/packages/db/backendClient'
import { AIGatewayError, mapProxyError } from './gatewayErrors'
import { gatewayIdentity } from './gatewayIdentity'

type ProxyRequest = { _action: string; [field: string]: unknown }

const actionOf = (path: string) => ['image', 'video', 'stt'].find((kind) => path.includes(`/${kind}/`)) ?? 'chat'

async function askProxy(body: ProxyRequest, verb: '' | ' GET', signal?: AbortSignal): Promise<Response | undefined> {
  try {
    const { data, error } = await backendClient.functions.invoke<unknown>('ai-proxy', {
      method: 'POST',
      body,
      headers: gatewayIdentity(),
      signal,
    })
    signal?.throwIfAborted()
    if (!error) {
      // A streamed answer comes as it is, anything else as what it says.
      return data instanceof Response ? data : Response.json(data)
    }
    await mapProxyError(error)
    console.warn(`[ai-gateway] Edge proxy${verb} failed:`, error.message)
  } catch (error) {
    if (error instanceof AIGatewayError || signal?.aborted) throw error
    console.warn(`[ai-gateway] Edge proxy${verb} error:`, error)
  }
  return undefined
}

/** Sends what would have gone to the gateway through the backend. Without an answer from there it gives nothing. */
export function proxyGatewayRequest(path: string, body: object, signal?: AbortSignal): Promise<Response | undefined> {
  return askProxy({ ...body, _action: actionOf(path) }, '', signal)
}

/** Asks the backend how a job is, by the address of the job. */
export async function proxyGatewayPoll(jobAddress: string): Promise<Response | undefined> {
  const jobId = /\/jobs\/([^?]+)/.exec(jobAddress)?.[1]
  return jobId ? askProxy({ _action: 'poll', _jobId: decodeURIComponent(jobId) }, ' GET') : undefined
}
