import { missingSettings } from '~/backend/functions/meetings/bots/noteTaker'
import { repeatedJob } from '~/backend/server/jobs/job'

/** Everybody who connected a calendar and always has some kind of meetings recorded. */
const look = `
  select internal.run_later('mark-google-meetings', jsonb_build_object('userId', c.user_id, 'workspaceId', c.workspace_id), now(),
    c.workspace_id || ' ' || c.user_id)
  from oauth_connections c join notetaker_user_settings s on s.user_id = c.user_id
  where c.provider = 'google-calendar' and s.auto_record <> '{}'`

export default repeatedJob(5, async ({ finish }) => {
  if (missingSettings().length === 0) await finish((sql) => sql.query(look))
})
