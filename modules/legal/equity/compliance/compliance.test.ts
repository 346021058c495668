import { expect, it } from 'vitest'
import { evaluateCheck, overallStatus } from './compliance'

it.each([
  ['rule_701', { exempt_limit: 1_000_000, amount_used: 799_999 }, 'compliant', {}],
  ['rule_701', { exempt_limit: 1_000_000, amount_used: 800_000 }, 'warning', { part: 0.8 }],
  ['rule_701', { exempt_limit: 1_000_000, amount_used: 1_000_000 }, 'violation', {}],
  ['rule_701', { exempt_limit: 0, amount_used: 5 }, 'compliant', { part: 0 }],
  ['iso_100k', { iso_first_exercisable_value: 100_000 }, 'compliant', { excess: 0 }],
  ['iso_100k', { iso_first_exercisable_value: 130_000 }, 'warning', { excess: 30_000 }],
  ['rule_144', { holding_start: '2026-01-31' }, 'warning', { months: 5 }],
  ['rule_144', { holding_start: '2026-02-28' }, 'violation', { months: 4 }],
  ['rule_144', { holding_start: '2025-12-30', required_holding_months: 6 }, 'compliant', { months: 6 }],
  ['rule_144', {}, 'violation', { months: 0 }],
] as const)('says where %s stands with %j', (type, inputs, status, more) => {
  expect(evaluateCheck(type, inputs, '2026-06-30')).toMatchObject({ status, ...more })
})

it('is as good as the worst of its records', () => {
  expect(overallStatus(['compliant', 'violation', 'warning'])).toBe('violation')
  expect(overallStatus([])).toBe('compliant')
})
