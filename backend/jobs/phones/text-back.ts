import * as v from 'valibot'
import { beginText } from '~/backend/functions/phones/texts/beginText'
import { promptJob } from '~/backend/server/jobs/job'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { takeRecipient, takeText } from '~/backend/server/outbox/takeText'
import { letterIn } from '~/packages/core/languages/letterIn'

/** Writes to somebody whose call nobody took, where the number says so. */
export default promptJob(v.object({ id: v.string() }), ({ id }, { finish }) =>
  finish(async (sql) => {
    const [missed] = await sql.query<{
      workspace_id: string
      number: string
      isElsewhere: boolean
      to: string
      own: string | null
      company: string
      language: string | null
    }>(
      `select l.workspace_id, n.id as number, n.provider = 'external' as "isElsewhere", l.other_number as to,
         nullif(btrim(s.sms_reply_message), '') as own, coalesce(w.brand_name, w.name) as company,
         coalesce(internal.paper_language(l.contact_id, null, null), internal.language_of(w.id)) as language
       from hub_communication_logs l join phone_numbers n on n.workspace_id = l.workspace_id and n.phone_number = l.to_number
       join phone_number_settings s on s.phone_number_id = n.id and s.auto_sms_reply join workspaces w on w.id = l.workspace_id
       where l.id = $1 and is_missed(l.type, l.direction, l.status) and l.other_number ~ '^\\+[1-9]\\d{6,14}$'`,
      [id],
    )
    if (!missed) return
    const { workspace_id, number, isElsewhere, to, own, company, language } = missed
    const { t } = letterIn(language)
    const usual = t('letters:call.missed', '{{company}}: Nobody could take your call. We get back to you.', { company })
    const text = own ?? usual
    // Whoever calls again and again gets a few of them.
    const take = isElsewhere ? takeText : takeRecipient
    const isTaken = await take(sql, 'missed callers', workspace_id, to).then(
      () => true,
      () => false,
    )
    if (!isTaken) return
    // A number at another company sends nothing from here. Texts of our own numbers are paid as they leave.
    if (isElsewhere) await sendMessage(sql, { kind: 'text', to, text, workspace_id })
    else await beginText(sql, number, to, text)
  }),
)
