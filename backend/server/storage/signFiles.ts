import type { Backend } from '~/backend/server/backend'
import type { Caller } from '~/backend/server/database/database'
import { type Reader, signFile, signReader, withoutSession } from './fileLinks'
import { badRequest } from './storageProblem'

type SignRequest = {
  bucket: string
  names: string[]
  seconds: number
  caller: Caller
  /** Who gets the links, where they see the files only by a record that shows them. */
  reader?: Reader
  /** Whether nobody is asked within the first day. */
  isForPage?: boolean
}

const day = 24 * 3600

/**
 * Links that read files for a while, below `/storage/v1`; null where the caller sees no such file. Those that hold longer than
 * a day name the person, whose right is asked for at each visit. Those of somebody who looks at a workspace for support end
 * with that look, and those of a visitor with the link that they came by.
 */
export async function signFiles(
  { bucket, names, seconds, caller, reader = { caller }, isForPage }: SignRequest,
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
  const isVisit = Boolean(reader.caller.claims.support_view) || reader.opener?.relation === 'share_links'
  const lasting = isVisit
    ? reader
    : { ...reader, caller: withoutSession(reader.caller), ...(isForPage && { openUntil: Date.now() / 1000 + day }) }
  const tokenOf = (name: string) =>
    isVisit || (seconds > day && reader.caller.role !== 'service_role')
      ? signReader({ bucket, name }, seconds, backend.secrets, lasting)
      : signFile({ bucket, name }, Math.min(seconds, day), backend.secrets)
  return names.map((name) => {
    if (!visible.has(name)) return null
    return `/object/sign/${bucket}/${name}?token=${tokenOf(name)}`
  })
}
