import { useEffect } from 'react'
import { SigningOutScreen } from '~/modules/auth/services/frame/SigningOutScreen'
import { isLoggingOut, signOut } from '~/packages/core/identity/signOut'

/** An address that signs out. It ends on the sign-in page. */
export function LogoutScreen() {
  useEffect(() => {
    if (!isLoggingOut()) void signOut()
  }, [])
  return <SigningOutScreen />
}
