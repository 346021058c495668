import { useContext } from 'react'
import { AuthContext, type Auth } from './AuthProvider'

const refuse = async () => ({ data: null, error: new Error('AuthProvider not mounted') })

const nobody: Auth = {
  user: null,
  session: null,
  loading: false,
  isAuthenticated: false,
  microsoftAuthAvailable: false,
  appleAuthAvailable: false,
  signUp: refuse,
  signIn: refuse,
  signInWithGoogle: refuse,
  signInWithMicrosoft: refuse,
  signInWithApple: refuse,
  resetPassword: refuse,
  updatePassword: refuse,
  signOut: async () => ({ error: null }),
}

/** Who is signed in at the backend, and the ways to sign in and out. */
export function useAuth(): Auth {
  const auth = useContext(AuthContext)
  if (auth) return auth
  console.debug('[useAuth] Called outside AuthProvider — returning safe defaults')
  return nobody
}
