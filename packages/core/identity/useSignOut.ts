import { signOut } from './signOut'

/** What "Sign out" does on every screen. */
export const useSignOut = () => () => signOut()
