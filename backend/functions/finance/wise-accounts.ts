import * as v from 'valibot'
import wise from '~/backend/connections/wise'
import { connectionTo } from '~/backend/server/connections/connectionTo'
import { sendOutside } from '~/backend/server/connections/sendOutside'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { readProfiles, readStatement } from './bank/readWise'
import { requireBookkeeper } from './bank/requireBookkeeper'

const id = v.pipe(v.string(), v.uuid())
const wish = v.variant('action', [
  /** With the key that a person has typed, else with that of the workspace. */
  v.object({ action: v.literal('profiles'), workspace_id: id, api_key: v.optional(v.string()) }),
  v.object({ action: v.literal('import'), workspace_id: id, account_id: id }),
])

async function bringLines({ asCaller, asService, backend }: FunctionCall, workspaceId: string, accountId: string) {
  const [account] = await asCaller((sql) =>
    sql.query<{ currency: string; profile: string | null }>(
      `select currency, metadata ->> 'profile_id' as profile from bank_accounts
       where id = $1 and workspace_id = $2 and provider = 'wise'`,
      [accountId, workspaceId],
    ),
  )
  if (!account?.profile) throw new FunctionProblem(404, 'This account is not connected with Wise')
  try {
    const { fetch } = await connectionTo(backend, 'wise', { workspaceId })
    const { balance, lines } = await readStatement(fetch, account.profile, account.currency)
    const [taken] = await asService((sql) =>
      sql.query<{ imported: number }>('select internal.sync_bank_lines($1, $2, $3) as imported', [
        accountId,
        JSON.stringify(lines),
        balance,
      ]),
    )
    return { imported: taken?.imported ?? 0 }
  } catch (error) {
    const reason = error instanceof FunctionProblem ? error.message : 'Wise could not be read'
    await asService((sql) =>
      sql.query(`update bank_accounts set sync_status = 'error', sync_error = $2 where id = $1`, [accountId, reason]),
    )
    throw error
  }
}

/** The profiles that a key for Wise can see, and the lines of an account that is kept there. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, wish)
  await requireBookkeeper(call, asked.workspace_id)
  if (asked.action === 'import') return bringLines(call, asked.workspace_id, asked.account_id)
  const { api_key } = asked
  if (api_key && /[^\x21-\x7e]/.test(api_key)) throw new FunctionProblem(422, 'This is not a Wise key')
  const headers = api_key && wise.key!.headers({ api_key })
  const fetch = headers
    ? (url: string) => sendOutside(wise, { url, headers })
    : (await connectionTo(call.backend, 'wise', { workspaceId: asked.workspace_id })).fetch
  return { profiles: await readProfiles(fetch) }
})
