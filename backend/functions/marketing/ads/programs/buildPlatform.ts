import { randomUUID } from 'node:crypto'
import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import { readProgramSpec, type AdProgramSpec } from '~/packages/core/marketing/programs/adProgramSpec'
import type { ProgramPayloads } from '~/packages/core/marketing/programs/buildAdProgram'
import { mediaFor } from '~/packages/core/marketing/programs/platformCompiler'
import { accessTo, accountColumns, adNetworks, type AdAccountRow } from '~/backend/functions/marketing/ads/adAccess'
import { AdRefusal, adTitles, type AdAccess } from '~/backend/functions/marketing/ads/adNetwork'
import { fileOf, pictureOf, removeHalfBuilt, type File } from '~/backend/functions/marketing/ads/publishCampaign'
import { service as everything, type Sql } from '~/backend/server/database/database'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { findObject } from '~/backend/server/storage/storedObject'
import { planGoogle } from './googleProgram'
import { planLinkedIn } from './linkedinProgram'
import { planMeta } from './metaProgram'
import type { Made, Material, PlannedCampaign, Planning } from './plan'
import { planTikTok } from './tiktokProgram'

type Platform = {
  id: string
  program_id: string
  workspace_id: string
  platform: AdPlatform
  program: string
  spec: unknown
  compilation_id: string
  payload: unknown
  account: AdAccountRow | null
}

/** What was built, or asked for, before. */
type Mapping = {
  id: string
  compilation_id: string | null
  campaign_id: string | null
  object_type: 'campaign' | 'group' | 'ad'
  object_key: string
  name: string
  external_id: string | null
  /** Whether its campaign was deleted at the network. */
  is_gone: boolean
}

type Step = { kind: string; name: string; done: boolean }

const readPlatform = `
  select p.id, p.program_id, p.workspace_id, p.platform, coalesce(nullif(g.name, ''), s.spec_json #>> '{brand,productName}', '') as program,
    s.spec_json as spec, c.id as compilation_id, c.payload,
    case when a.id is not null then (select to_jsonb(one) from (select ${accountColumns}) one) end as account
  from hub_ad_program_platforms p join hub_ad_campaign_programs g on g.id = p.program_id
  join lateral (select * from hub_ad_program_compilations o where o.program_id = p.program_id and o.platform = p.platform
    order by o.compiled_at desc limit 1) c on true
  join hub_ad_program_specs s on s.id = c.spec_id
  left join hub_ad_platform_accounts a on a.workspace_id = p.workspace_id and a.platform = p.platform and a.account_id = p.account_id
  where p.id = $1 and p.status = 'publishing'`

const readMappings = `
  select m.id, compilation_id, campaign_id, object_type, object_key, m.name, external_id, coalesce(c.status = 'removed', false) as is_gone
  from hub_ad_program_mappings m left join hub_ad_campaigns c on c.id = m.campaign_id
  where platform_id = $1 order by split_part(object_key, '.', 1)::int, split_part(object_key, '.', 2)::int`

const readMedia = `select m.id, ${fileOf('m.id')} from assets m where m.id = any ($1) and m.workspace_id = $2`

/** Films beyond this would take the memory of others. */
const largestFilm = 100_000_000

/** The bytes of a film in the library. */
function filmOf({ backend }: FunctionCall, key: string | null): Material['film'] {
  return async () => {
    if (!key) throw new FunctionProblem(422, 'The video of this ad could not be read')
    const { version, metadata } = await backend.database.transaction(everything, (sql) =>
      findObject(sql, { bucket: 'assets', name: key }),
    )
    if (metadata.size > largestFilm) throw new FunctionProblem(422, 'Videos of ads have at most 100 MB')
    return new Uint8Array(await new Response(backend.files.read(version, 0, metadata.size - 1)).arrayBuffer())
  }
}

/** The pictures and films that are meant for a network, in the order in which they were chosen. */
async function materialOf(call: FunctionCall, spec: AdProgramSpec, { platform, workspace_id }: Platform) {
  const chosen = mediaFor(spec, platform)
  const ids = chosen.flatMap(({ asset_id }) => asset_id ?? [])
  const files = await call.asService((sql) => sql.query<File & { id: string }>(readMedia, [ids, workspace_id]))
  return chosen.flatMap(({ asset_id, kind = 'image' }): Material[] => {
    const file = files.find(({ id }) => id === asset_id)
    return file ? [{ kind, picture: pictureOf(call.backend, file), film: filmOf(call, file.key) }] : []
  })
}

/** The payload was compiled here, for this network. */
function planFor(platform: AdPlatform, planning: Planning, payload: unknown): PlannedCampaign[] {
  const { google, meta, linkedin, tiktok } = { [platform]: payload } as ProgramPayloads
  if (google) return planGoogle(planning, google)
  if (meta) return planMeta(planning, meta)
  if (linkedin) return planLinkedIn(planning, linkedin)
  return tiktok ? planTikTok(planning, tiktok) : []
}

/** Those of programs, and all that stood in the list of ads before this one was asked for, such as what a deleted program left. */
const readKnown = `
  select m.external_id as id from hub_ad_program_mappings m join hub_ad_campaigns c on c.id = m.campaign_id
  where m.object_type = 'campaign' and m.external_id is not null and c.account_id = $1
  union select c.external_campaign_id from hub_ad_campaigns c join hub_ad_program_mappings m on m.id = $2 and c.created_at < m.created_at
  where c.account_id = $1 and c.external_campaign_id is not null`

/** What was asked for and never answered has this name there, and is new. */
async function findStray({ asService }: FunctionCall, access: AdAccess, row: Platform, { id, name }: Mapping) {
  const there = await adNetworks[row.platform].campaigns(access)
  const known = await asService((sql) => sql.query<{ id: string }>(readKnown, [row.account?.id, id]))
  const ours = new Set(known.map((row) => row.id))
  return there.find((one) => one.name === name && one.status === 'paused' && !ours.has(one.external_campaign_id))
}

/** What has cost something stays in the list of ads. */
const forgetCampaign = `
  with kept as (update hub_ad_campaigns set status = 'removed', pending_since = null
    where id = $1 and exists (select from hub_ad_performance where campaign_id = $1) returning id)
  delete from hub_ad_campaigns where id = $1 and not exists (select from hub_ad_performance where campaign_id = $1)`

/** Takes away what was built of a program at a network. Throws where something is left there. */
async function clearBuilt(call: FunctionCall, access: AdAccess, row: Platform, mappings: Mapping[]): Promise<void> {
  const { asService } = call
  for (const mapping of mappings.filter((one) => one.object_type === 'campaign')) {
    const { id, campaign_id, external_id, is_gone } = mapping
    // oxlint-disable-next-line no-await-in-loop -- a network sees one change of an account at a time
    const left = external_id ?? (await findStray(call, access, row, mapping))?.external_campaign_id
    // oxlint-disable-next-line no-await-in-loop
    if (left && !is_gone && !(await removeHalfBuilt(access, row.platform, left))) {
      throw new AdRefusal(`One paused campaign is left at ${adTitles[row.platform]}`)
    }
    // oxlint-disable-next-line no-await-in-loop
    await asService(async (sql) => {
      // A reading may have found it meanwhile.
      await sql.query('delete from hub_ad_campaigns where account_id = $1 and external_campaign_id = $2 and id <> $3', [
        row.account?.id,
        left ?? '',
        campaign_id,
      ])
      await sql.query('delete from hub_ad_program_mappings where platform_id = $1 and (id = $2 or campaign_id = $3)', [
        row.id,
        id,
        campaign_id,
      ])
      await sql.query(forgetCampaign, [campaign_id])
    })
  }
}

/** From its first step on a campaign is one of the list, so that the stop, the caps and the readings know it. */
const beginCampaign = `
  insert into hub_ad_campaigns (id, workspace_id, created_by, account_id, platform, name, objective, budget_type, budget_amount, currency,
    start_date, end_date, targeting, channel, pending_since)
  values ($1, $2, $3, $4, $5, $6, $7, $8, $9, $10, $11, $12, $13, $14, now())`

const beginMapping = `
  insert into hub_ad_program_mappings (program_id, workspace_id, platform_id, compilation_id, campaign_id, object_type, object_key, name)
  values ($1, $2, $3, $4, $5, $6, $7, $8) returning id`

const isWanted = `select from hub_ad_program_platforms where id = $1 and status = 'publishing'`

type Building = { call: FunctionCall; row: Platform; spec: AdProgramSpec; account: AdAccountRow }

/** Notes that something is being asked for, before it is. */
async function noteBegun(
  { call, row, spec, account }: Building,
  planned: PlannedCampaign,
  key: string,
  campaign: string,
) {
  const [at, place] = key.split('.').map(Number)
  const step = planned.steps[place ?? 0]!
  const { budget, targeting } = spec
  return call.asService(async (sql) => {
    const [wanted] = await sql.query(isWanted, [row.id])
    if (!wanted) throw new FunctionProblem(409, 'Somebody has reset this publication')
    if (place === 0) {
      await sql.query(beginCampaign, [
        campaign,
        row.workspace_id,
        call.userId,
        account.id,
        row.platform,
        planned.name,
        spec.objective.primary,
        planned.budget_type,
        planned.budget_amount,
        account.currency,
        budget.startDate?.slice(0, 10) ?? null,
        budget.endDate?.slice(0, 10) ?? null,
        { locations: targeting.geo.included.filter(({ type }) => type === 'country').map(({ value }) => value) },
        planned.channel,
      ])
    }
    const values = [
      row.program_id,
      row.workspace_id,
      row.id,
      row.compilation_id,
      campaign,
      step.kind,
      `${at}.${place}`,
      step.name,
    ]
    const [mapping] = await sql.query<{ id: string }>(beginMapping, values)
    return mapping?.id
  })
}

/** Notes what the network made, before anything else is asked of it. */
async function noteMade(
  { call, account }: Building,
  mapping: string | undefined,
  campaign: string,
  kind: string,
  made: string,
) {
  await call.asService(async (sql) => {
    await sql.query('update hub_ad_program_mappings set external_id = $2 where id = $1', [mapping, made])
    if (kind === 'campaign') {
      // A reading that was faster has found it as one of somebody else.
      await sql.query('delete from hub_ad_campaigns where account_id = $1 and external_campaign_id = $2 and id <> $3', [
        account.id,
        made,
        campaign,
      ])
      await sql.query(
        `update hub_ad_campaigns set external_campaign_id = $2, status = 'paused', pending_since = now() where id = $1`,
        [campaign, made],
      )
    } else {
      await sql.query('update hub_ad_campaigns set pending_since = now() where id = $1', [campaign])
    }
    if (kind === 'group') {
      await sql.query(
        `insert into hub_ad_groups (campaign_id, external_group_id, name, status, is_made_here)
         select $1, $2, name, 'active', false from hub_ad_program_mappings where id = $3 on conflict do nothing`,
        [campaign, made, mapping],
      )
    }
  })
}

/** Builds one campaign, from where an earlier try got to. */
async function buildCampaign(
  building: Building,
  planned: PlannedCampaign,
  at: number,
  before: Mapping[],
  tell: () => Promise<void>,
) {
  const campaign = before[0]?.campaign_id ?? randomUUID()
  const made: Made = { campaign: '', groups: [] }
  for (const [place, { kind, make }] of planned.steps.entries()) {
    let external = before[place]?.external_id
    if (!external) {
      // oxlint-disable-next-line no-await-in-loop -- each builds on the one before
      const mapping = await noteBegun(building, planned, `${at}.${place}`, campaign)
      // oxlint-disable-next-line no-await-in-loop
      external = await make(made)
      if (!external) throw new AdRefusal(`${adTitles[building.row.platform]} answered something unknown`)
      // oxlint-disable-next-line no-await-in-loop
      await noteMade(building, mapping, campaign, kind, external)
    }
    if (kind === 'campaign') made.campaign = external
    if (kind === 'group') made.groups.push(external)
    // oxlint-disable-next-line no-await-in-loop
    await tell()
  }
}

const keepBuilt = `
  update hub_ad_program_platforms p set status = 'paused', last_error = null, published_at = now(), started_at = null, ad_health = null,
    external_campaign_id = f.campaign, external_ad_group_id = f.ad_group, external_ad_id = f.ad
  from (select (array_agg(external_id order by created_at) filter (where object_type = 'campaign'))[1] as campaign,
      (array_agg(external_id order by created_at) filter (where object_type = 'group'))[1] as ad_group,
      (array_agg(external_id order by created_at) filter (where object_type = 'ad'))[1] as ad
    from hub_ad_program_mappings where platform_id = $1) f
  where p.id = $1 and p.status = 'publishing'`

const keepFailure = `
  update hub_ad_program_platforms set status = 'failed', last_error = $2, external_campaign_id = null, external_ad_group_id = null,
    external_ad_id = null, published_at = null where id = $1 and status = 'publishing'`

export const noteEvent = (
  sql: Sql,
  event: { program_id: string; workspace_id: string; platform?: string },
  type: string,
  details: object,
  actor: string | null,
) =>
  sql.query(
    `insert into hub_ad_program_events (program_id, workspace_id, platform, event_type, details, actor_id) values ($1, $2, $3, $4, $5, $6)`,
    [event.program_id, event.workspace_id, event.platform ?? null, type, details, actor],
  )

/** Builds all campaigns of a program at one network, paused. What cannot be finished is taken away, and says why. */
export async function buildPlatform(call: FunctionCall, id: string): Promise<void> {
  const { asService, backend, userId } = call
  const [row] = await asService((sql) => sql.query<Platform>(readPlatform, [id]))
  const spec = readProgramSpec(row?.spec)
  if (!row || !spec) return
  const fail = (error: FunctionProblem) =>
    asService(async (sql): Promise<void> => {
      await sql.query(keepFailure, [id, error.message])
      await noteEvent(sql, row, 'failed', { problem: error.message }, userId)
    })
  const { account } = row
  if (!account) return fail(new FunctionProblem(409, 'Please connect your ad platform first'))
  let access: AdAccess | undefined
  const leftOut = new Set<string>()
  try {
    access = await accessTo(backend, account)
    const planning: Planning = {
      access,
      program: row.program,
      objective: spec.objective.primary,
      media: await materialOf(call, spec, row),
      tellUnknown: (names) => names.forEach((name) => leftOut.add(name)),
    }
    const planned = planFor(row.platform, planning, row.payload)
    const before = await asService((sql) => sql.query<Mapping>(readMappings, [id]))
    // What belongs to another version of the program, or was asked for and never answered, makes room first.
    const isGood = before.every((one) => one.compilation_id === row.compilation_id && one.external_id && !one.is_gone)
    if (!isGood) await clearBuilt(call, access, row, before)
    const kept = isGood ? before : []
    const steps: Step[] = planned.flatMap((one) => one.steps.map(({ kind, name }) => ({ kind, name, done: false })))
    const show = () =>
      asService((sql) =>
        sql.query(
          `update hub_ad_program_platforms set steps = $2, left_out = array(select distinct unnest(left_out || $3::text[])) where id = $1`,
          [id, JSON.stringify(steps), [...leftOut]],
        ),
      )
    await show()
    for (const [at, one] of planned.entries()) {
      // oxlint-disable-next-line no-await-in-loop -- a network sees one change of an account at a time
      await buildCampaign(
        { call, row, spec, account },
        one,
        at,
        kept.filter(({ object_key }) => object_key.startsWith(`${at}.`)),
        async () => {
          steps.find(({ done }) => !done)!.done = true
          await show()
        },
      )
    }
    await asService(async (sql) => {
      await sql.query(keepBuilt, [id])
      await sql.query(
        `update hub_ad_campaigns set pending_since = null
         where id in (select campaign_id from hub_ad_program_mappings where platform_id = $1)`,
        [id],
      )
      await noteEvent(sql, row, 'built', { account: account.account_name, left_out: [...leftOut] }, userId)
    })
  } catch (error) {
    // What went wrong here is tried again, from where it was.
    if (!(error instanceof FunctionProblem)) throw error
    const left = access && (await takeAway(call, access, row))
    await fail(left ? new AdRefusal(`${error.message.replace(/\.?$/, '.')} ${left}`) : error)
  }
}

/** What is left at the network, in words for people; undefined for nothing. */
async function takeAway(call: FunctionCall, access: AdAccess, row: Platform): Promise<string | undefined> {
  const built = await call.asService((sql) => sql.query<Mapping>(readMappings, [row.id]))
  try {
    await clearBuilt(call, access, row, built)
    return undefined
  } catch (error) {
    if (error instanceof FunctionProblem) return error.message
    throw error
  }
}
