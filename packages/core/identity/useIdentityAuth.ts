import { useMemo } from 'react'
import type { OmnarSession } from '~/packages/db/omnarSession'
import { signOut } from './signOut'
import { useOmnarSession } from './useOmnarSession'

/** People sign in on the sign-in page alone. */
const refuse = async (..._anything: unknown[]) => ({
  data: null,
  error: new Error('Auth disabled — use Omnar Mode SSO'),
})

const actions = {
  signOut: async () => {
    await signOut()
    return { error: null }
  },
  signUp: refuse,
  signIn: refuse,
  signInWithGoogle: refuse,
  signInWithMicrosoft: refuse,
  resetPassword: refuse,
  updatePassword: refuse,
}

function userOf(session: OmnarSession | null) {
  if (!session?.user_id) return null
  const { user_id, email, display_name, avatar_url, tenant_id, authenticated_at } = session
  return {
    id: user_id,
    email: email ?? '',
    app_metadata: {},
    user_metadata: { display_name, avatar_url, omnar_user_id: user_id, tenant_id },
    aud: 'authenticated',
    created_at: authenticated_at ?? new Date().toISOString(),
  }
}

/** The signed-in person in the shape of an ordinary authentication context, for code that asks for one. */
export function useIdentityAuth() {
  const { session, loading } = useOmnarSession()
  const user = useMemo(() => userOf(session), [session])
  return { user, session: null, loading, isAuthenticated: session !== null, microsoftAuthAvailable: false, ...actions }
}
