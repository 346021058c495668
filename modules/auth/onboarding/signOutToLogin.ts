import { signOut } from '~/packages/core/identity/signOut'

/** Signs out of this browser and asks for a new sign-in, which leads back to the beginning. */
export function signOutToLogin(reason: string, brand: string): Promise<void> {
  const query = new URLSearchParams({ ...(brand && { brand }), reason, redirect: '/auth/onboarding' })
  return signOut(`/auth/login?${query}`)
}
