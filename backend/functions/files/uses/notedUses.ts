import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { noteUses } from './noteUses'

type Noted = { uses: string[]; is_stale: boolean }

const noted = 'select uses, is_stale from brand_asset_uses where record_id = $1 and relation = $2'

/**
 * What a project or a template shows, as it was noted when it was saved: nobody who looks at it waits until its content was read,
 * except within the first seconds.
 */
export async function notedUses(call: FunctionCall, table: string, id: string) {
  const read = async () => (await call.asService((sql) => sql.query<Noted>(noted, [id, table])))[0]
  let found = await read()
  if (found?.is_stale) {
    // What takes too long there is not the fault of who looks at it.
    await call.backend.workOn?.(`design ${id}`)
    await noteUses(call, id)
    found = await read()
  }
  const uses = found?.uses ?? []
  const named = (kind: string) => uses.flatMap((use) => (use.startsWith(kind) ? use.slice(kind.length) : []))
  return {
    /** The keys of the files that it shows. */
    files: named('file:'),
    /** And of those that may take their place. */
    offered: named('offered:'),
    hasNotes: uses.includes('notes'),
  }
}
