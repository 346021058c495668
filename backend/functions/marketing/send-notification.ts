import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { sharedLimiter } from '~/backend/server/limiter'
import { textsForPerson } from '~/backend/server/notices/inReadersLanguage'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { grantAgreementWish, sendGrantAgreement } from '~/backend/functions/legal/signing/sendGrantAgreement'
import { writeToSlack } from './ads/alerts'

const adTest = v.object({
  test: v.literal(true),
  workspace_id: v.pipe(v.string(), v.uuid()),
  channel: v.picklist(['email', 'slack']),
  slack_webhook_url: v.optional(v.pipe(v.string(), v.maxLength(500)), ''),
})

const tests = sharedLimiter('ad alerts', 20, 3_600_000)

/** Mails a holder of shares their agreement, or sends a test alert about ads: mail to whoever asks, Slack to the address in the settings. */
export default edgeFunction(async (call) => {
  const wish = await readBody(call.request, v.union([adTest, grantAgreementWish]))
  if ('source' in wish) return sendGrantAgreement(call, wish)
  const { userId, asCaller, asService, backend } = call
  const { workspace_id, channel, slack_webhook_url } = wish
  const [admin] = await asCaller((sql) =>
    sql.query(`select where $1 in (select my_workspaces('marketing', 'manage'))`, [workspace_id]),
  )
  if (!admin || !userId) throw new FunctionProblem(403, 'Only ad admins can change the safety settings')
  if (!(await tests.take(backend.database, userId))) {
    throw new FunctionProblem(429, 'You have sent many tests. Try again in an hour')
  }
  const t = await asService((sql) => textsForPerson(sql, userId))
  const text = t('marketing:alerts.test', 'This is a test. Alerts about your ads arrive here.')
  if (channel === 'slack') {
    await writeToSlack(slack_webhook_url, text)
    return { success: true }
  }
  const email = await asService(async (sql) => {
    const [person] = await sql.query<{ email: string }>('select email from auth.users where id = $1', [userId])
    const subject = t('marketing:alerts.testSubject', 'Test alert about ads')
    if (person) await sendMessage(sql, { kind: 'mail', to: person.email, subject, text })
    return person?.email
  })
  return { success: email !== undefined }
})
