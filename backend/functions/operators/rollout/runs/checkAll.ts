/*
 * Runs the health check through forEachFunction, which counts each returned text as a failure; a
 * function gone meanwhile counts as fine.
 */
import { checkFunction } from '~/backend/functions/operators/rollout/checkFunction'
import { forEachFunction } from './forEachFunction'
import type { Run } from './run'

/** Checks every function that is not retired. */
export const checkAll = (run: Run) =>
  forEachFunction(run, async (slug) => {
    const health = await checkFunction(run.backend, slug)
    return health?.status === 'failed' ? `${slug}: ${health.message}` : undefined
  })
