import type { Sql } from '~/backend/server/database/database'

/** Without one nothing changes; an empty one opens the meeting to whoever has its link. */
export async function keepPasscode(sql: Sql, meetingId: string, passcode: string | undefined): Promise<void> {
  if (passcode === undefined) return
  await sql.query('delete from meeting_passcodes where meeting_id = $1', [meetingId])
  if (passcode.trim()) {
    await sql.query('insert into meeting_passcodes (meeting_id, passcode) values ($1, $2)', [
      meetingId,
      passcode.trim(),
    ])
  }
}
