import { recordSignupBrand } from '~/modules/auth/services/signIn/signupBrand'
import { backendClient } from '~/packages/db/backendClient'

const minute = 60_000

/** A person whom a provider has just brought for the first time gets a mail, to choose a password as well. */
export async function sendOAuthSetPasswordMail(email: string, userId: string): Promise<void> {
  try {
    const { data } = await backendClient.from('profiles').select('created_at').eq('user_id', userId).maybeSingle()
    if (!data?.created_at || Date.now() - Date.parse(data.created_at) >= minute) return
    await recordSignupBrand()
    void backendClient.functions.invoke('request-password-reset', { body: { email, is_oauth_setup: true } })
    console.log('[AuthCallback] Sent set-password email for new OAuth user:', email)
  } catch {
    // They can ask for a password at any time.
  }
}
