import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import type { Backend } from '~/backend/server/backend'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { groupBy } from '~/backend/server/groupBy'
import { problemOf } from '~/backend/server/rest/problem'
import { accessTo, accountColumns, adNetworks, type AdAccountRow } from './adAccess'
import { isUncertain, type CampaignDays } from './adNetwork'
import { changeAd, clearAttempts, publishCampaign, type AdChange } from './publishCampaign'

type Change = {
  status?: 'active' | 'paused' | 'deleted'
  budget?: number
  days?: Partial<CampaignDays>
  countries?: string[]
  ad?: AdChange
}

type Named = { id: string; name: string; platform: AdPlatform }

/** What became of a campaign. `trouble` says that its account wants a new sign-in, or is not connected. */
export type ChangeResult = {
  id: string
  name: string
  platform: AdPlatform
  success: boolean
  error?: string
  trouble?: 'expired' | 'missing' | 'uncertain'
}

export type CampaignRow = {
  id: string
  workspace_id: string
  name: string
  platform: AdPlatform
  status: string
  budget_type: 'daily' | 'lifetime'
  external_campaign_id: string | null
  account: AdAccountRow | null
}

const read = `
  select c.id, c.workspace_id, c.name, c.platform, c.status, c.budget_type, c.external_campaign_id,
    case when a.id is not null then (select to_jsonb(one) from (select ${accountColumns}) one) end as account
  from hub_ad_campaigns c left join hub_ad_platform_accounts a on a.id = c.account_id where c.id = $1`

/** Who asks for a change, where it is nobody by hand. */
export type Cause = {
  /** The name of the rule. */
  rule?: string
  isAutomatic?: boolean
  /** The gate has let it pass already, together with others. */
  audit?: string
}

type Place = Pick<FunctionCall, 'asService' | 'backend'>

/** Countries as a campaign keeps them; nothing where its network chose finer places. */
export const placesOf = (countries: string[] | null | undefined) => (countries ? { locations: countries } : {})

/** How things stand at the network now. Undefined where it does not answer that either. */
export async function checkCampaign({ asService, backend }: Place, row: CampaignRow): Promise<string | undefined> {
  const { account, external_campaign_id: external } = row
  if (!account) return undefined
  try {
    const access = await accessTo(backend, account)
    if (!external) await clearAttempts(backend, access, account, row.id)
    const there = external
      ? (await adNetworks[account.platform].campaigns(access)).find((one) => one.external_campaign_id === external)
      : undefined
    const status = external ? (there?.status ?? 'removed') : 'draft'
    await asService((sql) =>
      sql.query(
        `update hub_ad_campaigns set status = $2, budget_amount = coalesce($3, budget_amount), is_uncertain = false, problem = null,
           start_date = case when $4 then $5::date else start_date end, end_date = case when $4 then $6::date else end_date end,
           targeting = case when $4 then targeting - 'locations' || $7::jsonb else targeting end,
           pending_status = null, pending_budget = null, pending_since = null where id = $1`,
        [
          row.id,
          status,
          there?.budget_amount ?? null,
          Boolean(there),
          there?.start_date ?? null,
          there?.end_date ?? null,
          placesOf(there?.countries),
        ],
      ),
    )
    return status
  } catch (error) {
    if (error instanceof FunctionProblem) return undefined
    throw error
  }
}

export async function readCampaign({ asCaller }: Pick<FunctionCall, 'asCaller'>, id: string): Promise<CampaignRow> {
  const [row] = await asCaller((sql) => sql.query<CampaignRow>(read, [id]))
  if (!row) throw new FunctionProblem(404, 'This campaign no longer exists')
  return row
}

/** Does at the network what was asked. What exists only here is made there when it starts. */
async function tellNetwork(backend: Backend, row: CampaignRow, { status, ad, ...change }: Change): Promise<void> {
  const { account, external_campaign_id: external, budget_type: budgetType } = row
  if (!external && status !== 'active') return
  if (!account) throw new FunctionProblem(409, 'Please connect your ad platform first')
  const access = await accessTo(backend, account)
  const network = adNetworks[account.platform]
  if (ad && external) return changeAd(backend, access, { id: row.id, external, platform: account.platform }, ad)
  if (status === 'deleted') return network.remove(access, external ?? '')
  const id = external ?? (await publishCampaign(backend, access, account, row.id))
  await network.change(access, id, { ...change, status, budgetType })
}

/** Gives a campaign another name, at its network first. */
export async function renameCampaign({ asService, backend, userId }: FunctionCall, row: CampaignRow, name: string) {
  const { id, workspace_id, platform, account, budget_type: budgetType, external_campaign_id: external } = row
  if (external && account) {
    await adNetworks[platform].change(await accessTo(backend, account), external, { name, budgetType })
  }
  await asService(async (sql) => {
    await sql.query('update hub_ad_campaigns set name = $2 where id = $1', [id, name])
    await sql.query(
      `insert into hub_ad_audit_logs (workspace_id, actor_user_id, action_type, object_type, object_id, object_name, platform, before_state,
         after_state, details)
       values ($1, $2, 'campaign_renamed', 'campaign', $3, $4, $5, $6, $7, '{"outcome": "done"}')`,
      [workspace_id, userId, id, name, platform, { name: row.name }, { name }],
    )
  })
  return { success: true }
}

/** Whoever paused it or stopped all ads while it was being started meant this start, too. */
async function pauseAgain({ asService, backend, asCaller }: FunctionCall, id: string): Promise<void> {
  const row = await readCampaign({ asCaller }, id)
  await tellNetwork(backend, row, { status: 'paused' })
  await asService((sql) =>
    sql.query(
      `update hub_ad_campaigns set status = 'paused', pending_status = null, pending_since = null where id = $1`,
      [id],
    ),
  )
}

/** Asks the gate for money. Answers the row of the audit, which the change ends. */
async function passGate({ asCaller }: FunctionCall, id: string, change: Change): Promise<string | undefined> {
  const [passed] = await asCaller((sql) =>
    sql.query<{ audit: string }>('select authorize_ad_spend($1, $2, $3, $4, $5, $6) as audit', [
      id,
      change.status ?? null,
      change.budget ?? null,
      change.days ?? null,
      change.ad ?? null,
      change.countries ?? null,
    ]),
  )
  return passed?.audit
}

/**
 * Changes a campaign: the gate for money first, then the network, and our row after its answer. What the network refuses is an
 * answer; what the gate refuses is thrown. The log names the rule by which it happened, if any. Programs limit what happens to their
 * campaigns by itself.
 */
export async function changeCampaign(
  call: FunctionCall,
  id: string,
  change: Change,
  { rule, isAutomatic = rule !== undefined, audit: passed }: Cause = {},
): Promise<ChangeResult> {
  const { asService, backend, request, from } = call
  const row = await readCampaign(call, id)
  const about = { id, name: row.name, platform: row.platform }
  if (change.status === 'paused' && !row.external_campaign_id) {
    return { ...about, success: false, error: 'This campaign exists only here, and costs nothing' }
  }
  if (isAutomatic && (change.budget !== undefined || change.status === 'active')) {
    const [program] = await asService((sql) =>
      sql.query<{ refusal: string | null }>('select internal.program_refusal($1, $2) as refusal', [
        id,
        change.budget ?? null,
      ]),
    )
    if (program?.refusal) return { ...about, success: false, error: program.refusal }
  }
  const audit = passed ?? (await passGate(call, id, change))
  const end = async (problem: string | null, isUnknown = false) => {
    const [ended] = await asService(async (sql) => {
      await sql.query(
        'update hub_ad_audit_logs set ip_address = $2, user_agent = $3, details = details || $4 where id = $1',
        [
          audit,
          from || null,
          request.headers.get('user-agent'),
          { ...(rule && { rule }), ...(isAutomatic && { is_automatic: true }) },
        ],
      )
      return sql.query<{ stands: boolean }>('select internal.end_ad_change($1, $2, $3) as stands', [
        audit,
        problem,
        isUnknown,
      ])
    })
    return ended?.stands ?? true
  }
  try {
    await tellNetwork(backend, row, change)
  } catch (error) {
    if (!(error instanceof FunctionProblem)) {
      await end('Something went wrong here. Try again', true)
      throw error
    }
    const isUnknown = isUncertain(error)
    await end(error.message, isUnknown)
    if (isUnknown && change.status !== 'deleted') {
      // The network is asked how things stand before anybody tries again.
      const now = await checkCampaign(call, await readCampaign(call, id))
      if (now && now === change.status) return { ...about, success: true }
      return { ...about, success: false, error: error.message, trouble: now ? undefined : 'uncertain' }
    }
    const trouble = error instanceof ConnectionProblem ? error.trouble : undefined
    const known = trouble === 'expired' || trouble === 'missing' ? trouble : undefined
    return { ...about, success: false, error: error.message, trouble: known }
  }
  if (!(await end(null))) {
    await pauseAgain(call, id)
    return { ...about, success: false, error: 'It was paused again, because somebody stopped it in the meantime' }
  }
  if (change.status === 'deleted') {
    await asService((sql) => sql.query('delete from hub_ad_campaigns where id = $1', [id]))
  }
  return { ...about, success: true }
}

/** The same for several campaigns: those of one account one after the other. One that fails holds up none. */
export async function changeCampaigns(
  call: FunctionCall,
  ids: string[],
  change: Change,
  cause?: Cause,
): Promise<ChangeResult[]> {
  const rows = await call.asCaller((sql) =>
    sql.query<Named & { account_id: string }>(
      'select id, name, platform, account_id from hub_ad_campaigns where id = any ($1)',
      [ids],
    ),
  )
  const accounts = groupBy(rows, (row) => row.account_id)
  const results = await Promise.all(
    [...accounts.values()].map(async (campaigns) => {
      const done: ChangeResult[] = []
      for (const { account_id: _, ...campaign } of campaigns) {
        // oxlint-disable-next-line no-await-in-loop -- a network sees one change of an account at a time
        done.push(
          await changeCampaign(call, campaign.id, change, cause).catch((error: unknown) => refusedBy(error, campaign)),
        )
      }
      return done
    }),
  )
  return results.flat()
}

/** What the gate says no to stands beside the others. */
function refusedBy(error: unknown, campaign: Named): ChangeResult {
  if (!(error instanceof Error)) throw error
  const problem = error instanceof FunctionProblem ? error : problemOf(error)
  if (!problem || problem.status >= 500) throw error
  return { ...campaign, success: false, error: problem.message }
}
