import { compareWithSource } from '~/backend/functions/operators/rollout/compareWithSource'
import { forEachFunction } from './forEachFunction'
import type { Run } from './run'

/** Looks which functions answer otherwise than their source says. */
export const compareAll = (run: Run) =>
  forEachFunction(run, async (slug) => {
    const { matches } = await compareWithSource(run.backend, slug)
    return matches === false ? `${slug} differs from its source` : undefined
  })
