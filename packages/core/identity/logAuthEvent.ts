import { functionsAddress } from '~/packages/db/backendSettings'
import type { JsonObject } from '~/packages/db/jsonObject'
import { getRoutingRegion, regionHeader } from '~/packages/db/routingRegion'
import { getOmnarSession } from '~/packages/db/sessionStore'

type Options = { eventType?: string; intentional?: boolean; metadata?: JsonObject }

/** Reports why a sign-in ended. The page may be on its way out, so nobody waits for an answer. */
export function logAuthEvent(reason: string, { eventType, intentional, metadata }: Options = {}): void {
  try {
    const session = getOmnarSession()
    const age = Date.now() - Date.parse(session?.authenticated_at ?? '')
    const body = JSON.stringify({
      event_type: eventType ?? (intentional ? 'intentional_logout' : 'involuntary_logout'),
      reason,
      user_id: session?.user_id,
      email: session?.email,
      workspace_id: session?.tenant_id || undefined,
      session_age_ms: Number.isFinite(age) ? age : undefined,
      origin: location.origin,
      path: location.pathname,
      metadata,
    })
    send(body, getRoutingRegion())
  } catch {
    // A report is never worth a failed sign-out.
  }
}

function send(body: string, region: string): void {
  const address = `${functionsAddress}/log-auth-event`
  const query = region ? `?region=${encodeURIComponent(region)}` : ''
  const type = 'application/json'
  if (navigator.sendBeacon?.(address + query, new Blob([body], { type }))) return
  const headers = { 'Content-Type': type, ...(region && { [regionHeader]: region }) }
  void fetch(address, { method: 'POST', headers, body, keepalive: true }).catch(() => undefined)
}
