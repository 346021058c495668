import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { perMinute } from '~/backend/server/links/openLink'
import { newVisit, noteEntry } from './signLinks/visits'
import { codeHash } from './signLinks/codeHash'

const tries = perMinute(30)
const body = v.object({
  submissionId: v.pipe(v.string(), v.uuid()),
  /** Known to the browser alone that asked for the code, so that nobody else uses up its tries. */
  codeId: v.pipe(v.string(), v.uuid()),
  code: v.pipe(v.string(), v.trim(), v.maxLength(20)),
  name: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(254)),
  /** Only whoever has the code can agree for this mailbox: others may have typed its address before. */
  consentGiven: v.literal(true),
  timezone: v.optional(v.pipe(v.string(), v.maxLength(100))),
  deviceInfo: v.optional(v.pipe(v.string(), v.maxLength(400))),
})

/** Each try counts, also a wrong one. */
const take = `
  update internal.sign_link_mailed_codes c set tries = tries + 1
  from inkvalor_powerform_submissions s join inkvalor_powerforms f on f.id = s.powerform_id
  where c.submission_id = $1 and c.id = $2 and s.id = c.submission_id and c.sent_at > now() - interval '10 minutes' and c.tries < 5
    and f.status = 'published' and coalesce(f.expires_at > now() - interval '1 day', true)
  returning c.code_hash, c.tries`

/** Checks the code from the mail. The browser that knows it gets a secret, by which it goes on. */
export default edgeFunction(async (call) => {
  const { submissionId, codeId, code, name, timezone, deviceInfo } = await readBody(call.request, body)
  if (!tries.take(`${submissionId} ${call.from}`)) throw new FunctionProblem(429, 'Too many requests. Wait a minute')
  return call.asService(async (sql) => {
    const [asked] = await sql.query<{ code_hash: string; tries: number }>(take, [submissionId, codeId])
    if (!asked) return { success: false, isOver: true }
    if (asked.code_hash !== codeHash(call, submissionId, code)) return { success: false, isOver: asked.tries >= 5 }
    await sql.query('delete from internal.sign_link_mailed_codes where submission_id = $1', [submissionId])
    // From now on this person has the document before them that is published today.
    await sql.query(
      `update inkvalor_powerform_submissions s set status = 'in_progress', verified_at = now(), signer_name = $2,
         consent_at = now(), timezone = $3, device_info = $4, version_id = coalesce(s.version_id, f.version_id)
       from inkvalor_powerforms f where s.id = $1 and f.id = s.powerform_id and s.status <> 'completed'`,
      [submissionId, name, timezone ?? null, deviceInfo ?? null],
    )
    await noteEntry(sql, call, submissionId, 'verified', 'Email address confirmed')
    return { success: true, visit: await newVisit(sql, submissionId) }
  })
})
