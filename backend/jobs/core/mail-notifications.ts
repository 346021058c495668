import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'
import { sendMessage } from '~/backend/server/outbox/sendMessage'

type News = { title: string; message: string | null; to: string }

/** What was read meanwhile needs no mail, nor what is a day old. The chat has mails of its own. */
const waiting = `
  update notifications n set mailed_at = now() from auth.users u
  where u.id = n.user_id and n.user_id = $1 and n.mailed_at is null and not n.is_read
    and n.created_at > now() - interval '1 day'
    and coalesce(n.type, '') not in ('dm_message', 'chat_mention', 'broadcast_mention', 'chat_new', 'thread_reply')
    and not exists (select from internal.news_wishes(n.user_id) where category = news_kind(n.type) and not email)
  returning n.title, n.message, u.email as to, n.created_at`

/** Tells a person by mail what is new and still unread, all at once. */
export default job(v.object({ user_id: v.string() }), ({ user_id }, { finish, backend }) =>
  finish(async (sql) => {
    const news = await sql.query<News>(`with told as (${waiting}) select * from told order by created_at`, [user_id])
    const [first] = news
    if (!first) return
    await sendMessage(sql, {
      kind: 'mail',
      to: first.to,
      subject: news.length === 1 ? first.title : `${first.title}, and ${news.length - 1} more`,
      text: [
        ...news.map(({ title, message }) => [title, message].filter(Boolean).join('\n')),
        'Which mails you get, you choose under Settings › Notifications.',
      ].join('\n\n'),
      link: { label: 'Open Catch Up', href: `${backend.address}/catch-up` },
    })
  }),
)
