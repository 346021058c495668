import type { Backend } from '~/backend/server/backend'
import type { Caller } from '~/backend/server/database/database'
import { signFile, signReader } from './fileLinks'
import { badRequest } from './storageProblem'

type SignRequest = { bucket: string; names: string[]; seconds: number; caller: Caller }

/**
 * Links that read files for a while, below `/storage/v1`; null where the caller sees no such file. Those of somebody who looks
 * at a workspace for support end with that look.
 */
export async function signFiles(
  { bucket, names, seconds, caller }: SignRequest,
  backend: Backend,
): Promise<(string | null)[]> {
  if (!(seconds > 0)) throw badRequest('expiresIn must be a number of seconds')
  const rows = await backend.database.transaction(caller, (sql) =>
    sql.query<{ name: string }>('select name from storage.objects where bucket_id = $1 and name = any($2)', [
      bucket,
      names,
    ]),
  )
  const visible = new Set(rows.map((row) => row.name))
  const tokenOf = (name: string) =>
    caller.claims.support_view
      ? signReader({ bucket, name }, seconds, backend.secrets, caller)
      : signFile({ bucket, name }, seconds, backend.secrets)
  return names.map((name) => {
    if (!visible.has(name)) return null
    return `/object/sign/${bucket}/${name}?token=${tokenOf(name)}`
  })
}
