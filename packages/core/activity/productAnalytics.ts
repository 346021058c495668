import { buildSettings } from '~/packages/core/buildSettings'
import { addressWithoutSecrets } from '~/packages/core/errors/addressWithoutSecrets'
import type { JsonObject } from '~/packages/db/jsonObject'

export type AnalyticsUser = {
  id: string
  email?: string
  name?: string
  workspaceId?: string
  workspaceName?: string
}

let user: string | null = null

/** Leaves with the page, if it must. Without a configured service nothing is counted, and nobody hears of a failure. */
function send(type: string, details: JsonObject): void {
  const { analyticsAddress } = buildSettings
  if (!analyticsAddress) return
  const body = JSON.stringify({ type, user_id: user, timestamp: new Date().toISOString(), ...details })
  fetch(analyticsAddress, { method: 'POST', body, keepalive: true }).catch(() => undefined)
}

const analytics = {
  track: (event: string, properties: JsonObject = {}) => send('track', { event, properties }),
  identify({ id, email = '', name = '', workspaceId = '', workspaceName = '' }: AnalyticsUser) {
    user = id
    send('identify', { traits: { email, name, workspace_id: workspaceId, workspace_name: workspaceName } })
  },
  reset() {
    user = null
  },
  page: (url: string = location.href) => send('page', { url: addressWithoutSecrets(url) }),
}

/** How people use the product, for those who run it. What happens within a workspace goes to `trackAnalyticsEvent`. */
export const useProductAnalytics = () => analytics
