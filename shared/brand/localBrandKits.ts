import { useSyncExternalStore } from 'react'
import { localText, readJson } from '~/packages/db/textStore'

/** A kit of somebody who is not signed in. It stays in this browser. */
export type LocalBrandKit = {
  id: string
  workspaceId: 'local'
  name: string
  colors: { name: string; value: string; role: string }[]
  fonts: string[]
  createdAt: string
  updatedAt: string
}

const storedKey = 'zorvex:local_brand_kits'
const changed = 'zorvex:local-brand-kits-changed'

const read = () => readJson<LocalBrandKit[]>(localText.get(storedKey)) ?? []

function write(kits: LocalBrandKit[]): void {
  if (kits.length > 0) localText.set(storedKey, JSON.stringify(kits))
  else localText.remove(storedKey)
  window.dispatchEvent(new Event(changed))
}

export const localKits = {
  get: read,
  create(name: string): LocalBrandKit {
    const now = new Date()
    const times = { createdAt: now.toISOString(), updatedAt: now.toISOString() }
    const kit: LocalBrandKit = {
      id: `local-${now.getTime()}`,
      workspaceId: 'local',
      name,
      colors: [],
      fonts: [],
      ...times,
    }
    write([...read(), kit])
    return kit
  },
  update(kit: LocalBrandKit): LocalBrandKit {
    const next = { ...kit, updatedAt: new Date().toISOString() }
    write(read().map((one) => (one.id === kit.id ? next : one)))
    return next
  },
  remove: (id: string) => write(read().filter((one) => one.id !== id)),
}

function subscribe(wake: () => void): () => void {
  for (const event of [changed, 'storage']) window.addEventListener(event, wake)
  return () => {
    for (const event of [changed, 'storage']) window.removeEventListener(event, wake)
  }
}

export function useLocalBrandKits(): LocalBrandKit[] {
  const stored = useSyncExternalStore(subscribe, () => localText.get(storedKey))
  return readJson<LocalBrandKit[]>(stored) ?? []
}
