import type { QueryClient, QueryKey } from '@tanstack/react-query'
import { changeOffline, findOffline, type OfflineSnapshot, readOffline } from './offlineDatabase'
import { forgetRecords } from '~/packages/core/workspace/recentRecords'
import { currentOrigin, isOwn } from './writeQueue'

type NewSnapshot = Pick<OfflineSnapshot, 'id' | 'queryKey' | 'data'> & { maxAge: number }

export async function writeSnapshot({ id, queryKey, data, maxAge }: NewSnapshot): Promise<void> {
  const createdAt = Date.now()
  const bytes = new TextEncoder().encode(JSON.stringify(data)).length
  const snapshot = { id, ...currentOrigin(), queryKey, data, bytes, createdAt, expiresAt: createdAt + maxAge }
  await changeOffline(['snapshots'], ({ snapshots }) => snapshots.put(snapshot))
}

const week = 7 * 86_400_000

/** Keeps what a list has just read, under the id of its offline source, so that it also opens without a connection. */
export async function keepForOffline<Data>(id: string, queryKey: QueryKey, read: Promise<Data>): Promise<Data> {
  const data = await read
  // A browser without room shows the list all the same.
  void writeSnapshot({ id, queryKey, data, maxAge: week }).catch(() => undefined)
  return data
}

/** What was kept under an id for this person. */
export async function readSnapshot<Data>(id: string): Promise<Data | undefined> {
  const found = await findOffline('snapshots', id)
  return found && isOwn(found) && found.expiresAt > Date.now() ? (found.data as Data) : undefined
}

/** Gives pages without a connection what was downloaded for them. Data that a page holds already is newer. */
export async function showSnapshots(queryClient: QueryClient): Promise<void> {
  for (const { queryKey, data, createdAt, expiresAt } of (await readOffline('snapshots')).filter(isOwn)) {
    const isUseful = queryKey && expiresAt > Date.now() && queryClient.getQueryData(queryKey) === undefined
    if (isUseful) queryClient.setQueryData(queryKey, data, { updatedAt: createdAt })
  }
}

/** Drops what is too old, and what another person of this browser was allowed to see. */
export async function dropOldSnapshots(): Promise<void> {
  const old = (await readOffline('snapshots')).filter((one) => !isOwn(one) || one.expiresAt <= Date.now())
  if (old.length > 0)
    await changeOffline(['snapshots'], ({ snapshots }) => old.forEach(({ id }) => snapshots.delete(id)))
}

/** For signing out: whoever uses the browser next finds no list of this person. */
export const forgetSnapshots = (): Promise<void> => changeOffline(['snapshots'], ({ snapshots }) => snapshots.clear())

/** Whoever no longer belongs to a workspace keeps nothing of it, but for what they have not sent yet. */
export async function forgetWorkspaces(ids: string[]): Promise<void> {
  ids.forEach(forgetRecords)
  const isOfThem = ({ tenantId }: { tenantId?: string }) => tenantId !== undefined && ids.includes(tenantId)
  const lists = (await readOffline('snapshots')).filter(isOfThem)
  const read = (await readOffline('documents')).filter((one) => isOfThem(one) && (one.shared || !one.dirty))
  await changeOffline(['snapshots', 'documents'], ({ snapshots, documents }) => {
    for (const { id } of lists) snapshots.delete(id)
    for (const { id } of read) documents.delete(id)
  })
}

/** The same for what was written together with others, who have it, too. */
export async function forgetSharedWork(): Promise<void> {
  const written = (await readOffline('documents')).filter(({ shared }) => shared)
  await changeOffline(['documents'], ({ documents }) => written.forEach(({ id }) => documents.delete(id)))
}
