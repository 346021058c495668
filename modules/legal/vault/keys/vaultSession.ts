import type { OpenedUserKeys } from '~/packages/core/vault/vaultKeys'
import { onLoggingOut } from '~/packages/core/identity/signOut'
import { getCurrentWorkspaceId } from '~/packages/core/workspace/currentWorkspace'
import { getOmnarSession, onSessionChange } from '~/packages/db/sessionStore'

export type CollectionKey = {
  /** Null where the one that is stored does not open for this person. */
  key: CryptoKey | null
  version: number
  /** As it was stored, to know a new one by it. */
  wrapped: string
}

export type OpenVault = OpenedUserKeys & {
  workspaceId: string
  userId: string
  keys: ReadonlyMap<string, CollectionKey>
}

/** After so long without a hand on the page nobody may be at the desk any more. */
const longestRest = 15 * 60_000

/** What is unlocked lives here and nowhere else, so that it goes with the page. */
let vault: OpenVault | undefined
let watching: AbortController | undefined
let lastUse = 0
const listeners = new Set<() => void>()

export const getOpenVault = (): OpenVault | undefined => vault

export function onVaultChange(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

function change(next: OpenVault | undefined): void {
  vault = next
  for (const listener of listeners) listener()
}

export function lockVault(): void {
  if (!vault) return
  watching?.abort()
  change(undefined)
}

function lockAfterRest(): void {
  if (Date.now() - lastUse >= longestRest) lockVault()
}

function lockElsewhere(): void {
  if (vault?.workspaceId !== getCurrentWorkspaceId() || vault.userId !== getOmnarSession()?.user_id) lockVault()
}

function noteUse(): void {
  // A machine that slept knows nothing of the time meanwhile until somebody touches it.
  lockAfterRest()
  lastUse = Date.now()
}

function watch(): AbortController {
  const controller = new AbortController()
  const options = { signal: controller.signal, capture: true, passive: true }
  for (const event of ['pointerdown', 'keydown', 'wheel']) window.addEventListener(event, noteUse, options)
  window.addEventListener('focus', lockAfterRest, options)
  document.addEventListener('visibilitychange', lockAfterRest, options)
  // The browser may bring a page back as it was left.
  window.addEventListener('pagehide', lockVault, options)
  const clock = setInterval(lockAfterRest, 15_000)
  const ends = [onLoggingOut(lockVault), onSessionChange(lockElsewhere), () => clearInterval(clock)]
  controller.signal.addEventListener('abort', () => ends.forEach((end) => end()))
  return controller
}

export function openVault(opened: Omit<OpenVault, 'keys'>): void {
  lockVault()
  lastUse = Date.now()
  watching = watch()
  change({ ...opened, keys: new Map() })
}

/** Adds keys to the vault for which they were opened, unless that is locked by now. */
export function keepCollectionKeys({ privateKey }: OpenVault, keys: Map<string, CollectionKey>): void {
  if (vault?.privateKey !== privateKey || keys.size === 0) return
  const newer = [...keys].filter(([id, { version }]) => version >= (vault?.keys.get(id)?.version ?? 0))
  change({ ...vault, keys: new Map([...vault.keys, ...newer]) })
}
