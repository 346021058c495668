import { callFunction } from '~/packages/db/callFunction'

type Wish = {
  email: string
  /** The absolute address that the link returns to. */
  redirectTo: string
  intent?: 'signup' | 'signin' | 'invite'
  brand?: string
  region?: string
  /** Noted at an account that the link creates. */
  userMetadata?: Record<string, unknown>
  /** The link that this one replaces. */
  token?: string
}

/** Mails a link that signs in, once. The message of a failure is a known code, such as "no_account", or for people. */
export async function mailMagicLink(wish: Wish): Promise<void> {
  await callFunction('signup-magic-link', wish)
}
