import { currentOrigin } from '~/packages/core/offline/writeQueue'
import { createTimedCache } from '~/packages/core/files/timedCache'
import type { VariationsDraft } from './variations'

const tables = createTimedCache<VariationsDraft | null>('zorvex-merge-tables', 30 * 24 * 60 * 60 * 1000)
const keyOf = (designId: string) => `${currentOrigin().userId}/${designId}`

/** The table and its matching as they were when the person left, or the page was loaded anew. */
export async function findVariations(designId: string): Promise<VariationsDraft | undefined> {
  const key = keyOf(designId)
  return (await tables.read([key])).get(key) ?? undefined
}

export const keepVariations = (designId: string, draft: VariationsDraft | undefined): Promise<void> =>
  tables.write(new Map([[keyOf(designId), draft ?? null]]))
