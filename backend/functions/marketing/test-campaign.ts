import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { campaignColumns, type Campaign } from './letters/campaignLetter'
import { sendTest } from './letters/sendTest'

const body = v.object({
  id: v.pipe(v.string(), v.uuid()),
  /** Whose name stands in it. */
  name: v.optional(v.nullable(v.pipe(v.string(), v.maxLength(300)))),
})

/** Sends a draft to whoever asks for it, as one of its readers will get it. */
export default edgeFunction(async (call) => {
  const { id, name } = await readBody(call.request, body)
  const [campaign] = await call.asCaller((sql) =>
    sql.query<Campaign>(
      `select ${campaignColumns} from hub_email_campaigns c join workspaces w on w.id = c.workspace_id where c.id = $1`,
      [id],
    ),
  )
  if (!campaign) throw new FunctionProblem(404, 'This campaign no longer exists')
  const to = call.caller.claims.email
  if (typeof to !== 'string' || !to) throw new FunctionProblem(422, 'There is no address to write to')
  await sendTest(call, campaign, to, name)
  return { to }
})
