import type { Sql } from '~/backend/server/database/database'
import type { OutsideService } from './outsideService'

type Removal = {
  workspaceId: string
  userId: string | null
  id: string
  service: OutsideService
  account: string | null
}

/** Tells the workspace that one of its services is gone, and by whom. */
export async function noteRemoval(sql: Sql, { workspaceId, userId, id, service, account }: Removal): Promise<void> {
  const details = {
    category: 'settings',
    entity_type: 'connection',
    entity_id: id,
    entity_name: service.title,
    account,
  }
  await sql.query(
    `insert into activity_log (workspace_id, user_id, action, details) values ($1, $2, 'connection_removed', $3)`,
    [workspaceId, userId, details],
  )
}
