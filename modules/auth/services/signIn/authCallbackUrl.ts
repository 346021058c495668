import { getAuthCallbackOrigin } from '~/packages/core/hosts/platformAddress'
import { signupBrand } from './signupBrand'

type Baggage = {
  inviteToken?: string
  /** The page that the person asked for. */
  redirect?: string | null
}

/** Where providers and mailed links lead back to, with what the person came with. */
export function buildAuthCallbackUrl({ inviteToken, redirect }: Baggage = {}): string {
  const url = new URL('/auth/callback', getAuthCallbackOrigin())
  const brand = signupBrand()
  if (brand) url.searchParams.set('brand', brand)
  if (inviteToken) url.searchParams.set('invite_token', inviteToken)
  if (redirect) url.searchParams.set('redirect', redirect)
  return url.href
}
