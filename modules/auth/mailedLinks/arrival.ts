import type { User } from '@supabase/supabase-js'
import { keepPendingInvitation } from '~/modules/auth/services/joining/pendingInvitation'
import { takeReturnPath } from '~/modules/auth/services/signIn/providerSignIn'
import { recordSignupBrand } from '~/modules/auth/services/signIn/signupBrand'
import { sendOAuthSetPasswordMail } from './providerNewcomer'
import { strangerSubdomainRedirect } from './strangerSubdomain'
import { tellWaitingPages } from './waitingPages'

export type Arrival = {
  /** The page that the person asked for before they left. */
  wanted: string | null
  /** Another host on which they go on. */
  elsewhere?: string
}

/** Receives a person whom a provider or a mailed link has signed in. */
export async function receiveArrival(user: User, query: URLSearchParams): Promise<Arrival> {
  const wanted = takeReturnPath() ?? query.get('redirect')
  const inviteToken = query.get('invite_token')
  if (inviteToken) keepPendingInvitation(inviteToken)
  const email = user.email ?? ''
  const isByProvider = user.app_metadata.provider !== 'email'
  const [elsewhere] = await Promise.all([
    strangerSubdomainRedirect(user.id, wanted ?? '/home'),
    isByProvider ? sendOAuthSetPasswordMail(email, user.id) : tellWaitingPages(email),
    recordSignupBrand(),
  ])
  return { wanted, elsewhere }
}
