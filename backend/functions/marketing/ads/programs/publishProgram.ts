import { adPlatforms, type AdPlatform } from '~/packages/core/marketing/adPlatforms'
import { readProgramSpec, type AdProgramSpec } from '~/packages/core/marketing/programs/adProgramSpec'
import {
  buildAdProgram,
  payloadsOf,
  validatePayloads,
  type ProgramBuildReport,
} from '~/packages/core/marketing/programs/buildAdProgram'
import { findMissing, otherMoney, type ProgramAccount } from '~/packages/core/marketing/programs/programReadiness'
import { stuckAfter } from '~/packages/core/marketing/programs/programStatus'
import { wantsBuilding } from '~/packages/core/marketing/programs/wantsBuilding'
import type { SpecIssue } from '~/packages/core/marketing/programs/specIssues'
import { adTitles } from '~/backend/functions/marketing/ads/adNetwork'
import { changeCampaign, changeCampaigns, type ChangeResult } from '~/backend/functions/marketing/ads/changeCampaign'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { groupBy } from '~/backend/server/groupBy'
import { runLater } from '~/backend/server/jobs/runLater'
import { noteEvent } from './buildPlatform'

type Program = { id: string; workspace_id: string; name: string; published_by: string | null }

type PlatformRow = {
  id: string
  platform: AdPlatform
  status: string
  account_id: string | null
  external_campaign_id: string | null
  started_at: string | null
  is_stuck: boolean
  /** Whether any of its campaigns spends money. */
  is_running: boolean
  /** What stands there was built from this. */
  payload: unknown
}

const mayChange = `
  select p.id, p.workspace_id, p.name, p.published_by from hub_ad_campaign_programs p
  where p.id = $1 and p.workspace_id in (select my_workspaces('marketing', 'contribute'))`

const readPlatforms = `
  select p.id, p.platform, p.status, p.account_id, p.external_campaign_id, p.started_at,
    p.updated_at < now() - make_interval(secs => $2) as is_stuck,
    exists (select from hub_ad_program_mappings m join hub_ad_campaigns c on c.id = m.campaign_id
      where m.platform_id = p.id and (c.status = 'active' or c.is_uncertain)) as is_running,
    (select c.payload from hub_ad_program_mappings m join hub_ad_program_compilations c on c.id = m.compilation_id
      where m.platform_id = p.id limit 1) as payload
  from hub_ad_program_platforms p where p.program_id = $1 order by array_position('{google,meta,linkedin,tiktok}', p.platform)`

/** The program, for whoever may change it. Everybody else is told that it is not there. */
export async function requireProgram({ asCaller }: FunctionCall, id: string): Promise<Program> {
  const [program] = await asCaller((sql) => sql.query<Program>(mayChange, [id]))
  if (!program) throw new FunctionProblem(404, 'You may not change this program, or it no longer exists')
  return program
}

const platformsOf = (sql: Sql, id: string) => sql.query<PlatformRow>(readPlatforms, [id, stuckAfter / 1000])

const readAccounts = `
  select p.platform, a.currency, coalesce(a.token_expires_at > now(), true) as "isSignedIn"
  from hub_ad_program_platforms p join hub_ad_platform_accounts a
    on a.workspace_id = p.workspace_id and a.platform = p.platform and a.account_id = p.account_id
  where p.program_id = $1`

const keepCompilation = `
  insert into hub_ad_program_compilations (program_id, workspace_id, spec_id, platform, validation_status, validation_errors,
    validation_warnings, payload)
  values ($1, $2, $3, $4, $5, $6, $7, $8)`

/** What was found about one network, and about the program as a whole. */
function findingsOf({ specValidation, compilation, payloadValidation }: ProgramBuildReport, platform: string) {
  const parts = [
    specValidation,
    compilation?.results[platform],
    payloadValidation?.results[platform],
    payloadValidation?.results.program,
  ]
  const all = (kind: 'errors' | 'warnings'): SpecIssue[] => parts.flatMap((part) => part?.[kind] ?? [])
  return { errors: all('errors'), warnings: all('warnings') }
}

type Ready = { spec: AdProgramSpec; report: ProgramBuildReport; specId: string }

/** Every compilation is kept with its issues, also one that is not published. */
async function keepCompilations(sql: Sql, program: Program, { report, specId }: Ready, platforms: AdPlatform[]) {
  for (const platform of platforms) {
    const { errors, warnings } = findingsOf(report, platform)
    // oxlint-disable-next-line no-await-in-loop -- four at most
    await sql.query(keepCompilation, [
      program.id,
      program.workspace_id,
      specId,
      platform,
      errors.length > 0 ? 'invalid' : warnings.length > 0 ? 'warnings' : 'valid',
      JSON.stringify(errors),
      JSON.stringify(warnings),
      JSON.stringify(report.compilation?.results[platform]?.payload ?? null),
    ])
  }
}

/** What a program says now, and what stands between that and its ads. */
async function checkProgram(sql: Sql, id: string, used: PlatformRow[]) {
  const [stored] = await sql.query<{ id: string; spec_json: unknown }>(
    'select id, spec_json from hub_ad_program_specs where program_id = $1 and is_current',
    [id],
  )
  const spec = readProgramSpec(stored?.spec_json)
  if (!stored || !spec) return undefined
  const networks = used.map(({ platform }) => platform)
  const report = buildAdProgram(spec, networks)
  const accounts = await sql.query<ProgramAccount>(readAccounts, [id])
  const errors = findMissing(spec, networks, report, accounts).filter(({ level }) => level === 'error')
  return { spec, report, specId: stored.id, errors }
}

const lockProgram = 'select from hub_ad_campaign_programs where id = $1 for update'

const keepReady = `
  with ready as (update hub_ad_program_platforms set status = 'compiled' where program_id = $1 and status = 'draft' returning id)
  update hub_ad_campaign_programs set status = 'compiled' where id = $1 and exists (select from ready)
    and not exists (select from hub_ad_program_platforms where program_id = $1 and status not in ('draft', 'compiled', 'skipped'))`

/** Notes that a program without errors is ready to be published. The next change takes that back. */
export async function reviewProgram(call: FunctionCall, id: string) {
  await requireProgram(call, id)
  return call.asService(async (sql) => {
    await sql.query(lockProgram, [id])
    const used = (await platformsOf(sql, id)).filter(({ status }) => status !== 'skipped')
    const found = await checkProgram(sql, id, used)
    const isReady = found?.errors.length === 0 && used.every(({ status }) => status !== 'publishing')
    if (isReady) await sql.query(keepReady, [id])
    return { is_ready: isReady }
  })
}

/**
 * Begins to build a program at its networks, or at some of them. One publication goes on at a time; a job does the work, whoever closes
 * the page.
 */
export async function publishProgram(call: FunctionCall, id: string, wanted: AdPlatform[] = [...adPlatforms]) {
  const program = await requireProgram(call, id)
  const { userId } = call
  const problem = await call.asService(async (sql) => {
    await sql.query(lockProgram, [id])
    const rows = await platformsOf(sql, id)
    if (rows.some(({ status }) => status === 'publishing')) {
      const [person] = await sql.query<{ name: string }>(
        `select coalesce(display_name, 'Somebody') as name from profiles
         where user_id = (select published_by from hub_ad_campaign_programs where id = $1)`,
        [id],
      )
      return `${person?.name ?? 'Somebody'} is publishing this program`
    }
    const used = rows.filter(({ status }) => status !== 'skipped')
    const found = await checkProgram(sql, id, used)
    if (!found) return 'This program is still empty'
    const { spec, report, errors } = found
    const compiled: Record<string, unknown> = payloadsOf(report)
    const isBuilt = (row: PlatformRow) =>
      wanted.includes(row.platform) && wantsBuilding(row, compiled[row.platform], row.payload)
    const built = used.filter(isBuilt)
    if (built.length === 0) return 'Everything is built already'
    const running = built.find((row) => row.is_running)
    if (running) return `Pause the ads at ${adTitles[running.platform]} first`
    const targets = built.map(({ platform }) => platform)
    await keepCompilations(sql, program, found, targets)
    const missing = errors.find(({ platform }) => !platform || targets.some((one) => one === platform))
    if (missing) return missing.message
    // What stands at other networks costs what it was built with.
    const standing = used.flatMap((row) =>
      row.external_campaign_id && !isBuilt(row) ? [[row.platform, row.payload] as const] : [],
    )
    const payloads = {
      ...Object.fromEntries(targets.map((one) => [one, compiled[one]])),
      ...Object.fromEntries(standing),
    }
    const [tooMuch] = validatePayloads(payloads, spec).results.program?.errors ?? []
    if (tooMuch) return tooMuch.message
    await sql.query(
      `update hub_ad_program_platforms set status = 'publishing', last_error = null, steps = '[]', left_out = '{}' where id = any ($1)`,
      [built.map((row) => row.id)],
    )
    // What makes room for something new does not start meanwhile.
    await sql.query(
      `update hub_ad_campaigns set pending_since = now()
       where id in (select campaign_id from hub_ad_program_mappings where platform_id = any ($1))`,
      [built.map((row) => row.id)],
    )
    await sql.query(`update hub_ad_campaign_programs set status = 'publishing', published_by = $2 where id = $1`, [
      id,
      userId,
    ])
    await noteEvent(
      sql,
      { program_id: id, workspace_id: program.workspace_id },
      'publishing',
      { platforms: targets },
      userId,
    )
    await runLater(sql, 'publish-ad-program', { program_id: id, user_id: userId }, { key: id })
    return undefined
  })
  if (problem) throw new FunctionProblem(409, problem)
  return { success: true }
}

/** One word for the program, as it is stored: live as soon as one network is. */
export const keepStatus = `
  update hub_ad_campaign_programs g set status = case when f.live then 'live' when f.failed then 'failed' else 'needs_attention' end
  from (select coalesce(bool_or(status = 'live'), false) as live, coalesce(bool_and(status = 'failed'), true) as failed
    from hub_ad_program_platforms where program_id = $1) f
  where g.id = $1`

type Campaign = { id: string; platform: AdPlatform; platform_id: string }

const readCampaigns = `
  select c.id, c.platform, p.id as platform_id from hub_ad_program_platforms p
  join hub_ad_program_mappings m on m.platform_id = p.id and m.object_type = 'campaign' join hub_ad_campaigns c on c.id = m.campaign_id
  where p.program_id = $1 and p.platform = any ($2) and p.status = any ($3) and c.status = any ($4) order by m.object_key`

/** Tells what became of campaigns, below the program. */
async function noteResults(call: FunctionCall, program: Program, type: string, results: ChangeResult[]) {
  await call.asService(async (sql) => {
    for (const [platform, some] of groupBy(results, (one) => one.platform)) {
      const refused = some.find(({ success }) => !success)
      const about = { program_id: program.id, workspace_id: program.workspace_id, platform }
      // oxlint-disable-next-line no-await-in-loop -- four at most
      await noteEvent(
        sql,
        about,
        refused ? `${type}_failed` : type,
        refused ? { problem: refused.error } : {},
        call.userId,
      )
    }
    await sql.query(keepStatus, [program.id])
  })
}

/**
 * Starts the ads that wait at the networks. The gate judges them together: either all of them fit below the cap, or none starts.
 * Only here money is spent.
 */
export async function startProgram(call: FunctionCall, id: string, wanted: AdPlatform[] = [...adPlatforms]) {
  const program = await requireProgram(call, id)
  const campaigns = await call.asCaller(async (sql) => {
    const found = await sql.query<Campaign>(readCampaigns, [id, wanted, ['paused', 'live', 'not_eligible'], ['paused']])
    const passed: (Campaign & { audit: string })[] = []
    for (const campaign of found) {
      // oxlint-disable-next-line no-await-in-loop -- each counts those before it
      const [row] = await sql.query<{ audit: string }>(`select authorize_ad_spend($1, 'active') as audit`, [
        campaign.id,
      ])
      if (row) passed.push({ ...campaign, audit: row.audit })
    }
    return passed
  })
  if (campaigns.length === 0) throw new FunctionProblem(409, 'Nothing waits to be started')
  const byNetwork = [...groupBy(campaigns, ({ platform }) => platform).values()]
  const results = await Promise.all(
    byNetwork.map(async (some) => {
      const done: ChangeResult[] = []
      for (const { id: campaign, audit } of some) {
        // oxlint-disable-next-line no-await-in-loop -- a network sees one change of an account at a time
        done.push(await changeCampaign(call, campaign, { status: 'active' }, { audit }))
      }
      return done
    }),
  )
  await noteResults(call, program, 'started', results.flat())
  return { results: results.flat() }
}

/** Pauses what these networks run of a program. */
async function pauseCampaigns(call: FunctionCall, id: string, platforms: AdPlatform[]): Promise<ChangeResult[]> {
  const running = await call.asCaller((sql) =>
    sql.query<Campaign>(readCampaigns, [id, platforms, ['live', 'not_eligible', 'paused', 'error'], ['active']]),
  )
  const ids = running.map((one) => one.id)
  return changeCampaigns(call, ids, { status: 'paused' })
}

/** Pauses what runs of a program. */
export async function pauseProgram(call: FunctionCall, id: string, wanted: AdPlatform[] = [...adPlatforms]) {
  const program = await requireProgram(call, id)
  const results = await pauseCampaigns(call, id, wanted)
  await noteResults(call, program, 'paused', results)
  return { results }
}

const moveAccount = `
  update hub_ad_program_platforms set account_id = $2, account_name = $3, status = 'draft', last_error = null, external_campaign_id = null,
    external_ad_group_id = null, external_ad_id = null, published_at = null, started_at = null, ad_health = null, steps = '[]', left_out = '{}'
  where id = $1 and status <> 'publishing' returning id`

const readAccount = `
  select a.account_name as name, a.currency, s.spec_json #>> '{budget,currency}' as wanted
  from hub_ad_program_specs s join hub_ad_platform_accounts a on a.workspace_id = s.workspace_id
  where s.program_id = $1 and s.is_current and a.platform = $2 and a.account_id = $3`

const readRunning = `
  select c.name from hub_ad_program_mappings m join hub_ad_campaigns c on c.id = m.campaign_id
  where m.platform_id = $1 and m.object_type = 'campaign'
    and (c.status = 'active' or c.is_uncertain or c.pending_status = 'active') for update of c`

/**
 * Moves a network of a program to another ad account. What runs there is paused first, and stays in the list of ads; if that fails
 * nothing changes. The other networks keep all that they have.
 */
export async function changeAccount(call: FunctionCall, id: string, platformId: string, accountId: string) {
  const program = await requireProgram(call, id)
  const { asCaller, asService, userId } = call
  const row = (await asService((sql) => platformsOf(sql, id))).find((one) => one.id === platformId)
  if (!row) throw new FunctionProblem(404, 'This program no longer exists')
  if (row.status === 'publishing')
    throw new FunctionProblem(409, 'This program is being published. Wait until it is done')
  const [account] = await asCaller((sql) =>
    sql.query<{ name: string | null; currency: string; wanted: string }>(readAccount, [id, row.platform, accountId]),
  )
  if (!account) throw new FunctionProblem(404, 'This account is no longer connected')
  const { currency, wanted } = account
  if (currency !== wanted) throw new FunctionProblem(409, otherMoney(currency, wanted))
  await pauseAll(call, id, row)
  await asService(async (sql) => {
    // Whoever starts a campaign now waits, and finds it in the list of ads alone.
    const [running] = await sql.query<{ name: string }>(readRunning, [platformId])
    if (running) throw new FunctionProblem(409, `Somebody has just started ${running.name}. Try again`)
    const built = await sql.query<{ external_id: string | null }>(
      `delete from hub_ad_program_mappings where platform_id = $1 returning case when object_type = 'campaign' then external_id end as external_id`,
      [platformId],
    )
    const [moved] = await sql.query(moveAccount, [platformId, accountId, account.name])
    if (!moved) throw new FunctionProblem(409, 'This program is being published. Wait until it is done')
    await sql.query(`update hub_ad_campaign_programs set status = 'draft' where id = $1`, [id])
    const details = {
      account: account.name ?? accountId,
      former_account_id: row.account_id,
      former_campaigns: built.flatMap(({ external_id }) => external_id ?? []),
    }
    const about = { program_id: id, workspace_id: program.workspace_id, platform: row.platform }
    await noteEvent(sql, about, 'account_changed', details, userId)
  })
  return { success: true }
}

/** Pauses all that a network runs of a program, or throws. */
async function pauseAll(call: FunctionCall, id: string, { platform }: PlatformRow): Promise<void> {
  const results = await pauseCampaigns(call, id, [platform])
  const refused = results.find(({ success }) => !success)
  if (refused) {
    const reason = refused.error?.replace(/\.?$/, '.') ?? ''
    throw new FunctionProblem(409, `${adTitles[platform]} could not pause the ads: ${reason} Nothing was changed`)
  }
}

/** Gives up on networks that have not moved for ten minutes, so that somebody can try again. */
export async function resetProgram(call: FunctionCall, id: string) {
  const program = await requireProgram(call, id)
  await call.asService(async (sql) => {
    const stuck = (await platformsOf(sql, id)).filter(({ status }) => status === 'publishing')
    // Those that wait for their turn do not move either.
    if (stuck.length === 0 || stuck.some(({ is_stuck }) => !is_stuck))
      throw new FunctionProblem(409, 'This program is still being published')
    await sql.query(
      `update hub_ad_program_platforms set status = 'failed', last_error = 'Manually reset from stuck publishing state' where id = any ($1)`,
      [stuck.map((row) => row.id)],
    )
    await sql.query(`update hub_ad_campaign_programs set status = 'failed' where id = $1`, [id])
    await noteEvent(sql, { program_id: id, workspace_id: program.workspace_id }, 'reset', {}, call.userId)
  })
  return { success: true }
}
