import * as v from 'valibot'
import { promptJob } from '~/backend/server/jobs/job'
import { textsForPerson } from '~/backend/server/notices/inReadersLanguage'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { takeRecipient } from '~/backend/server/outbox/takeText'
import { normalizePhoneNumber } from '~/packages/core/contactCards/phoneNumbers'

type Waiting = { user_id: string; name: string; phone: string | null; email: string | null }

/** Each person once for a country, by their latest wish. Whoever wants a call gets one from an operator. */
const take = `
  with wishes as (
    -- The name is that of the console: in theirs people could write anything, and the platform would mail it.
    select distinct on (i.user_id) i.id, i.user_id, coalesce(r.country_name, r.country_code) as name,
      case when i.preferred_contact_method = 'text' and $2 then i.contact_phone end as phone, coalesce(i.contact_email, p.email) as email
    from phone_region_interest i join profiles p on p.user_id = i.user_id
    join platform_telecom_regions r on r.country_code = i.country_code and r.is_enabled
    where i.country_code = $1 and i.told_at is null and i.preferred_contact_method is distinct from 'call'
    order by i.user_id, i.created_at desc
  ), told as (
    update phone_region_interest i set told_at = now() from wishes w
    where i.user_id = w.user_id and i.country_code = $1 and i.told_at is null and i.preferred_contact_method is distinct from 'call'
  )
  select user_id, name, phone, email from wishes`

/** Tells those who asked for telephone numbers of a country that there are some now. */
export default promptJob(v.object({ country: v.string() }), ({ country }, { finish }) =>
  finish(async (sql) => {
    for (const { user_id, name, phone, email } of await sql.query<Waiting>(take, [
      country,
      Boolean(process.env.TEXTS_ADDRESS),
    ])) {
      // oxlint-disable-next-line no-await-in-loop -- a few people wait for one country
      const t = await textsForPerson(sql, user_id)
      const text = t('calls:region.hasNumbers', 'Telephone numbers are available now: {{country}}', { country: name })
      const link = { label: t('calls:region.choose', 'Choose a number'), href: '/customers/calls/numbers' }
      const to = phone && normalizePhoneNumber(phone, '')
      // Many accounts may name one number. Past its limit they get a mail.
      const isLeft =
        to &&
        // oxlint-disable-next-line no-await-in-loop -- one transaction takes one after the other
        (await takeRecipient(sql, 'platform', 'regions', to).then(
          () => true,
          () => false,
        ))
      // oxlint-disable-next-line no-await-in-loop
      if (to && isLeft) await sendMessage(sql, { kind: 'text', to, text, link })
      // oxlint-disable-next-line no-await-in-loop
      else if (email) await sendMessage(sql, { kind: 'mail', to: email, subject: text, text, link, isOfPlatform: true })
    }
  }),
)
