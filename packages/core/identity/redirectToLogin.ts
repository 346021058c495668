import { isModulePath, signInAddress } from './signInAddress'
import { isLoggingOut } from './signOut'

const staysHere = () => isLoggingOut() || location.pathname.startsWith('/auth') || isModulePath(location.pathname)

/** Leads to the sign-in page, unless the page asks for a sign-in itself. */
export function redirectToOmnarAuth(): void {
  if (!staysHere()) location.assign('/auth/login')
}

/** The same, with the way back. */
export function redirectToLoginWithCallback(): void {
  if (!staysHere()) location.assign(`${signInAddress(location)}&callback=${encodeURIComponent(location.origin)}`)
}
