import { keyMark, seal } from '~/backend/server/connections/seal'
import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { takePlatformKeys } from '~/backend/server/platformKeys/followPlatformKeys'

type Key = { name: string; value: string | null; person: string; description?: string | null }

/** Seals a key and has this server use it at once; the others follow. Without a value it is taken away. */
export async function keepPlatformKey({ asService, backend }: FunctionCall, key: Key): Promise<void> {
  const { name, value, person, description = null } = key
  const sealed = value === null ? null : seal(backend.secrets, name, { value })
  const values = [name, sealed, keyMark(backend.secrets), person, description]
  await asService((sql) => sql.query('select internal.keep_platform_key($1, $2, $3, $4, $5)', values))
  await takePlatformKeys(backend)
}
