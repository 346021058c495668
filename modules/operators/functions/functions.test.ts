/*
 * Pins the exact sentence `retiringReason` writes, and the order in which `stateOfFunction` weighs
 * its three inputs.
 */
import { expect, it } from 'vitest'
import { isInUse, retiringReason, stateOfFunction } from './functions'

/**
 * Zero everywhere and never called, so each field a test overrides is the only sign of use.
 */
const unused = { slug: 'ping', callers: 0, invocations7d: 0, invocations30d: 0, lastInvokedAt: null }

it('writes down what was known when a function was retired', () => {
  expect(retiringReason(unused)).toBe('Verified unused: callers=0, invocations_7d=0, invocations_30d=0')
  // One call in 30 days is enough to count as use, although the other figures stay at zero.
  const used = { ...unused, invocations30d: 1, lastInvokedAt: '2026-05-01T10:00:00Z' }
  expect(isInUse(used)).toBe(true)
  expect(retiringReason(used)).toBe(
    'Forced deprecation despite active usage (callers=0, invocations_7d=0, invocations_30d=1, last_invoked_at=2026-05-01T10:00:00Z, forced_override=true)',
  )
})

it.each([
  ['deprecated', 2, 'failed', 'retired'],
  ['active', 2, 'failed', 'failed'],
  ['active', 2, 'healthy', 'older'],
  ['active', null, 'healthy', 'healthy'],
  ['active', null, null, 'unchecked'],
])('shows what matters most: %s, version %s, %s', (status, chosen_version, last_health_status, state) => {
  expect(stateOfFunction({ status, chosen_version, last_health_status })).toBe(state)
})
