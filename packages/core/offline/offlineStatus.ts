import { deleteCaches } from '~/packages/core/boot/freshStart'
import { changeOffline, type OfflineSnapshot, offlineStores, readOffline } from './offlineDatabase'
import { onlineMonitor } from './onlineMonitor'
import { tellQueueChange } from './queueChanges'
import { isOwn } from './writeQueue'

/** The person's own rows of a store; none when it cannot be read. */
const ownRows: typeof readOffline = async (name) => (await readOffline(name).catch(() => [])).filter(isOwn)

const tenantOfSnapshot = ({ id, tenantId }: OfflineSnapshot) => tenantId ?? id.split(':')[1] ?? ''

async function readAll() {
  const [mutations, uploads, documents, usage, snapshots] = await Promise.all([
    ownRows('mutations'),
    ownRows('uploads'),
    ownRows('documents'),
    ownRows('usage'),
    ownRows('snapshots'),
  ])
  return { mutations, uploads, documents, usage, snapshots }
}

async function storageEstimate() {
  const { usage, quota } = await navigator.storage.estimate()
  return { usage, quota, ...(usage && quota && { percent: (usage / quota) * 100 }) }
}

export type OfflineStatus = Awaited<ReturnType<typeof getOfflineStatus>>

/** What waits in this browser, what was given up, and how much room it takes. */
export async function getOfflineStatus() {
  const [{ mutations, uploads, usage }, estimate] = await Promise.all([readAll(), storageEstimate().catch(() => null)])
  const isPending = ({ deadLetter }: { deadLetter?: 1 }) => !deadLetter
  return {
    online: onlineMonitor.online,
    pendingMutations: mutations.filter(isPending).length,
    pendingUploads: uploads.filter(isPending).length,
    pendingUsageEvents: usage.length,
    deadLetterCount: [...mutations, ...uploads].filter(({ deadLetter }) => deadLetter).length,
    storageEstimate: estimate,
  }
}

export type TenantOfflineSummary = Awaited<ReturnType<typeof getTenantOfflineSummary>>

export async function getTenantOfflineSummary(tenantId: string) {
  const { mutations, uploads, documents, usage, snapshots } = await readAll()
  const count = (rows: { tenantId: string }[]) => rows.filter((row) => row.tenantId === tenantId).length
  const entries = snapshots
    .filter((snapshot) => tenantOfSnapshot(snapshot) === tenantId)
    .sort((a, b) => b.createdAt - a.createdAt)
  return {
    tenantId,
    pendingMutations: count(mutations),
    pendingUploads: count(uploads),
    pendingUsageEvents: count(usage),
    documents: count(documents),
    entries,
    totalBytes: entries.reduce((sum, { bytes }) => sum + bytes, 0),
  }
}

/** The workspaces that have anything in this browser. */
export async function listOfflineTenants(): Promise<string[]> {
  const { snapshots, ...queues } = await readAll()
  const ids = [
    ...Object.values(queues).flatMap((rows) => rows.map(({ tenantId }) => tenantId)),
    ...snapshots.map(tenantOfSnapshot),
  ]
  return [...new Set(ids)].filter(Boolean)
}

/** In one step. What other people of this browser have not sent yet stays. */
async function deleteOwn(isChosen: (tenantId: string) => boolean): Promise<void> {
  const { snapshots, ...queues } = await readAll()
  await changeOffline(offlineStores, (stores) => {
    for (const name of ['mutations', 'uploads', 'documents', 'usage'] as const) {
      for (const { id, tenantId } of queues[name]) if (isChosen(tenantId)) stores[name].delete(id)
    }
    for (const one of snapshots) if (isChosen(tenantOfSnapshot(one))) stores.snapshots.delete(one.id)
  })
  tellQueueChange()
}

/** Drops everything the person has in this browser for work without a connection, and all downloaded files. */
export async function clearAllOfflineData(): Promise<void> {
  await deleteOwn(() => true)
  await deleteCaches('all')
}

/** Drops what one workspace has here. Its queued changes are never sent. */
export async function purgeTenantOfflineData(tenantId: string): Promise<void> {
  if (tenantId) await deleteOwn((id) => id === tenantId)
}
