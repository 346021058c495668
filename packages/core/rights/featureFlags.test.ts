/*
 * Checks isFeatureOn and isSwitchOn side by side on variants of one flag that is on for all, then
 * the order of the lists and the spread of rolloutBucket.
 */
import { expect, it } from 'vitest'
import { isFeatureOn, isSwitchOn, rolloutBucket, type FeatureFlag } from './featureFlags'

const flag: FeatureFlag = {
  key: 'beta',
  is_enabled: true,
  tenant_visible: true,
  enabled_for_workspaces: null,
  disabled_for_workspaces: null,
  rollout_percentage: null,
}

// The last two values are the answers of isFeatureOn and isSwitchOn. They part where a flag is
// hidden or rolled out to nobody, because isSwitchOn reads neither field.
it.each([
  ['without a flag', undefined, true, true],
  ['on for all', flag, true, true],
  ['hidden, though on for this one', { ...flag, tenant_visible: false, enabled_for_workspaces: ['a'] }, false, true],
  ['off, but on for this one', { ...flag, is_enabled: false, enabled_for_workspaces: ['a'] }, true, true],
  ['on, but off for this one', { ...flag, disabled_for_workspaces: ['a'] }, false, false],
  ['rolled out to nobody', { ...flag, rollout_percentage: 0 }, false, true],
  ['rolled out to all', { ...flag, rollout_percentage: 100 }, true, true],
])('judges a feature %s', (_, given, isOn, isSwitch) => {
  expect(isFeatureOn(given, 'a')).toBe(isOn)
  expect(isSwitchOn(given, 'a')).toBe(isSwitch)
})

it('settles a workspace on both lists by the one that is asked first', () => {
  const both = { ...flag, enabled_for_workspaces: ['a'], disabled_for_workspaces: ['a'] }
  expect([isSwitchOn(both, 'a'), isSwitchOn(both, 'a', 'off')]).toEqual([true, false])
})

it('spreads workspaces evenly over a rollout', () => {
  const early = Array.from({ length: 2000 }, (_, index) => rolloutBucket(`workspace ${index}`, 'beta'))
  // One digit of closeness allows a difference below 0.05, so a share between 20% and 30% passes.
  expect(early.filter((bucket) => bucket < 25).length / 2000).toBeCloseTo(0.25, 1)
})
