/*
 * Serves the requests that a workspace makes of one ad network; adsApi takes the platform and
 * returns the handler for it. A request passes through fixed steps: a signed-in caller, a body
 * checked against the order schema, a right in the workspace, and then a chain of branches on the
 * action. Orders without a campaign look up the account first, and campaign orders read the
 * campaign and compare its workspace and platform before anything is changed. The right is asked
 * only for the workspace_id that was sent, so each later query or comparison must tie its rows to
 * that same workspace.
 */
import * as v from 'valibot'
import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { connectionTo } from '~/backend/server/connections/connectionTo'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { accessTo, accountColumns, adNetworks, type AdAccountRow } from './adAccess'
import type { NetworkAccount } from './adNetwork'
import { changeCampaign, checkCampaign, readCampaign, renameCampaign } from './changeCampaign'
import { actOnConversions, newConversion } from './conversionActions'
import { interestOf } from './interests'
import { actOnKeywords, isAboutKeywords, isOnlyRead, keywordOrders } from './keywordActions'
import { actOnRecommendation, fetchRecommendations, recommendationActions } from './recommendations'
import { actOnSearchAds, isAboutSearchAds, searchAdOrders } from './searchAdActions'
import { syncAccount } from './syncAccount'

const uuid = v.pipe(v.string(), v.uuid())
const word = v.pipe(v.string(), v.maxLength(200))
const day = v.pipe(v.string(), v.isoDate())
const ofWorkspace = { workspace_id: uuid }
const ofCampaign = { ...ofWorkspace, campaign_id: uuid }

/** Every network finds its account under its own name for it. */
const accountNames = { account_id: v.optional(word), advertiser_id: v.optional(word), customer_id: v.optional(word) }
/**
 * Shared by two actions that end in the same last return of adsApi. Deleting is not among the
 * values, so it can't slip in as a change of status.
 */
const statusChange = v.object({ status: v.picklist(['active', 'paused']) })

/**
 * The action picks which object the rest of the body must fit, and an unlisted action is refused.
 * Later branches rely on these shapes: after a check on the action, or on whether a key is
 * present, TypeScript knows which fields exist. A new order needs both an entry here and a branch
 * in adsApi, placed before the return that would otherwise catch it.
 */
const order = v.variant('action', [
  v.object({ ...ofWorkspace, action: v.literal('find_accounts') }),
  v.object({ ...ofWorkspace, ...accountNames, action: v.literal('full_sync') }),
  v.object({ ...ofWorkspace, ...accountNames, action: v.literal('get_recommendations') }),
  v.object({ ...ofWorkspace, ...accountNames, action: v.literal('list_audiences') }),
  v.object({ ...ofWorkspace, ...accountNames, action: v.literal('conversions') }),
  v.object({ ...ofWorkspace, ...accountNames, action: v.literal('create_conversion_action'), data: newConversion }),
  v.object({
    ...ofWorkspace,
    ...accountNames,
    action: v.literal('find_interests'),
    interests: v.pipe(v.array(v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(200))), v.maxLength(50)),
  }),
  v.object({
    ...ofWorkspace,
    action: v.picklist(recommendationActions),
    recommendation_id: uuid,
    dismiss_reason: v.optional(v.pipe(v.string(), v.maxLength(1000))),
  }),
  v.object({ ...ofWorkspace, action: v.literal('disconnect'), account_id: uuid }),
  v.object({ ...ofCampaign, action: v.literal('update_campaign_status'), data: statusChange }),
  v.object({ ...ofCampaign, action: v.literal('pause_resume'), data: statusChange }),
  v.object({
    ...ofCampaign,
    action: v.literal('update_budget'),
    data: v.object({ budget_amount: v.pipe(v.number(), v.minValue(0.01), v.maxValue(1e9)) }),
  }),
  v.object({
    ...ofCampaign,
    action: v.literal('update_campaign'),
    data: v.object({ name: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(200)) }),
  }),
  v.object({
    ...ofCampaign,
    action: v.literal('update_dates'),
    data: v.object({ start_date: v.optional(day), end_date: v.optional(v.nullable(day)) }),
  }),
  v.object({
    ...ofCampaign,
    action: v.literal('update_countries'),
    data: v.object({
      countries: v.pipe(v.array(v.pipe(v.string(), v.regex(/^[A-Z]{2}$/))), v.minLength(1), v.maxLength(250)),
    }),
  }),
  v.object({
    ...ofCampaign,
    action: v.literal('update_ad'),
    data: v.object({
      id: uuid,
      asset_id: v.nullable(uuid),
      headline: v.pipe(v.string(), v.maxLength(90)),
      description: v.pipe(v.string(), v.maxLength(2000)),
      call_to_action: word,
      link_url: v.pipe(v.string(), v.trim(), v.url('Each ad needs a link'), v.maxLength(2000)),
    }),
  }),
  v.object({
    ...ofCampaign,
    action: v.literal('remove_ad'),
    data: v.object({ id: uuid }),
  }),
  v.object({ ...ofCampaign, action: v.literal('check_campaign') }),
  v.object({ ...ofCampaign, action: v.literal('delete_campaign') }),
  ...keywordOrders,
  ...searchAdOrders,
])

/** Whoever is in this list may do so; the gate for money and the row rules ask again for each campaign. */
async function require({ asCaller }: FunctionCall, workspaceId: string, level: 'view' | 'contribute' | 'manage') {
  // The select names no columns, so a match gives one empty row, which is still truthy, and no
  // match gives no row at all.
  const [allowed] = await asCaller((sql) =>
    sql.query(`select where $1 in (select my_workspaces('marketing', $2))`, [workspaceId, level]),
  )
  if (allowed) return
  throw new FunctionProblem(
    403,
    level === 'manage' ? 'Only ad admins can connect accounts' : 'You may not change ads in this workspace',
  )
}

/** The first account of a network is its default one, until somebody chooses another. */
const keepAccounts = `
  insert into hub_ad_platform_accounts as a (workspace_id, created_by, platform, account_id, account_name, currency, manager_id, connection_id,
    is_default, token_expires_at)
  select $1, $2, $3, r.account_id, r.account_name, r.currency, r.manager_id, r.connection_id,
    row_number() over (order by r.ordinality) = 1 and not exists (select from hub_ad_platform_accounts where workspace_id = $1 and platform = $3 and is_default),
    o.token_expires_at
  from jsonb_populate_recordset(null::hub_ad_platform_accounts, $4::jsonb) with ordinality r join oauth_connections o on o.id = r.connection_id
  on conflict (workspace_id, platform, account_id) do update set account_name = excluded.account_name, currency = excluded.currency,
    manager_id = excluded.manager_id, connection_id = excluded.connection_id, token_expires_at = excluded.token_expires_at`

/**
 * Takes only sign-ins that belong to no single user, oldest first. That order decides who gets an
 * account that several open and nobody holds yet. The accounts array lists the network's own
 * account ids already stored under each sign-in.
 */
const readSignIns = `
  select o.id, array(select account_id from hub_ad_platform_accounts a where a.connection_id = o.id) as accounts
  from oauth_connections o where workspace_id = $1 and provider = $2 and user_id is null order by created_at`

/** Reads which accounts the sign-ins open. One that several open stays with the one that it has, while that still opens it. */
async function findAccounts(call: FunctionCall, platform: AdPlatform, workspaceId: string) {
  const { asService, backend, userId } = call
  const service = `${platform}-ads`
  const signIns = await asService((sql) =>
    sql.query<{ id: string; accounts: string[] }>(readSignIns, [workspaceId, service]),
  )
  // With no sign-in to go through, the connection is still asked for, without an id, so that a
  // problem it throws reaches the caller instead of a count of 0.
  if (signIns.length === 0) await connectionTo(backend, service, { workspaceId })
  // Keyed by the network's account id, so each account is sent to the upsert once. Postgres
  // refuses an "on conflict do update" that would touch the same row twice in one statement.
  const found = new Map<string, NetworkAccount & { connection_id: string }>()
  const problems: FunctionProblem[] = []
  for (const { id, accounts } of signIns) {
    try {
      // oxlint-disable-next-line no-await-in-loop -- a few at most
      const opened = await adNetworks[platform].accounts(await connectionTo(backend, service, { workspaceId, id }))
      for (const one of opened) {
        // Say sign-ins A and B, A being older, both open account 7. If 7 is stored under B, A sets
        // it first and B then replaces it. If it is stored under A or is new, B finds it taken and
        // leaves it. If B holds it but no longer opens it, A's entry stands.
        if (!found.has(one.account_id) || accounts.includes(one.account_id)) {
          found.set(one.account_id, { ...one, connection_id: id })
        }
      }
    } catch (error) {
      // An unexpected error ends the whole run before anything is stored; only a FunctionProblem
      // lets the other sign-ins have their turn.
      if (!(error instanceof FunctionProblem)) throw error
      problems.push(error)
    }
  }
  // Stores what was found before any problem is thrown, so one failing sign-in doesn't cost the
  // others their accounts. On conflict is_default is left alone, which keeps a default that
  // somebody chose. An empty list inserts nothing.
  await asService((sql) =>
    sql.query(keepAccounts, [workspaceId, userId, platform, JSON.stringify([...found.values()])]),
  )
  // That another sign-in is over stands beside it.
  const [problem] = problems.filter((one) => problems.length === signIns.length || !isOver(one))
  // If two of three sign-ins work and the third has expired, nothing is thrown. If the third
  // failed for another reason, that problem is thrown. If all three failed, the first problem is
  // thrown, even an expired one.
  if (problem) throw problem
  // Counts the accounts opened in this run, those already stored included.
  return { accounts: found.size }
}

const isOver = (problem: FunctionProblem) => problem instanceof ConnectionProblem && problem.trouble === 'expired'

/** Forgets an account with all that was synced. Its ads go on at the network. */
async function forgetAccount({ asService, userId }: FunctionCall, workspaceId: string, id: string) {
  // One statement, so the deletions and both log entries happen together or not at all. The logs
  // read from the deleted row, so an id that matches nothing leaves no entry. Both deletions name
  // the workspace, which keeps an id from elsewhere out of reach. Recommendations in a status
  // other than open or applying aren't deleted here.
  await asService((sql) =>
    sql.query(
      `with undecided as (
         delete from hub_ad_recommendations where workspace_id = $1 and account_id = $2 and status in ('open', 'applying')),
       gone as (delete from hub_ad_platform_accounts where workspace_id = $1 and id = $2 returning *),
       told as (
         insert into activity_log (workspace_id, user_id, action, details)
         select workspace_id, $3, 'ad_platform_disconnected', jsonb_build_object('accountId', id, 'entity_name', coalesce(account_name, account_id),
           'platform', platform, 'category', 'advertising', 'timestamp', now()) from gone)
       insert into hub_ad_audit_logs (workspace_id, actor_user_id, action_type, object_type, object_id, object_name, platform, details)
       select workspace_id, $3, 'account_disconnected', 'account', id, coalesce(account_name, account_id), platform, '{"outcome": "done"}'
       from gone`,
      [workspaceId, id, userId],
    ),
  )
  return { success: true }
}

/** Which of these words a network knows, and what it offers for each. One that can't be asked says nothing of them. */
async function findInterests({ backend }: FunctionCall, account: AdAccountRow, words: string[]) {
  try {
    const found = await adNetworks[account.platform].interests(await accessTo(backend, account), words)
    // Answers are matched to words by position, so the network's list must keep the order of the
    // words. A missing entry counts as no suggestions.
    return words.map((word, at) => {
      const near = found[at] ?? []
      return { word, isKnown: Boolean(interestOf(word, near)), near: near.map((one) => one.name) }
    })
  } catch (error) {
    // An empty list differs from a list of words with isKnown false: the first means that nobody
    // could be asked, the second that the network doesn't know them.
    if (error instanceof ConnectionProblem) return []
    throw error
  }
}

/** All that is asked of one ad network, with the sign-ins of the workspace. */
export const adsApi = (platform: AdPlatform) =>
  edgeFunction(async (call) => {
    if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
    const sent = await readBody(call.request, order)
    const { workspace_id } = sent
    // These two need the highest level because they change which accounts the workspace has. Of
    // the rest, isOnlyRead decides which need just the right to view.
    const isAdmins = sent.action === 'find_accounts' || sent.action === 'disconnect'
    await require(call, workspace_id, isAdmins ? 'manage' : isOnlyRead(sent) ? 'view' : 'contribute')
    if (sent.action === 'find_accounts') return findAccounts(call, platform, workspace_id)
    // Here account_id is the uuid of the stored row, while in the account orders below it is the
    // network's own name for the account.
    if (sent.action === 'disconnect') return forgetAccount(call, workspace_id, sent.account_id)
    if ('recommendation_id' in sent) return actOnRecommendation(call, platform, sent)
    // Orders that have neither a campaign nor an account name must have returned by now, since
    // what is left here is looked up by one of the three names.
    if (!('campaign_id' in sent)) {
      // The first name present wins: with only customer_id '55' sent, '55' is looked up, but an
      // account_id beside it would be used instead.
      const name = sent.account_id ?? sent.advertiser_id ?? sent.customer_id
      const [account] = await call.asCaller((sql) =>
        sql.query<AdAccountRow>(
          `select ${accountColumns} from hub_ad_platform_accounts a where workspace_id = $1 and platform = $2 and account_id = $3`,
          [workspace_id, platform, name],
        ),
      )
      if (!account) throw new FunctionProblem(404, 'This account is no longer connected')
      if (sent.action === 'list_audiences') {
        return { audiences: await adNetworks[platform].audiences(await accessTo(call.backend, account)) }
      }
      if (sent.action === 'conversions') return actOnConversions(call, account)
      // Calls the same function as the order above; the data passed along is the only difference.
      if (sent.action === 'create_conversion_action') return actOnConversions(call, account, sent.data)
      if (sent.action === 'find_interests') {
        return { interests: await findInterests(call, account, sent.interests) }
      }
      if (sent.action === 'get_recommendations') return fetchRecommendations(call, account.id)
      // Reached by full_sync as the one account order left. Another one added without its own
      // branch would start a sync.
      return syncAccount(call.backend, account.id)
    }
    const { campaign_id: id } = sent
    // Only the campaign's id goes in, so the comparison that follows is what ties the row to the
    // request. A caller with rights in workspace A who sends A's id with a campaign of workspace B
    // passes the earlier check and is stopped here.
    const row = await readCampaign(call, id)
    // The right was asked for this workspace.
    if (row.workspace_id !== workspace_id || row.platform !== platform) {
      throw new FunctionProblem(404, 'This campaign no longer exists')
    }
    // These two groups come first because their orders carry a campaign_id too and would otherwise
    // run on to the last return.
    if (isAboutKeywords(sent)) return actOnKeywords(call, row, sent)
    if (isAboutSearchAds(sent)) return actOnSearchAds(call, row, sent)
    if (sent.action === 'check_campaign') return { status: await checkCampaign(call, row) }
    if (sent.action === 'update_campaign') return renameCampaign(call, row, sent.data.name)
    // From here on, most orders become one change object for changeCampaign, where the key says
    // what changes: status, ad, days, countries or budget.
    if (sent.action === 'delete_campaign') return { result: await changeCampaign(call, id, { status: 'deleted' }) }
    if (sent.action === 'update_ad') return { result: await changeCampaign(call, id, { ad: sent.data }) }
    if (sent.action === 'remove_ad') {
      return { result: await changeCampaign(call, id, { ad: { ...sent.data, removed: true } }) }
    }
    if (sent.action === 'update_dates') return { result: await changeCampaign(call, id, { days: sent.data }) }
    if (sent.action === 'update_countries') return { result: await changeCampaign(call, id, sent.data) }
    if (sent.action === 'update_budget') {
      return { result: await changeCampaign(call, id, { budget: sent.data.budget_amount }) }
    }
    // Left for update_campaign_status and pause_resume, whose data is already a change object such
    // as { status: 'paused' }.
    return { result: await changeCampaign(call, id, sent.data) }
  })
