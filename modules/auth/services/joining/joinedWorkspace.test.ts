/*
 * Checks which workspaces get an address with the sign-in tokens in its fragment: those whose host
 * lies under the platform's domain. A foreign domain, or a slug with characters that could end the
 * host name early, must give undefined.
 */
import { expect, it } from 'vitest'
import { hostRegistry } from '~/packages/core/hosts/hostRegistry'
import { handOverAddress } from './joinedWorkspace'

const tokens = { access_token: 'a', refresh_token: 'b', expires_in: '3600' }

it.each([
  [{ slug: 'halden' }, 'https://halden.me.kiln.example/home'],
  [{ slug: 'halden', isEnterprise: true }, 'https://halden.kiln.example/home'],
  [{ slug: 'halden', platformDomain: 'evil.example' }, undefined],
  [{ slug: 'evil.example/' }, undefined],
  [{ slug: 'evil.example#' }, undefined],
])('hands a sign-in over to %o only on the platform', (workspace, address) => {
  const before = hostRegistry.platformDomain
  hostRegistry.platformDomain = 'kiln.example'
  const found = handOverAddress(workspace, true, 'www.kiln.example', tokens)
  // The registry is shared module state, so it is put back before the assertion, which may throw.
  hostRegistry.platformDomain = before
  expect(found).toBe(
    address && `${address}#access_token=a&refresh_token=b&expires_in=3600&token_type=bearer&type=join_workspace`,
  )
})
