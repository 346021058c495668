import { tabText } from '~/packages/db/textStore'

const key = 'activeMigrationId'
const listeners = new Set<() => void>()
let watched = tabText.get(key) ?? ''

/** The move that this tab follows; empty without one. */
export const readWatchedMigration = (): string => watched

function follow(id: string): void {
  watched = id
  for (const listener of listeners) listener()
}

/** Follows a move from now on, or none. Browsers tell only other pages of what is stored, so this one is told here. */
export function watchMigration(id: string): void {
  if (id) tabText.set(key, id)
  else tabText.remove(key)
  follow(id)
}

function hearOthers(event: StorageEvent): void {
  if (event.key === key && event.storageArea === sessionStorage) follow(event.newValue ?? '')
}

export function onWatchedMigration(listener: () => void): () => void {
  if (listeners.size === 0) window.addEventListener('storage', hearOthers)
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
    if (listeners.size === 0) window.removeEventListener('storage', hearOthers)
  }
}
