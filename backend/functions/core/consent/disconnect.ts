import { noteRemoval } from '~/backend/server/connections/noteRemoval'
import { readTokens } from '~/backend/server/connections/tokens'
import type { ConsentPlace } from './beginConsent'
import { withdrawAccess } from './withdrawAccess'

type Removed = { workspace_id: string; account_id: string | null; account_name: string | null; user_id: string | null }

/** Forgets the account here first, then at the service. Where that fails, the answer names where to do it by hand. */
export async function disconnect(place: ConsentPlace, id: string | undefined) {
  const { call, userId, provider, service, consent } = place
  if (!id) return { success: true, isWithdrawn: true }
  const tokens = await readTokens(call.backend, id)
  const removed = await call.asService(async (sql) => {
    const [row] = await sql.query<Removed>('delete from oauth_connections where id = $1 returning *', [id])
    await sql.query(
      'update notifications set is_read = true, read_at = now() where not is_read and dedupe_key like $1',
      [`connection ${id} %`],
    )
    if (row && !row.user_id) {
      const { workspace_id: workspaceId, account_name: account } = row
      await noteRemoval(sql, { workspaceId, userId, id: provider, service, account })
    }
    return row
  })
  const isWithdrawn = Boolean(
    tokens && (await withdrawAccess(place, { account: { id: removed?.account_id ?? '' }, tokens })),
  )
  return { success: true, isWithdrawn, withdrawPlace: isWithdrawn ? undefined : consent.withdrawPlace }
}
