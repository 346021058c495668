import { repeatedJob } from '~/backend/server/jobs/job'
import { sendMessage } from '~/backend/server/outbox/sendMessage'

type Unread = { to: string; titles: string[]; texts: string[] }

/** What was left unread for an hour, by person, unless they want no mail of its kind or are to be left alone now. */
const waiting = `
  with told as (
    update notifications n set mailed_at = now()
    where n.mailed_at is null and not n.is_read
      and n.created_at between now() - interval '1 day' and now() - interval '1 hour'
      and n.type in ('dm_message', 'chat_mention', 'broadcast_mention')
      and not exists (select from internal.news_wishes(n.user_id) where category = news_kind(n.type) and not email)
      and not internal.is_quiet(n.user_id)
      and (n.details ->> 'channel_id' is null or internal.reads_channel(n.user_id, (n.details ->> 'channel_id')::uuid))
    returning n.user_id, n.title, n.message, n.created_at
  )
  select u.email as to, array_agg(told.title order by told.created_at) as titles,
    array_agg(coalesce(told.message, '') order by told.created_at) as texts
  from told join auth.users u on u.id = told.user_id group by u.id, u.email`

/** One mail to each person whom somebody has written to, about all that waits for them. */
export default repeatedJob(10, ({ finish, backend }) =>
  finish(async (sql) => {
    for (const { to, titles, texts } of await sql.query<Unread>(waiting)) {
      const [first = ''] = titles
      // oxlint-disable-next-line no-await-in-loop -- one transaction takes one after the other
      await sendMessage(sql, {
        kind: 'mail',
        to,
        subject: titles.length === 1 ? first : `${first}, and ${titles.length - 1} more`,
        text: [
          ...titles.map((title, index) => [title, texts[index]].filter(Boolean).join('\n')),
          'Which mails you get, you choose under Settings › Notifications.',
        ].join('\n\n'),
        link: { label: 'Open the chat', href: `${backend.address}/chat` },
      })
    }
  }),
)
