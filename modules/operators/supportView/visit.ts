import { isTrustedUrl } from '~/packages/core/hosts/trustedHosts'
import { clearSupportViewSession, readVisit } from '~/packages/core/workspace/supportView'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'
import { supportViewKey } from '~/packages/db/supportViewHeader'
import { readJson, tabText } from '~/packages/db/textStore'

type Stored = { expires_at?: string; return_url?: string }

/** Opens the view that the address brings a token for. What else the address says grants nothing. */
export async function beginVisit(address: URLSearchParams): Promise<void> {
  // A view from before would keep the new one from being opened.
  clearSupportViewSession()
  const opened = await backendClient.rpc('open_support_view', { p_token: address.get('token') ?? '' }).throwOnError()
  const view = { ...jsonObject(opened.data), initiator_type: 'super_admin', return_url: address.get('viewAsReturn') }
  tabText.set(supportViewKey, JSON.stringify(view))
  // Everything on the page was read with other rights.
  location.replace('/home')
}

/** To the page of the console from which somebody came. An address that leads anywhere else is not followed. */
export function returnFrom(address: string | null | undefined): void {
  location.replace(address && isTrustedUrl(address) ? address : '/super-admin')
}

export const visitEnd = (): number => Date.parse(readJson<Stored>(tabText.get(supportViewKey))?.expires_at ?? '')

/** Ends the view, here and for the backend, and leads back. */
export async function leaveVisit(): Promise<void> {
  const stored = readJson<Stored>(tabText.get(supportViewKey))
  const view = readVisit()
  // The backend changes nothing for a tab that is still looking.
  clearSupportViewSession()
  if (view?.sessionId) await backendClient.rpc('end_support_view', { p_view_id: view.sessionId })
  returnFrom(stored?.return_url)
}
