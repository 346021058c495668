import * as v from 'valibot'
import { promptJob } from '~/backend/server/jobs/job'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { takeText } from '~/backend/server/outbox/takeText'
import { numberOfPerson, type PersonPhone } from '~/backend/server/outbox/textNumber'

type Told = PersonPhone & { workspace_id: string; caller: string; has_account: boolean }

/** Tells those of a ring group by text whom it missed, who have asked for that. */
export default promptJob(v.object({ id: v.string() }), ({ id }, { finish }) =>
  finish(async (sql) => {
    const told = await sql.query<Told>(
      `select l.workspace_id, m.member_user_id is not null as has_account, coalesce(m.member_e164, p.phone) as phone,
         nullif(p.phone_country_code, '') as prefix, nullif(p.country, '') as country,
         coalesce((select nullif(full_name, '') from hub_contacts c where c.id = l.contact_id), l.other_number) as caller
       from hub_communication_logs l
       join phone_numbers n on n.workspace_id = l.workspace_id and n.phone_number = l.to_number
       join phone_ring_group_members m on m.ring_group_id = n.route_ring_group_id and m.notify_sms
       left join profiles p on p.user_id = m.member_user_id
       where l.id = $1 and coalesce(m.member_e164, p.phone) <> '' and (m.member_user_id is null or exists (
         select from memberships s where s.workspace_id = l.workspace_id and s.user_id = m.member_user_id and is_live(s)))`,
      [id],
    )
    for (const { workspace_id, caller, has_account, ...person } of told) {
      const to = numberOfPerson(person)
      if (!to) continue
      // Whoever has got several texts in this hour gets none for this call. The others do.
      const isTaken = await takeText(sql, 'missed calls', workspace_id, to).then(
        () => true,
        () => false,
      )
      if (!isTaken) continue
      const link = has_account ? { label: 'Open', href: `/customers/calls?call=${id}` } : undefined
      await sendMessage(sql, { kind: 'text', to, text: `Missed call from ${caller}`, link })
    }
  }),
)
