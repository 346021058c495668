import { callerOf } from '~/backend/server/auth/tokens'
import type { Backend, Visit } from '~/backend/server/backend'

/** The path at which `npm run backup` asks the running server for a copy of the embedded database. */
export const copyPath = '/backup/v1/copy'

export async function answerBackup({ request, url }: Visit, { database, secrets }: Backend): Promise<Response> {
  const refuse = (status: number, message: string) => Response.json({ message }, { status })
  if (callerOf(request, secrets.signingKey)?.role !== 'service_role')
    return refuse(403, 'Only the backend itself may do this')
  if (request.method !== 'POST' || url.pathname !== copyPath || !database.copy) return refuse(404, 'Unknown path')
  return Response.json({ folder: await database.copy() })
}
