import { healCountKey } from '~/packages/core/boot/bootContract'
import {
  deleteCaches,
  isServerThere,
  reloadPastCaches,
  removeServiceWorkers,
  untilStaying,
  watchLeaving,
} from '~/packages/core/boot/freshStart'
import { startedEvent } from '~/packages/db/firstQuiet'
import { tabText } from '~/packages/db/textStore'
import { storeBootError } from './keepFirstError'

const attempts = 3

/** The address of a script of this release that the element was to bring; styles may fail, the application starts without. */
export function failedScript(target: EventTarget | null): string | undefined {
  const address =
    target instanceof HTMLScriptElement
      ? target.src
      : target instanceof HTMLLinkElement && target.relList.contains('modulepreload')
        ? target.href
        : ''
  return address.includes('/assets/') ? address : undefined
}

async function heal(): Promise<void> {
  const count = Number.parseInt(tabText.get(healCountKey) ?? '') || 0
  if (count >= attempts || window.__zorvexReloadBudget?.() === false) return
  tabText.set(healCountKey, String(count + 1))
  if (count > 0) await removeServiceWorkers()
  await deleteCaches(count > 0 ? 'all' : 'own')
  reloadPastCaches('_boot')
}

/** After a release the page may ask for scripts that are gone. It then starts anew, without what the browser kept. */
export function healAssets(): void {
  let isHealing = false
  addEventListener(startedEvent, watchLeaving(), { once: true })
  const onFailure = async ({ target }: Event) => {
    const address = failedScript(target)
    // Several elements may name one script, and each fails. What is late once the application is there, nobody waits for.
    if (!address || isHealing || window.__appMounted) return
    isHealing = true
    await untilStaying()
    // Without a connection nothing is old: what the browser kept is all that there is.
    if (!(await isServerThere()) || window.__appMounted) {
      isHealing = false
      return
    }
    window.__bootAssetFailed = true
    if (!window.__bootErr) {
      storeBootError({ k: 'asset', m: `Failed to load ${address}`, src: address, ua: navigator.userAgent })
    }
    await heal()
  }
  // Failed elements tell only those who listen on the way down.
  addEventListener('error', (event) => void onFailure(event), true)
}
