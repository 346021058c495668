import * as v from 'valibot'
import { campaignLetter, type Campaign } from '~/backend/functions/marketing/letters/campaignLetter'
import { readSender } from '~/backend/functions/marketing/letters/readSender'
import { job } from '~/backend/server/jobs/job'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { sequenceHtml, type SequenceBody } from '~/packages/core/marketing/sequenceMail'

type Taken = SequenceBody &
  Pick<Campaign, 'id' | 'workspace_id' | 'subject' | 'from_email' | 'company' | 'details'> & {
    email: string
    full_name: string | null
    consent_id: string
    step_id: string
    /** Whoever began the series. */
    sent_by: string | null
  }

/** Sends somebody the next mail of their series, if they still want it, and plans the one after it. */
export default job(v.object({ enrollment_id: v.string() }), ({ enrollment_id }, { finish, backend }) =>
  finish(async (sql) => {
    const [row] = await sql.query<{ taken: Taken | null }>('select internal.take_sequence_mail($1) as taken', [
      enrollment_id,
    ])
    if (!row?.taken) return
    const { email, full_name, consent_id, step_id, sent_by, ...mail } = row.taken
    const campaign = {
      ...mail,
      html_content: sequenceHtml(mail),
      from_name: null,
      reply_to: null,
      personalization_enabled: true,
      started_by: sent_by,
    }
    const sender = await readSender(sql, backend.address, campaign, sent_by)
    const letter = await campaignLetter(
      sql,
      backend,
      { ...campaign, sender },
      {
        email,
        full_name,
        consent_id,
        letter_id: `${enrollment_id}.${step_id}`,
      },
    )
    await sendMessage(sql, letter, undefined, enrollment_id)
  }),
)
