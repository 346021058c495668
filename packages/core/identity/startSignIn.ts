import { signInAddress } from './signInAddress'
import { isLoggingOut } from './signOut'

/** Leads a visitor to the sign-in page and back here. False while signing out leads there already. */
export function startSignIn(): boolean {
  if (isLoggingOut()) return false
  location.assign(signInAddress(location))
  return true
}
