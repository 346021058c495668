import * as v from 'valibot'
import { readCalendarAnswer } from '~/backend/functions/calendar/invitations/readCalendarAnswer'
import { promptJob } from '~/backend/server/jobs/job'
import { findObject } from '~/backend/server/storage/storedObject'

/** An answer is a short file. */
const find = `
  select m.workspace_id, lower(m.from_address) as writer, a.storage_path as file from mail_messages m join mail_attachments a on a.message_id = m.id
  where m.id = $1 and a.type ilike 'text/calendar%' and a.size_bytes < 100000 order by a.created_at, a.id limit 1`

/** Only whoever is invited answers, and what they have said already is no news. */
const answer = `
  select internal.answer_invitation(i.id, $4) from mail_calendar_event_invitees i join mail_calendar_events e on e.id = i.event_id
  where e.id::text = lower($2) and e.workspace_id = $1 and lower(i.invitee_email) = $3 and not i.is_removed and i.status is distinct from $4`

/** Takes the answer to an invitation that somebody outside gave in their own mail program. */
export default promptJob(
  v.object({ message_id: v.string() }),
  async ({ message_id }, { asService, finish, backend }) => {
    const [mail] = await asService((sql) =>
      sql.query<{ workspace_id: string; writer: string; file: string }>(find, [message_id]),
    )
    if (!mail) return
    const { version, metadata } = await asService((sql) => findObject(sql, { bucket: 'mail_assets', name: mail.file }))
    const said = readCalendarAnswer(await new Response(backend.files.read(version, 0, metadata.size - 1)).text())
    if (!said || said.email !== mail.writer) return
    await finish((sql) => sql.query(answer, [mail.workspace_id, said.eventId, said.email, said.status]))
  },
)
