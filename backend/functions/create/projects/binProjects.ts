import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { changeProjects } from './changeProjects'

type Wanted = { ids: string[]; action: 'delete' | 'restore' }

/** Puts projects into the bin or takes them out again, and answers with those that it could move. */
export async function binProjects(call: FunctionCall, { ids, action }: Wanted): Promise<object> {
  const isDeleted = action === 'delete'
  const { changed, ...answer } = await changeProjects(call, ids, isDeleted ? 'trash' : 'restore')
  return { ...answer, action, [isDeleted ? 'deleted' : 'restored']: answer.ids, moved: changed }
}
