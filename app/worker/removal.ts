import { deleteCaches } from '~/packages/core/boot/freshStart'
import { isSwitchedOff } from '~/packages/core/offline/killSwitch'
import { workerScope } from './workerScope'

const KILL_CHECK_MIN_INTERVAL_MS = 5 * 60_000
let lastKillCheck = 0

async function disableServiceWorker(): Promise<void> {
  await deleteCaches('all')
  // First, or the reloaded pages would be its own again.
  await workerScope.registration.unregister()
  const pages = await workerScope.clients.matchAll({ type: 'window', includeUncontrolled: true })
  for (const page of pages) page.postMessage({ type: 'SW_KILL_RELOAD' })
}

/** Removes the worker with all that it keeps, once the operators say so. */
export async function checkKillSwitch(): Promise<void> {
  if (Date.now() - lastKillCheck < KILL_CHECK_MIN_INTERVAL_MS) return
  lastKillCheck = Date.now()
  if (await isSwitchedOff()) await disableServiceWorker()
}

/** Inside the phone application, which has the files itself. */
export async function leave(): Promise<void> {
  await deleteCaches('all')
  await workerScope.clients.claim()
  await workerScope.registration.unregister()
}
