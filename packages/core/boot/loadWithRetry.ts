import { tabText } from '~/packages/db/textStore'
import {
  deleteCaches,
  isServerThere,
  reloadPastCaches,
  removeServiceWorkers,
  untilStaying,
  watchLeaving,
} from './freshStart'
import { isChunkLoadError } from './isChunkLoadError'
import { saveOpenWork } from './openWork'

const lastFailureKey = 'zorvex_chunk_failure'
const secondTry = 500
/** By then a page that begins anew is gone, also on a slow line. */
const stayedAfter = 30_000

/** Starts anew at the address, on the release of today. Comes back only with an error. */
async function recover(failure: unknown, address: string): Promise<never> {
  await untilStaying()
  if (!(await isServerThere())) throw failure
  await saveOpenWork()
  if (window.__zorvexReloadBudget?.() === false) {
    throw new Error(
      '[lazyWithRetry] Reload budget exhausted (too many reloads in a short window). Please hard-refresh the page (Ctrl+Shift+R / Cmd+Shift+R).',
    )
  }
  // The same part missing again after a reload: something old still answers for it.
  const isHard = tabText.get(lastFailureKey) === String(failure)
  tabText.set(lastFailureKey, String(failure))
  await deleteCaches(isHard ? 'all' : 'own')
  if (isHard) await removeServiceWorkers()
  reloadPastCaches('_lzr', address)
  // Whoever is asked whether to leave unsaved work may have stayed: what waits for this part ends with an error then.
  await new Promise((resolve) => setTimeout(resolve, stayedAfter))
  throw failure
}

/** Loads a part of the application, once more where the network has lost it. */
export async function loadTwice<T>(load: () => Promise<T>): Promise<T> {
  try {
    return await load()
  } catch (error) {
    if (!isChunkLoadError(error)) throw error
    await new Promise((resolve) => setTimeout(resolve, secondTry))
    return load()
  }
}

/**
 * Loads a part of the application. When a newer release has taken it away, the page starts anew at the address
 * that needed it.
 */
export async function loadWithRetry<T>(load: () => Promise<T>, address = () => location.href): Promise<T> {
  const unwatch = watchLeaving()
  return loadTwice(load)
    .finally(unwatch)
    .catch((failure: unknown) => {
      if (!isChunkLoadError(failure)) throw failure
      return recover(failure, address())
    })
}
