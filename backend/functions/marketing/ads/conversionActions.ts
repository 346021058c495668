import * as v from 'valibot'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { accessTo, adNetworks, type AdAccountRow } from './adAccess'

export const newConversion = v.object({
  name: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(100)),
  category: v.pipe(v.string(), v.regex(/^[A-Z_]{1,40}$/)),
  conversion_type: v.literal('WEBPAGE'),
  counting_type: v.picklist(['ONE_PER_CLICK', 'MANY_PER_CLICK']),
  value_settings: v.optional(
    v.object({
      default_value: v.pipe(v.number(), v.minValue(0), v.maxValue(1e9)),
      always_use_default: v.boolean(),
    }),
  ),
})

const log = `
  insert into hub_ad_audit_logs (workspace_id, actor_user_id, action_type, object_type, object_id, object_name, platform, details)
  values ($1, $2, 'conversion_created', 'account', $3, $4, $5, '{"outcome": "done"}')`

/** Tells what counts as brought in by the ads of an account, or adds to it. */
export async function actOnConversions(
  { backend, asService, userId }: FunctionCall,
  account: AdAccountRow,
  wanted?: v.InferOutput<typeof newConversion>,
) {
  const network = adNetworks[account.platform].conversions
  if (!network) throw new FunctionProblem(409, 'Conversions are defined at the network itself')
  const access = await accessTo(backend, account)
  if (!wanted) return { conversions: await network.list(access) }
  await network.add(access, wanted)
  await asService((sql) => sql.query(log, [account.workspace_id, userId, account.id, wanted.name, account.platform]))
  return { success: true }
}
