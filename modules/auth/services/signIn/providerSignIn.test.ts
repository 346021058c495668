/*
 * Checks which words a failed start at a provider gets, by its message and by whether the host is
 * a preview.
 */
import { expect, it } from 'vitest'
import { providerProblem } from './providerSignIn'

it.each([
  ['google', 'The user CANCELLED the sign-in', false, undefined],
  ['azure', 'Unsupported provider: provider is not enabled', false, 'login:microsoftNotEnabled'],
  ['azure', 'Unsupported provider', true, 'errors:microsoftSignInPreviewUnavailable'],
  ['apple', 'Apple is not enabled', true, 'login:appleNotEnabled'],
  ['google', '', false, 'errors:googleSignInFailed'],
] as const)('tells of %s after "%s" (preview: %s)', (provider, message, isPreview, key) => {
  // A row without a key expects undefined itself, since key && stops there.
  expect(providerProblem(provider, { message }, isPreview)).toEqual(key && expect.objectContaining({ key }))
})
