import { readJson, tabText } from './textStore'

export const supportViewKey = 'support_view_session'
const header = 'x-support-view'

/** These look after the sign-in of the person who looks, not after the workspace that they look at. */
const ownFunctions = /\/functions\/v1\/(omnar-sso-bootstrap|session-exchange|hand-over-session|set-workspace-context)/

/**
 * The support view that this tab shows, for each request to the backend: it then answers from the workspace looked at, and
 * changes nothing. It goes along also after its time, when it opens nothing any more.
 */
export function supportViewHeader(address: string): Record<string, string> {
  const view = readJson<{ session_id?: string }>(tabText.get(supportViewKey))?.session_id
  return view && !ownFunctions.test(address) ? { [header]: view } : {}
}
