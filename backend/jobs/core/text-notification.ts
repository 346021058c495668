import * as v from 'valibot'
import { promptJob } from '~/backend/server/jobs/job'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { takeText } from '~/backend/server/outbox/takeText'
import { numberOfPerson, type PersonPhone } from '~/backend/server/outbox/textNumber'

type News = PersonPhone & { workspace_id: string; title: string; message: string | null }

/** Tells a person of something new by text message, if they have given a number. */
export default promptJob(v.object({ notification_id: v.string() }), ({ notification_id }, { finish }) =>
  finish(async (sql) => {
    if (!process.env.TEXTS_ADDRESS) return
    const [news] = await sql.query<News>(
      `select n.workspace_id, n.title, n.message, p.phone, nullif(p.phone_country_code, '') as prefix, nullif(p.country, '') as country
       from notifications n join profiles p on p.user_id = n.user_id where n.id = $1 and not n.is_read and p.phone <> ''`,
      [notification_id],
    )
    if (!news) return
    const { workspace_id, title, message } = news
    const to = numberOfPerson(news)
    if (!to) return
    // Above the limit it waits for the next try of this job.
    await takeText(sql, 'news', workspace_id, to)
    await sendMessage(sql, {
      kind: 'text',
      to,
      text: [title, message].filter(Boolean).join('\n'),
      link: { label: 'Open', href: `/catch-up?notice=${notification_id}` },
    })
  }),
)
