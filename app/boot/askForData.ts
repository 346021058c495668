import { designHeaders, designPath } from '~/modules/create/services/store/designRequest'
import { hasLikelySession } from '~/packages/core/identity/hasLikelySession'
import { storedBackendSession } from '~/packages/core/identity/storedBackendSession'
import { backendAddress, backendKey, functionsAddress } from '~/packages/db/backendSettings'
import { askFirstQuestions, earlyAnswer, nearDay, questionOf } from '~/packages/db/firstQuestions'
import { omnarHeaders } from '~/packages/db/omnarHeaders'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { expiresWithin } from '~/packages/db/tokenClaims'

/** A design is asked for at its first opening, too: it comes behind more scripts than any other page has. */
function openedDesign() {
  const id = location.pathname === '/create/editor' && new URLSearchParams(location.search).get('design')
  if (!id) return undefined
  const headers = omnarHeaders(getOmnarSession(), undefined, { headers: designHeaders })
  return questionOf(`${functionsAddress}/${designPath(id)}`, 'GET', headers)
}

/** What Home tells first, and all that the frame around it counts. */
function openedHome() {
  const workspace = getOmnarSession()?.tenant_id
  if (location.pathname !== '/home' || !workspace) return []
  const ask = (path: string) =>
    questionOf(`${backendAddress}/rest/v1/rpc/${path}`, 'GET', { 'accept-profile': 'public', apikey: backendKey })
  return [
    ask(`get_home_facts?p_workspace_id=${workspace}&p_today=${nearDay(0)}`),
    ask(`read_frame?p_workspace_id=${workspace}`),
  ]
}

/** What the page showed last time is on its way before the first script has arrived. */
export function askForData(): void {
  const token = hasLikelySession() && storedBackendSession()?.access_token
  if (!token || expiresWithin(token, 30, new Date())) return
  const design = openedDesign()
  askFirstQuestions(token, openedHome(), design)
  window.__zorvexOpenedDesign = design && earlyAnswer(design)
}
