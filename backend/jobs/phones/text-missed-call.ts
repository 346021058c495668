import * as v from 'valibot'
import { promptJob } from '~/backend/server/jobs/job'
import { textsFor } from '~/backend/server/notices/inReadersLanguage'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { takeText } from '~/backend/server/outbox/takeText'
import { numberOfPerson, type PersonPhone } from '~/backend/server/outbox/textNumber'

type Told = PersonPhone & { workspace_id: string; caller: string; has_account: boolean; locale: string | null }

/** Tells those of a ring group by text whom it missed, who have asked for that. */
export default promptJob(v.object({ id: v.string() }), ({ id }, { finish }) =>
  finish(async (sql) => {
    const told = await sql.query<Told>(
      `select l.workspace_id, m.member_user_id is not null as has_account, coalesce(m.member_e164, p.phone) as phone,
         nullif(p.phone_country_code, '') as prefix, nullif(p.country, '') as country,
         coalesce((select nullif(full_name, '') from hub_contacts c where c.id = l.contact_id), l.other_number) as caller,
         coalesce(p.locale, internal.language_of(l.workspace_id)) as locale
       from hub_communication_logs l
       join phone_numbers n on n.workspace_id = l.workspace_id and n.phone_number = l.to_number
       join phone_ring_group_members m on m.ring_group_id = n.route_ring_group_id and m.notify_sms
       left join profiles p on p.user_id = m.member_user_id
       where l.id = $1 and coalesce(m.member_e164, p.phone) <> '' and (m.member_user_id is null or exists (
         select from memberships s where s.workspace_id = l.workspace_id and s.user_id = m.member_user_id and is_live(s)))`,
      [id],
    )
    for (const { workspace_id, caller, has_account, locale, ...person } of told) {
      const to = numberOfPerson(person)
      if (!to) continue
      // Whoever has got several texts in this hour gets none for this call. The others do.
      const isTaken = await takeText(sql, 'missed calls', workspace_id, to).then(
        () => true,
        () => false,
      )
      if (!isTaken) continue
      const t = textsFor({ locale })
      const link = has_account ? { label: t('common:open', 'Open'), href: `/customers/calls?call=${id}` } : undefined
      const text = t('notices:missedCall', 'Missed call from {{name}}', { name: caller })
      await sendMessage(sql, { kind: 'text', to, text, link, workspace_id })
    }
  }),
)
