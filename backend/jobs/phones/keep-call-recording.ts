import * as v from 'valibot'
import { noteMissed } from '~/backend/functions/phones/provider/calls'
import { accountIn, providerLogin } from '~/backend/functions/phones/provider/providerAccount'
import { outsideAddress } from '~/backend/server/connections/sendOutside'
import { service } from '~/backend/server/database/database'
import { job } from '~/backend/server/jobs/job'
import { upload } from '~/backend/server/storage/upload'

const payload = v.object({ id: v.string(), url: v.string(), seconds: v.number(), isMessage: v.boolean() })

/** Fetches what the provider has recorded: a call, or what somebody said after the tone. */
export default job(payload, async ({ id, url, seconds, isMessage }, { asService, finish, backend }) => {
  const { protocol, hostname } = new URL(url)
  if (protocol !== 'https:' || !hostname.endsWith('.twilio.com')) throw new Error('This recording lies elsewhere')
  const [call] = await asService((sql) =>
    sql.query<{ workspace_id: string }>('select workspace_id from hub_communication_logs where id = $1', [id]),
  )
  if (!call) return
  const answer = await fetch(outsideAddress(`${url}.mp3`), {
    headers: { authorization: providerLogin(accountIn(url)) },
    signal: AbortSignal.timeout(60_000),
  })
  if (!answer.ok) throw new Error(`The recording could not be fetched: ${answer.status}`)
  const name = `${call.workspace_id}/${id}.mp3`
  const request = new Request(backend.address, {
    method: 'POST',
    headers: { 'content-type': 'audio/mpeg' },
    body: await answer.arrayBuffer(),
  })
  await upload(request, { place: { bucket: 'call-recordings', name }, caller: service, replace: true }, backend)
  await finish(async (sql) => {
    if (!isMessage) return sql.query('update hub_communication_logs set recording_url = $2 where id = $1', [id, name])
    await sql.query(
      `update hub_communication_logs set type = 'voicemail', status = 'voicemail_left', recording_url = $2, duration_seconds = $3 where id = $1`,
      [id, name, Math.max(1, Math.round(seconds))],
    )
    return noteMissed(sql, id, true)
  })
})
