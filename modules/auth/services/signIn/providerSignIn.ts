import { text, type Text } from '~/packages/core/text'
import { errorMessageOf } from '~/packages/db/backendError'
import { tabText } from '~/packages/db/textStore'
import type { Provider } from './providers'

type Words = {
  name: string
  failed: Text
  /** Where the provider is not set up for this workspace. */
  notEnabled?: Text
  /** On a preview of a release, whose address no provider knows. */
  inPreview?: Text
}

export const providerWords: Record<Provider, Words> = {
  google: {
    name: 'Google',
    failed: text('errors:googleSignInFailed', 'Google sign-in failed'),
    inPreview: text(
      'errors:googleSignInPreviewUnavailable',
      'Google sign-in is not available in this preview environment. Use email instead.',
    ),
  },
  azure: {
    name: 'Microsoft',
    failed: text('errors:microsoftSignInFailed', 'Microsoft sign-in failed'),
    notEnabled: text(
      'login:microsoftNotEnabled',
      'Microsoft sign-in is not enabled for this workspace yet. Please use Google or email/password.',
    ),
    inPreview: text(
      'errors:microsoftSignInPreviewUnavailable',
      'Microsoft sign-in is not available in this preview environment. Use email instead.',
    ),
  },
  apple: {
    name: 'Apple',
    failed: text('errors:appleSignInFailed', 'Apple sign-in failed'),
    notEnabled: text(
      'login:appleNotEnabled',
      'Apple sign-in is not enabled for this workspace yet. Please use Google, Microsoft, or email/password.',
    ),
  },
}

export const isPreviewHost = (host: string): boolean => /(^|[.-])(preview|sandbox)([.-]|$)/.test(host)

/** What to tell a person whose sign-in at a provider did not begin; nothing when they cancelled it themselves. */
export function providerProblem(provider: Provider, error: unknown, isPreview: boolean): Text | string | undefined {
  const { failed, notEnabled, inPreview } = providerWords[provider]
  const message = errorMessageOf(error, '')
  if (/cancel/i.test(message)) return undefined
  const isOff =
    provider === 'google' ? /provider is not enabled|unsupported provider/i : /not enabled|unsupported provider/i
  const meaning = isOff.test(message) ? (isPreview && inPreview) || notEnabled : undefined
  return meaning ?? (message || failed)
}

const returnKey = 'oauth_redirect'

/** Keeps the page to open once the provider has led back. */
export function keepReturnPath(path: string): void {
  if (!tabText.set(returnKey, path)) throw new Error()
}

/** The same from a page that merely comes before the others: an earlier wish outside the sign-in pages wins. */
export function offerReturnPath(path: string): void {
  const earlier = tabText.get(returnKey)
  if (!earlier || earlier.startsWith('/auth')) keepReturnPath(path)
}

export function takeReturnPath(): string | null {
  const path = tabText.get(returnKey)
  tabText.remove(returnKey)
  return path
}
