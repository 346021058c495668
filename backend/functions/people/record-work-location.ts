import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'

/** Keeps where somebody works from today, as far as a proxy in front of the server tells it. */
export default edgeFunction(async (call) => {
  const { userId, place } = call
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  await call.asService((sql) =>
    sql.query(
      `insert into user_work_locations (workspace_id, user_id, country_code, city)
       select w.id, $1, $2, $3 from memberships m join workspaces w on w.id = m.workspace_id
       where m.user_id = $1 and is_live(m) and w.settings -> 'attendance_tracking' -> 'team_location_enabled' = 'true'
       on conflict (workspace_id, user_id) do update set country_code = excluded.country_code, city = excluded.city, updated_at = now()`,
      [userId, place?.country ?? 'unknown', place?.city ?? 'unknown'],
    ),
  )
  return { success: true }
})
