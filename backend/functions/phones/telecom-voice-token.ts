import * as v from 'valibot'
import { requireMember } from '~/backend/functions/essentials/flow/requireMember'
import type { Sql } from '~/backend/server/database/database'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import type { PhoneCall } from './provider/calls'
import { findCaller } from './provider/heldNumbers'
import { isTelephonyOpen } from './provider/mayOrder'
import { type ServedBy, voicePass } from './provider/providerAccount'
import { telephonyOf } from './provider/telephony'

const id = v.pipe(v.string(), v.uuid())
const request = v.object({ workspaceId: id, callId: v.optional(id) })

/** A call that came in waits in its account. One that goes out needs the account that holds its number. */
async function accountOfCall(sql: Sql, workspaceId: string, callId: string): Promise<ServedBy> {
  const [known] = await sql.query<PhoneCall>(
    'select * from hub_communication_logs where id = $1 and workspace_id = $2',
    [callId, workspaceId],
  )
  if (known?.direction === 'inbound') return known.provider_account
  return (known && (await findCaller(sql, known))?.account) ?? null
}

/** Who carries the calls of this workspace, and the pass with which the browser reaches them, or one of them. */
export default edgeFunction(async (call) => {
  const { workspaceId, callId } = await readBody(call.request, request)
  const userId = await requireMember(call, workspaceId)
  const account = callId ? await call.asService((sql) => accountOfCall(sql, workspaceId, callId)) : null
  // Those without a number answer the calls of their groups. Which calls go on is decided for each of them.
  const isOpen = await isTelephonyOpen(call.backend.database, workspaceId)
  return { telephony: telephonyOf(call), isOpen, pass: voicePass(userId, account) ?? null, account }
})
