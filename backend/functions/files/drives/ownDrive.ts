/*
 * Turns a connection id from a request into a drive that is ready to use. The row must match the
 * id, the type of drive and the signed-in user, so an id alone opens nothing.
 */
import { connectionTo } from '~/backend/server/connections/connectionTo'
import { serviceNamed } from '~/backend/server/connections/serviceNamed'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import type { DriveType } from '~/packages/core/drives/driveFile'
import { driveBehind } from './driveBehind'

const own = 'select workspace_id from oauth_connections where id = $1 and provider = $2 and user_id = auth.uid()'

/** The caller's own drive, in the workspace where they agreed to it, whatever connection a request names. */
export async function ownDrive(call: FunctionCall, type: DriveType, connectionId: string) {
  const { userId, backend, asCaller } = call
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const [found] = await asCaller((sql) => sql.query<{ workspace_id: string }>(own, [connectionId, type]))
  // An unknown id, another type and the connection of somebody else all end here, with the same
  // answer.
  if (!found) throw new ConnectionProblem('missing', serviceNamed(backend, type)[1].title)
  // The workspace comes from the row that was found, not from the request.
  const connection = await connectionTo(backend, type, { workspaceId: found.workspace_id, userId })
  return { drive: driveBehind(type, connection), workspaceId: found.workspace_id, userId }
}
