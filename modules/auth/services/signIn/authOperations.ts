import type { AuthError } from '@supabase/supabase-js'
import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { buildAuthCallbackUrl } from './authCallbackUrl'
import type { Provider } from './providers'
import { signupBrand } from './signupBrand'

type Answer = Promise<{ data: unknown; error: AuthError | Error | null }>

type Newcomer = { email: string; password: string; name?: string; redirect?: string | null }

export type AuthOperations = {
  signUp: (newcomer: Newcomer) => Answer
  signIn: (email: string, password: string) => Answer
  signInWithGoogle: () => Answer
  signInWithMicrosoft: () => Answer
  signInWithApple: () => Answer
  resetPassword: (email: string) => Answer
  updatePassword: (password: string) => Answer
  signOut: () => Promise<{ error: Error | null }>
}

const { auth } = backendClient

/** The phone application has the sheets of the phone; everywhere else the browser leaves for the provider. */
async function signInWithProvider(provider: Provider): Answer {
  if (isNativeShell() && provider !== 'azure') {
    const { signInWithNativeProvider } = await import('~/packages/core/identity/nativeSignIn')
    return { data: await signInWithNativeProvider(provider, signupBrand()), error: null }
  }
  const scopes = provider === 'azure' ? 'email' : undefined
  return auth.signInWithOAuth({ provider, options: { redirectTo: buildAuthCallbackUrl(), scopes } })
}

export const authOperations: AuthOperations = {
  signUp: ({ email, password, name, redirect }) => {
    const options = { data: name ? { full_name: name } : {}, emailRedirectTo: buildAuthCallbackUrl({ redirect }) }
    return auth.signUp({ email, password, options })
  },
  signIn: (email, password) => auth.signInWithPassword({ email, password }),
  signInWithGoogle: () => signInWithProvider('google'),
  signInWithMicrosoft: () => signInWithProvider('azure'),
  signInWithApple: () => signInWithProvider('apple'),
  resetPassword: (email) =>
    callFunction('request-password-reset', { email }).then(
      (data) => ({ data, error: null }),
      (error: Error) => ({ data: null, error }),
    ),
  updatePassword: (password) => auth.updateUser({ password }),
  signOut: async () => {
    const { signOut } = await import('~/packages/core/identity/signOut')
    await signOut()
    return { error: null }
  },
}
