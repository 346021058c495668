import * as v from 'valibot'
import { email } from '~/backend/server/auth/authCall'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'

const wish = v.object({ action: v.literal('delete-user'), email, names: v.optional(v.array(v.string()), []) })

/**
 * Deletes the account of an address with the workspaces that nobody else owns. Those in which others work have to be among
 * `names`. What the database refuses changes nothing.
 */
export default edgeFunction(async (call) => {
  const { email: address, names } = await readBody(call.request, wish)
  const workspacesSoftDeleted = await call.asCaller((sql) =>
    sql.query<{ id: string; name: string }>('select * from delete_account($1, $2)', [address, names]),
  )
  const errors: string[] = []
  return { authDeleted: true, workspacesSoftDeleted, errors }
})
