/*
 * Looks up a workspace deletion by the hash of its mailed token and, once confirmed, moves the
 * request on from 'sent' and queues the job that deletes the workspace. The lookup runs as the
 * caller, so a token that the caller may not see is answered like an unknown one. The changes run
 * together through asService.
 */
import { createHash } from 'node:crypto'
import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'

const wish = v.object({ token: v.string(), confirm: v.optional(v.boolean(), false) })

type Asked = {
  workspace_id: string
  name: string
  mode: 'standard' | 'gdpr_immediate'
  status: 'sent' | 'scheduled' | 'deleting'
  delete_at: string | null
}

/** Says what a mailed link would delete; with `confirm` it does so. Mail programs follow links, but press no buttons. */
export default edgeFunction(async ({ request, userId, asCaller, asService }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { token, confirm } = await readBody(request, wish)
  const hash = createHash('sha256').update(token).digest('hex')
  // Expiry counts only while a request is still 'sent', so the link of a confirmed one keeps
  // showing its state.
  const read = () =>
    asCaller((sql) =>
      sql.query<Asked>(
        `select r.workspace_id, w.name, r.mode, r.status, r.delete_at
         from workspace_deletion_requests r join workspaces w on w.id = r.workspace_id
         where r.token_hash = $1 and (r.expires_at > now() or r.status <> 'sent')`,
        [hash],
      ),
    )
  const [asked] = await read()
  if (!asked) throw new FunctionProblem(404, 'This link no longer works')
  // Confirming twice changes nothing: the second call finds 'scheduled' or 'deleting' and gets
  // that back, with delete_at unmoved.
  if (!confirm || asked.status !== 'sent') return asked
  const isImmediate = asked.mode === 'gdpr_immediate'
  return asService(async (sql) => {
    // The status is tested again here, because the request may have changed since it was read.
    // Then no row comes back and the caller gets 409.
    const [confirmed] = await sql.query<Pick<Asked, 'status' | 'delete_at'>>(
      `update workspace_deletion_requests set status = $3, delete_at = now() + $2::interval
       where token_hash = $1 and status = 'sent' returning status, delete_at`,
      [hash, isImmediate ? '0' : '30 days', isImmediate ? 'deleting' : 'scheduled'],
    )
    if (!confirmed?.delete_at) throw new FunctionProblem(409, 'This deletion was cancelled')
    const { workspace_id } = asked
    // Nobody works in it from now on, however long the rest takes.
    if (isImmediate) {
      await sql.query(`update workspaces set deleted_at = now(), deleted_by = $2 where id = $1`, [workspace_id, userId])
    }
    await runLater(sql, 'delete-workspace', { workspace_id }, { at: confirmed.delete_at, key: workspace_id })
    return { ...asked, ...confirmed }
  })
})
