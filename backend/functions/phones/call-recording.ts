import { service } from '~/backend/server/database/database'
import { edgeFunction, type FunctionCall, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { download } from '~/backend/server/storage/download'
import type { StoredObject } from '~/backend/server/storage/storedObject'
import { upload } from '~/backend/server/storage/upload'

/**
 * Takes the sound of a call from the member who made it, where their number has its calls recorded. A browser that was closed
 * without a connection sends it once it is opened again.
 */
async function keepRecording({ request, userId, asService, backend }: FunctionCall, callId: string) {
  const [call] = await asService((sql) =>
    sql.query<{ workspace_id: string }>(
      `select l.workspace_id from hub_communication_logs l join user_phone_numbers n on n.workspace_id = l.workspace_id
         and n.phone_number = case l.direction when 'inbound' then l.to_number else l.from_number end and n.records_calls
       where l.id::text = $1 and l.created_by = $2 and l.type = 'call' and l.answered_at > now() - interval '30 days' and l.recording_url is null`,
      [callId, userId],
    ),
  )
  if (!call) throw new FunctionProblem(403, 'This call is not recorded')
  const name = `${call.workspace_id}/${callId}.webm`
  await upload(request, { place: { bucket: 'call-recordings', name }, caller: service, replace: true }, backend)
  await asService((sql) =>
    sql.query('update hub_communication_logs set recording_url = $2 where id = $1', [callId, name]),
  )
  return { isDone: true }
}

/** What a member said after the tone, where the person they called did not answer. It comes again where an answer was lost. */
async function keepMessage({ request, userId, asService, backend }: FunctionCall, callId: string, seconds: number) {
  const [call] = await asService((sql) =>
    sql.query<{ workspace_id: string }>(
      `select workspace_id from hub_communication_logs where id::text = $1 and created_by = $2 and type = 'call' and direction = 'outbound'
         and status in ('no_answer', 'voicemail_left') and twilio_sid is null and metadata is null and created_at > now() - interval '15 minutes'`,
      [callId, userId],
    ),
  )
  if (!call) throw new FunctionProblem(404, 'Nobody can take a message there')
  const name = `${call.workspace_id}/${callId}.webm`
  await upload(request, { place: { bucket: 'call-recordings', name }, caller: service, replace: true }, backend)
  const length = Math.max(1, Math.min(600, Math.round(seconds) || 1))
  await asService((sql) =>
    sql.query(
      `update hub_communication_logs set status = 'voicemail_left', recording_url = $2, duration_seconds = $3 where id = $1`,
      [callId, name, length],
    ),
  )
  return { isDone: true }
}

/** The sound of a call, for members of its workspace: `call-recording?recording=<recording_url of the call>`. */
export default edgeFunction(async (call) => {
  const { request, asCaller, asService, backend } = call
  const url = new URL(request.url)
  const recorded = url.searchParams.get('call')
  const message = url.searchParams.get('message')
  if (request.method === 'POST' && recorded && message) return keepMessage(call, recorded, Number(message))
  if (request.method === 'POST' && recorded) return keepRecording(call, recorded)
  const name = url.searchParams.get('recording') ?? ''
  // Whoever writes a call could name any file; only those in the folder of its workspace belong to it.
  const [known] = await asCaller((sql) =>
    sql.query(
      `select from hub_communication_logs where recording_url = $1 and split_part($1, '/', 1) = workspace_id::text limit 1`,
      [name],
    ),
  )
  const [file] = await asService((sql) =>
    sql.query<StoredObject>(`select * from storage.objects where bucket_id = 'call-recordings' and name = $1`, [name]),
  )
  if (!known || !file) throw new FunctionProblem(404, 'This recording no longer exists')
  const answer = download(request, url, file, false, backend.files)
  // The address is the same for whoever signs in next on this browser.
  answer.headers.set('cache-control', 'no-store')
  return answer
})
