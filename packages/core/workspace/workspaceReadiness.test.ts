/*
 * Evaluates hand-made checks with fixed statuses to pin down the order, the score and the state.
 */
import { expect, it } from 'vitest'
import { evaluateWorkspaceReadiness, type ReadinessStatus } from './workspaceReadiness'

const check = (id: string, priority: number, status: ReadinessStatus) => ({
  id,
  priority,
  title: id,
  actionLabel: 'Open',
  href: '/',
  isRelevant: () => true,
  getStatus: () => status,
})

it('leaves unknown steps out, and leads with what is still to do', () => {
  // The unknown step drops out before counting, so one of two is complete and the score is 50.
  const checks = [check('logo', 1, 'complete'), check('team', 3, 'incomplete'), check('bank', 2, 'unknown')]
  const readiness = evaluateWorkspaceReadiness(checks, {})
  expect(readiness).toMatchObject({ state: 'in-progress', score: 50, completedCount: 1, totalCount: 2 })
  // Priority orders only within each group: `team` with 3 stands before `logo` with 1, because
  // completed steps go last.
  expect(readiness.checks.map(({ id }) => id)).toEqual(['team', 'logo'])
  expect(readiness.nextBestAction?.id).toBe('team')
})

// An optional step counts towards the total but is never the next action, so it does not keep a
// workspace from being healthy.
it.each([
  [[], 'loading'],
  [['complete', 'optional'], 'healthy'],
  [['incomplete', 'optional'], 'empty'],
] as const)('takes %o for %s', (statuses, state) => {
  const checks = statuses.map((status, index) => check(String(index), index, status))
  expect(evaluateWorkspaceReadiness(checks, {}).state).toBe(state)
})
