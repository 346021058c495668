import { getAppOrigin } from '~/packages/core/hosts/platformAddress'
import { text, type Text } from '~/packages/core/text'
import { errorMessageOf } from '~/packages/db/backendError'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { mailMagicLink } from './magicLink'
import { keepSignupBrand } from '~/modules/auth/services/signIn/signupBrand'
import { offlineText } from '~/modules/auth/services/signIn/signInFailure'

/** The mailed link leads to the beginning, which knows who has a workspace already and sends them on. */
export function welcomeAddress(brand: string, wanted: string | null, origin: string): string {
  const url = new URL('/auth/onboarding', origin)
  url.searchParams.set('brand', brand)
  if (wanted && /^\/(?![/\\]|auth)/.test(wanted)) url.searchParams.set('redirect', wanted)
  return url.href
}

/** Mails a sign-in link to a person who may or may not have an account. */
export async function sendWelcomeMagicLink(email: string, brand: string, wanted: string | null): Promise<void> {
  keepSignupBrand(brand)
  const redirectTo = welcomeAddress(brand, wanted, getAppOrigin())
  await mailMagicLink({ email, redirectTo, intent: 'signup', brand })
}

const known: Record<string, Text | undefined> = {
  wrong_region: text(
    'common:welcome.login.form.errorWrongRegion',
    'This address has its {{brand}} account in another region. Choose that region and try again.',
  ),
  no_account: text('common:welcome.login.form.errorNoAccount', 'There is no account with this address.'),
  '': text('common:welcome.login.form.errorCouldNotSend', 'The link could not be sent. Try again in a moment.'),
}

/** Why no link went out. */
export function linkProblem(error: unknown): Text | string {
  if (isNetworkFailure(error)) return offlineText
  const message = errorMessageOf(error, '')
  return known[message] ?? message
}
