import { localText, readJson } from '~/packages/db/textStore'

export type RecentRecord = { kind: string; id: string; name: string }

const keyOf = (workspaceId: string) => `zorvex:recent_records:${workspaceId}`

/** What this person opened last in the workspace, the latest first. */
export const recentRecords = (workspaceId: string): RecentRecord[] =>
  readJson<RecentRecord[]>(localText.get(keyOf(workspaceId))) ?? []

/** Called by the page of a record, so that the command palette opens with it. */
export function rememberRecord(workspaceId: string, record: RecentRecord): void {
  const others = recentRecords(workspaceId).filter(({ kind, id }) => kind !== record.kind || id !== record.id)
  localText.set(keyOf(workspaceId), JSON.stringify([record, ...others].slice(0, 6)))
}

/** Whoever no longer belongs to a workspace finds no names of its records. */
export const forgetRecords = (workspaceId: string): void => localText.remove(keyOf(workspaceId))
