import { bootstrapBrandRegistry } from '~/packages/core/brand/brandRegistry'
import { isTrustedUrl } from '~/packages/core/hosts/trustedHosts'
import { tenantOf } from '~/packages/core/identity/backendTokens'
import { backendClient } from '~/packages/db/backendClient'
import { localText, tabText } from '~/packages/db/textStore'
import { forgetInvitationPath, pendingInvitationPath } from '~/modules/auth/services/joining/invitationPath'
import { acceptPendingInvitation } from '~/modules/auth/services/joining/pendingInvitation'
import { tokensToHandOver } from './tokensToHandOver'
import { addressForApp, forgetAppRequest, keptAppRequest, takesTokens, targetOf, type AppRequest } from './appRequest'
import { onboardingPath, resolvePostAuthPath } from './postAuthPath'

export type NextStep =
  | { kind: 'page'; path: string }
  /** The whole page goes: to another application, or into a workspace that was just joined. */
  | { kind: 'address'; address: string }
  | { kind: 'application'; request: AppRequest }

const page = (path: string): NextStep => ({ kind: 'page', path })

/** Brands that operators registered are asked for first, or their applications would count as strangers. */
export async function isTrustedApp(request: AppRequest): Promise<boolean> {
  await bootstrapBrandRegistry()
  return isTrustedUrl(targetOf(request))
}

/** Whether the person has a place to work; true as well while nobody can say. */
export async function hasWorkspace(): Promise<boolean> {
  const { data } = await backendClient.auth.getSession()
  if (tenantOf(data.session?.access_token)) return true
  // They may have been let in since their token was made.
  const memberships = backendClient.from('memberships').select('id', { count: 'exact', head: true })
  const { count, error } = await memberships.eq('user_id', data.session?.user.id ?? '')
  return error !== null || (count ?? 0) > 0
}

/** Where somebody has something to do who has no workspace; null for newcomers. */
export async function placeWithoutWorkspace(): Promise<string | null> {
  // People who run the platform need none. Home would have to find that out first.
  if ((await backendClient.rpc('is_operator')).data === true) return '/super-admin'
  // Who came to sign finds there what waits for them, and what they have signed.
  const lists = await Promise.all([backendClient.rpc('my_signings'), backendClient.rpc('my_signed_papers')])
  return lists.some(({ data }) => data !== null && data.length > 0) ? '/home' : null
}

/** Where a person goes on who has signed in, the authenticator's code included. */
export async function nextStepAfterSignIn(wanted: string | null | undefined): Promise<NextStep> {
  if (await acceptPendingInvitation()) return { kind: 'address', address: '/home' }
  const invitation = pendingInvitationPath(wanted, tabText, localText)
  forgetInvitationPath(tabText, localText)
  if (invitation) return page(invitation)

  const request = keptAppRequest()
  forgetAppRequest()
  if (request && targetOf(request) && (await isTrustedApp(request))) return { kind: 'application', request }

  const path = resolvePostAuthPath(wanted)
  if (path !== onboardingPath && path !== '/home') return page(path)
  if (await hasWorkspace()) return page('/home')
  return page((await placeWithoutWorkspace()) ?? onboardingPath)
}

/** Leaves for the application, with the tokens that it may have. */
export async function leaveForApp(request: AppRequest): Promise<void> {
  const { data } = await backendClient.auth.getSession()
  if (!data.session) return location.replace('/auth/login')
  if (request.kind === 'cross' && request.saml) {
    const { submitSamlPostForm } = await import('~/modules/auth/signIn/submitSamlPostForm')
    submitSamlPostForm({ action: request.callback, ...request.saml })
    return
  }
  location.replace(addressForApp(request, takesTokens(request) ? await tokensToHandOver() : undefined))
}
