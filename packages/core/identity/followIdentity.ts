import type { Session } from '@supabase/supabase-js'
import { backendClient, installAuthRetryFetch } from '~/packages/db/backendClient'
import { adoptedSession } from '~/packages/db/omnarSession'
import {
  clearIdentityCookies,
  clearOmnarSession,
  getOmnarSession,
  rereadOmnarSession,
  setOmnarSession,
} from '~/packages/db/sessionStore'
import { localText, tabText } from '~/packages/db/textStore'
import { clearAppTokens } from './appTokens'
import {
  clearPersonalData,
  clearTab,
  forgetSignOut,
  hasJustSignedOut,
  hasSignedOut,
  isSomeoneElse,
  keepOwner,
} from './browserData'

/** Makes the backend's session the identity of this browser. What another person left here goes first. */
export function adoptBackendSession(session: Session): void {
  const now = new Date()
  if (isSomeoneElse(session.user.id, localText)) void clearPersonalData(localText, tabText, globalThis.indexedDB)
  // Another host of the platform hands a sign-in over for the workspace that it names.
  const isHandedOver = session.access_token === window.__sso_hash_tokens?.access_token
  const adopted = adoptedSession(session, getOmnarSession(), localText.get('hub_workspace_id'), now, isHandedOver)
  keepOwner(adopted.user_id, localText)
  forgetSignOut(localText)
  if (adopted.tenant_id) localText.set('hub_workspace_id', adopted.tenant_id)
  setOmnarSession(adopted)
}

/** Keeps the identity in step with the backend's sign-in and with other tabs, for as long as the page lives. */
export function followIdentity(): void {
  installAuthRetryFetch(clearAppTokens)
  let isReady = false
  backendClient.auth.onAuthStateChange((event, session) => {
    if (event === 'SIGNED_OUT') {
      clearOmnarSession()
      clearIdentityCookies()
    }
    // A session found while the page starts may be left over from before a sign-out; one that comes later is new.
    if (isReady && event === 'SIGNED_IN') forgetSignOut(localText)
    if (event === 'INITIAL_SESSION') isReady = true
    if (event === 'INITIAL_SESSION' && !session && getOmnarSession()) void restoreBackend()
    if (session && !hasJustSignedOut(localText, new Date())) adoptBackendSession(session)
  })
  addEventListener('storage', ({ key }) => {
    if (key === 'omnar_session' || key === 'zorvex:logged_out_at') followOtherTab()
  })
  // The browser may bring back a page as it was left, from before a sign-out.
  addEventListener('pageshow', ({ persisted }) => persisted && followOtherTab())
}

/** The identity came from another host of the platform, or the browser lost the backend's tokens. */
async function restoreBackend(): Promise<void> {
  const { ensureBackendSession } = await import('./bootstrapSession')
  await ensureBackendSession()
}

function followOtherTab(): void {
  const before = getOmnarSession()
  rereadOmnarSession()
  const after = getOmnarSession()
  if (before && hasSignedOut(localText)) clearTab(tabText)
  // The page still shows what the first person saw.
  if (before && after && before.user_id !== after.user_id) location.reload()
}
