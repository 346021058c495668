import * as v from 'valibot'
import { service } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { publicLinks } from '~/backend/server/storage/publicLinks'

const body = v.object({ id: v.pipe(v.string(), v.uuid()) })

/* Only files that were stored for it: those of mail lie in the folder of their workspace. */
const find = `select print_file_url as key from print_orders where id = $1 and print_file_url like workspace_id || '/%'`

/** The file of a print order, for a moment, for whoever sees the order. */
export default edgeFunction(async (call) => {
  const { id } = await readBody(call.request, body)
  const [order] = await call.asCaller((sql) => sql.query<{ key: string }>(find, [id]))
  const links = order ? await publicLinks({ ...call, caller: service }, 'mail_assets', [order.key], 300) : {}
  const url = order && links[order.key]
  if (!url) throw new FunctionProblem(404, 'This file no longer exists')
  return { url }
})
