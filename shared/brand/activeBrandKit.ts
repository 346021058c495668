import { useSyncExternalStore } from 'react'
import { localText, readJson } from '~/packages/db/textStore'

type ActiveKit = { activeBrandKitId: string | null; brandKitEnabled: boolean }

const storedKey = 'zorvex:brand_kit'
const changed = 'zorvex:brand-kit-changed'
const none: ActiveKit = { activeBrandKitId: null, brandKitEnabled: false }

const write = (next: Partial<ActiveKit>) => {
  localText.set(storedKey, JSON.stringify({ ...read(), ...next }))
  window.dispatchEvent(new Event(changed))
}
const read = (): ActiveKit => ({ ...none, ...readJson<Partial<ActiveKit>>(localText.get(storedKey)) })

function subscribe(wake: () => void): () => void {
  for (const event of [changed, 'storage']) window.addEventListener(event, wake)
  return () => {
    for (const event of [changed, 'storage']) window.removeEventListener(event, wake)
  }
}

const actions = {
  setActiveBrandKitId: (activeBrandKitId: string | null) => write({ activeBrandKitId }),
  setBrandKitEnabled: (brandKitEnabled: boolean) => write({ brandKitEnabled }),
  toggleBrandKit: () => write({ brandKitEnabled: !read().brandKitEnabled }),
  activateKit: (activeBrandKitId: string) => write({ activeBrandKitId, brandKitEnabled: true }),
  deactivateKit: () => write(none),
}

/** The kit that this browser works with, in all editors and tabs. */
export function useActiveBrandKit() {
  const stored = useSyncExternalStore(subscribe, () => localText.get(storedKey))
  return { ...none, ...readJson<Partial<ActiveKit>>(stored), ...actions }
}
