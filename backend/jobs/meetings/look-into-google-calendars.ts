import { missingSettings } from '~/backend/functions/meetings/bots/noteTaker'
import { repeatedJob } from '~/backend/server/jobs/job'
import { runLater } from '~/backend/server/jobs/runLater'

type Person = { userId: string; workspaceId: string }

/** Everybody who connected a calendar and always has some kind of meetings recorded. */
const people = `
  select c.user_id as "userId", c.workspace_id as "workspaceId" from oauth_connections c
  join notetaker_user_settings s on s.user_id = c.user_id
  where c.provider = 'google-calendar' and s.auto_record <> '{}'`

export default repeatedJob(5, async ({ finish }) => {
  if (missingSettings().length > 0) return
  await finish(async (sql) => {
    for (const person of await sql.query<Person>(people))
      // oxlint-disable-next-line no-await-in-loop
      await runLater(sql, 'mark-google-meetings', person, { key: `${person.workspaceId} ${person.userId}` })
  })
})
