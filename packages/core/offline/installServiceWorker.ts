import { removeServiceWorkers } from '~/packages/core/boot/freshStart'
import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { saveOpenWork } from '~/packages/core/boot/openWork'
import { isSwitchedOff } from './killSwitch'

/**
 * The worker keeps the files that pass through it. Of those that the page had loaded before it is told: it fetches them
 * from the browser's own cache, while the page goes on.
 */
function keepLoadedFiles(): void {
  const loaded = performance.getEntriesByType('resource').map(({ name }) => name)
  const isKept = (address: string) =>
    ['assets', 'fonts', 'images', 'locales'].some((folder) => address.startsWith(`${location.origin}/${folder}/`))
  const files = new Set(loaded.filter(isKept))
  navigator.serviceWorker.controller?.postMessage({ type: 'KEEP_FILES', files: [...files] })
}

async function leaveWorker(): Promise<void> {
  await saveOpenWork()
  if (window.__zorvexReloadBudget?.() !== false) location.reload()
}

/** Lets the application open without a connection. The phone application brings its own files. */
export async function installServiceWorker(): Promise<void> {
  const { serviceWorker } = navigator
  if (!serviceWorker || isNativeShell() || location.hostname === 'localhost') return
  // While one works on the sources, an old page must never stand in for the new one.
  if (!import.meta.env.PROD) return removeServiceWorkers()
  serviceWorker.addEventListener('message', ({ data }) => {
    if (data?.type === 'SW_KILL_RELOAD') void leaveWorker()
  })
  serviceWorker.addEventListener('controllerchange', keepLoadedFiles)
  // Else each reload would bring back the worker that has just removed itself.
  if (await isSwitchedOff()) return
  await serviceWorker.register('/sw.js')
  keepLoadedFiles()
}
