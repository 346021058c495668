import { backendClient } from '~/packages/db/backendClient'

const accountMark = 'account '

/** Stands for the record of a member who has none yet, such as a founder, until they are really chosen. */
export const recordToMake = (userId: string): string => accountMark + userId
export const isToMake = (value: string): boolean => value.startsWith(accountMark)

/** The record of a chosen manager, which is made where there is none. */
export async function managerRecord(workspaceId: string, value: string): Promise<string> {
  if (!isToMake(value)) return value
  const wish = { p_workspace_id: workspaceId, p_user_id: value.slice(accountMark.length) }
  return (await backendClient.rpc('manager_record', wish).throwOnError()).data
}
