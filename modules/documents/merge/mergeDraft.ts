import { createTimedCache } from '~/packages/core/files/timedCache'
import { currentOrigin } from '~/packages/core/offline/writeQueue'
import type { MergeMatching } from '~/shared/merging/matchColumns'
import type { MergeTable } from '~/shared/merging/mergeTable'

export type MergeStepName = 'table' | 'fields' | 'preview' | 'make'

export type MergeDraft = {
  table: MergeTable
  fileName?: string
  matching: MergeMatching
  step: MergeStepName
  /** Of the document with all letters: made again after a lost answer, it is the same. */
  documentId: string
}

const tables = createTimedCache<MergeDraft | null>('zorvex-letter-tables', 30 * 24 * 60 * 60 * 1000)
const keyOf = (documentId: string) => `${currentOrigin().userId}/${documentId}`

/** The table as it was when the person left, or the page was loaded anew. */
export async function findMerge(documentId: string): Promise<MergeDraft | undefined> {
  const key = keyOf(documentId)
  return (await tables.read([key])).get(key) ?? undefined
}

export const keepMerge = (documentId: string, draft: MergeDraft): Promise<void> =>
  tables.write(new Map([[keyOf(documentId), draft]]))
