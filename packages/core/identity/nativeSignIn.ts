import { nativePlugin } from '~/packages/core/boot/nativePlugin'
import { backendClient } from '~/packages/db/backendClient'
import { googleClientId } from '~/packages/db/backendSettings'
import { brandMetadataUpdate } from './brandMetadata'
import { nativeSignInFailure } from './nativeSignInFailure'
import { phonePlatform } from '~/packages/core/boot/phonePlatform'

export type NativeProvider = 'google' | 'apple'

type Profile = { name?: string; givenName?: string; familyName?: string; email?: string }
type LoginResult = { idToken?: string; identityToken?: string; profile?: Profile; email?: string }
type SocialLogin = {
  initialize: (options: { google: { webClientId: string }; apple?: object }) => Promise<void>
  login: (wish: { provider: NativeProvider; options: object }) => Promise<{ result: LoginResult }>
}

let preparing: Promise<SocialLogin> | undefined

/** Makes the phone's own sign-in ready, once a page. */
export function initNativeSocialLogin(): Promise<SocialLogin> {
  preparing ??= prepare().catch((error: unknown) => {
    preparing = undefined
    throw nativeSignInFailure(error)
  })
  return preparing
}

async function prepare(): Promise<SocialLogin> {
  const plugin = nativePlugin<SocialLogin>('SocialLogin')
  if (!plugin) throw new Error('This device has no sign-in of its own')
  const apple = phonePlatform() === 'ios' ? { apple: {} } : {}
  await plugin.initialize({ google: { webClientId: googleClientId }, ...apple })
  return plugin
}

/** Opens the phone's sign-in sheet. Whoever closes it gets the error "cancelled". */
export async function nativeProviderLogin(provider: NativeProvider, hashedNonce: string) {
  const plugin = await initNativeSocialLogin()
  const { result } = await plugin
    .login({ provider, options: { nonce: hashedNonce, forcePrompt: true } })
    .catch((error: unknown) => {
      throw nativeSignInFailure(error)
    })
  const idToken = result.idToken || result.identityToken
  if (!idToken) throw new Error(`${provider} sign-in returned no idToken`)
  const { name, givenName, familyName, email } = result.profile ?? {}
  const displayName = name || [givenName, familyName].filter(Boolean).join(' ') || undefined
  return { idToken, displayName, email: email ?? result.email }
}

/** The backend gets the nonce itself, the provider only its hash: so a token cannot be used a second time. */
async function noncePair(): Promise<{ nonce: string; hashed: string }> {
  const nonce = crypto.randomUUID()
  const digest = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(nonce))
  const hashed = Array.from(new Uint8Array(digest), (byte) => byte.toString(16).padStart(2, '0')).join('')
  return { nonce, hashed }
}

/** Signs a person in with the account of their phone. */
export async function signInWithNativeProvider(provider: NativeProvider, brandSlug?: string) {
  const { nonce, hashed } = await noncePair()
  const { idToken, displayName } = await nativeProviderLogin(provider, hashed)
  const { data, error } = await backendClient.auth.signInWithIdToken({ provider, token: idToken, nonce })
  if (error) throw error

  const known = data.user.user_metadata
  // Apple tells a name at the first sign-in only.
  const isNameless = !String(known.display_name ?? '').trim() && !String(known.full_name ?? '').trim()
  const name =
    provider === 'apple' && displayName && isNameless ? { display_name: displayName, full_name: displayName } : {}
  const changes = { ...brandMetadataUpdate(brandSlug, phonePlatform(), known), ...name }
  if (Object.keys(changes).length > 0) await backendClient.auth.updateUser({ data: changes }).catch(() => undefined)
  return data
}
