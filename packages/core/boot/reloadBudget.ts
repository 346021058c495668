import { readJson, type TextStore } from '~/packages/db/textStore'
import { type ReloadBudget, reloadTimesKey } from './bootContract'

const span = 60_000
const reloads = 3

/** All automatic reloads of a tab together: three in any minute, so that no fault becomes an endless loop of them. */
export function createReloadBudget(store: TextStore, now: () => number): ReloadBudget {
  return () => {
    const stored = readJson<unknown>(store.get(reloadTimesKey))
    const times = Array.isArray(stored) ? stored : []
    const recent = times.filter((time) => typeof time === 'number' && now() - time < span)
    const isGranted = recent.length < reloads
    store.set(reloadTimesKey, JSON.stringify(isGranted ? [...recent, now()] : recent))
    return isGranted
  }
}
