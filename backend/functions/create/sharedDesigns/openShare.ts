import type * as v from 'valibot'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import type { Limiter } from '~/backend/server/limiter'
import { linkFields, openLink } from '~/backend/server/links/openLink'

/** What every request about a shared design carries: the secret of its link, and what the password earned. */
export const shareFields = { share_token: linkFields.link, share_grant: linkFields.grant }

type Sent = v.InferOutput<v.ObjectSchema<typeof shareFields, undefined>>

export type DesignShare = {
  id: string
  workspace_id: string
  design_id: string
  is_restricted: boolean
  may_comment: boolean
}

/** The link behind a request, even if it is for invited people and the caller is none. */
export async function findShare(call: FunctionCall, sent: Sent, tries: Limiter): Promise<DesignShare> {
  const { id } = await openLink(call, 'design', { link: sent.share_token, grant: sent.share_grant }, tries)
  const [share] = await call.asService((sql) => sql.query<DesignShare>('select * from design_share($1)', [id]))
  if (!share) throw new FunctionProblem(404, 'This link no longer works')
  return share
}

/** Whether the caller is a member who sees the design, or somebody with whom it was shared. */
export async function isInvited({ userId, asCaller }: FunctionCall, { design_id }: DesignShare): Promise<boolean> {
  if (!userId) return false
  const found = await asCaller((sql) => sql.query('select from studio_projects where id = $1', [design_id]))
  return found.length > 0
}

/** The link behind a request, as long as the caller may look at its design. */
export async function openShare(call: FunctionCall, sent: Sent, tries: Limiter): Promise<DesignShare> {
  const share = await findShare(call, sent, tries)
  if (share.is_restricted && !(await isInvited(call, share))) {
    throw new FunctionProblem(403, 'Only invited people may open this design')
  }
  return share
}

/** The same for whoever wants to say something. */
export async function openForComments(call: FunctionCall, sent: Sent, tries: Limiter): Promise<DesignShare> {
  const share = await openShare(call, sent, tries)
  if (!share.may_comment) throw new FunctionProblem(403, 'This design can only be viewed')
  return share
}
