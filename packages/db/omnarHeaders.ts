import { edgeFunctionHeaders } from './edgeFunctionHeaders'
import type { OmnarSession } from './omnarSession'
import { applyRegionHeader } from './routingRegion'

type Caller = {
  userId?: string
  /** The workspace to act in, else the one worked in. */
  tenantId?: string
  region?: string
  /** Of this function's own protocol. */
  headers?: Record<string, string>
}

/** Who calls an edge function, and for which workspace. */
export function omnarHeaders(session: OmnarSession | null, token: string | undefined, caller: Caller = {}) {
  const tenantId = caller.tenantId || session?.tenant_id
  const userId = caller.userId || session?.user_id || ''
  const headers = { ...caller.headers, ...edgeFunctionHeaders(token), 'x-omnar-user-id': userId }
  return applyRegionHeader(tenantId ? { ...headers, 'x-omnar-tenant-id': tenantId } : headers, caller.region)
}
