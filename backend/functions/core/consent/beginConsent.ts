import { createHash, randomBytes } from 'node:crypto'
import { clientOf } from '~/backend/server/connections/clientOf'
import type { Consent, Owner, OutsideService } from '~/backend/server/connections/outsideService'
import { outsideAddress } from '~/backend/server/connections/sendOutside'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { ownAddress } from '~/backend/server/ownAddress'
import type { ConsentCall } from '~/backend/functions/core/service-oauth'

export type ConsentPlace = {
  call: FunctionCall
  sent: ConsentCall
  userId: string
  provider: string
  service: OutsideService
  consent: Consent
}

export const hashOf = (text: string) => createHash('sha256').update(text).digest('base64url')

/** Where a service sends people back to: only to our own pages for that. */
export const returnAddress = (home: string, provider: string) =>
  `${home}/integrations/${provider === 'microsoft' ? 'microsoft/callback' : `callback/${provider}`}`

function redirectUriOf({ call, sent, provider }: ConsentPlace): string {
  const home = call.backend.address
  const wanted = new URL(ownAddress(sent.redirectUri, home))
  return returnAddress(wanted.origin, provider)
}

/** The address at which a person agrees. What comes back from there is good once, for ten minutes, for this person and browser. */
export async function beginConsent(place: ConsentPlace, workspaceId: string, owner: Owner) {
  const { call, sent, userId, provider, consent } = place
  if (sent.browser.length < 16) throw new FunctionProblem(400, 'browser: a secret of this browser is missing')
  // Pages read from it what is being connected; the rest is ours alone to know.
  const state = JSON.stringify({
    provider,
    workspaceId,
    state: sent.state || undefined,
    secret: randomBytes(24).toString('base64url'),
  })
  const verifier = randomBytes(32).toString('base64url')
  const redirectUri = redirectUriOf(place)
  await call.asService(async (sql) => {
    await sql.query('delete from oauth_requests where expires_at < now()')
    await sql.query(
      `insert into oauth_requests
         (state_hash, workspace_id, provider, user_id, is_personal, browser_hash, verifier, redirect_uri, return_url)
       values ($1, $2, $3, $4, $5, $6, $7, $8, $9)`,
      [
        hashOf(state),
        workspaceId,
        provider,
        userId,
        owner === 'person',
        hashOf(sent.browser),
        verifier,
        redirectUri,
        ownAddress(sent.returnUrl, call.backend.address),
      ],
    )
  })
  const url = new URL(outsideAddress(consent.authorizeUrl))
  const words = {
    response_type: 'code',
    client_id: clientOf(provider, consent)?.id ?? '',
    redirect_uri: redirectUri,
    scope: consent.scopes.join(' '),
    state,
    code_challenge: hashOf(verifier),
    code_challenge_method: 'S256',
    ...consent.parameters,
  }
  for (const [name, word] of Object.entries(words))
    if (word) url.searchParams.set(consent.ownWords?.[name] ?? name, word)
  return { authUrl: url.href, state }
}
