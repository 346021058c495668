import { beforeAll, expect, it } from 'vitest'
import { behave, connectAds as connect, newAccount, newPicture } from '~/tools/testAds'
import { backendItself, callFunction, newOperator, newTeam, runJobs, sentTo } from '~/tools/testPeople'

/**
 * The people come back keyed by role, so helpers take a role and look up that person's client.
 * Many queries below name no workspace and still expect just the rows of their own team: they rest
 * on what the signed-in person is allowed to see.
 */
const team = () => newTeam('owner', 'editor', 'viewer')
type Team = Awaited<ReturnType<typeof team>>
type Who = 'owner' | 'editor' | 'viewer'

/**
 * The same id goes out under three names, so that one helper serves four functions. Further down,
 * Google is asked with customer_id, TikTok with advertiser_id and Meta with account_id. It is the
 * network's id of the account, not the id of our row.
 */
const sync = ({ workspaceId, people }: Team, platform: string, account_id: string, who: Who = 'editor') =>
  callFunction(people[who].client, `${platform}-ads-api`, {
    action: 'full_sync',
    workspace_id: workspaceId,
    account_id,
    advertiser_id: account_id,
    customer_id: account_id,
  })
/**
 * Sorting by name fixes which campaign comes first. "Autumn glazes, search" does, and it still
 * does after its renaming to "All glazes". Reading as the viewer also shows that the right to view
 * is enough here.
 */
const campaignsOf = async ({ people, workspaceId }: Team, platform: string) =>
  (
    await people.viewer.client
      .from('hub_ad_campaigns')
      .select()
      .eq('workspace_id', workspaceId)
      .eq('platform', platform)
      .order('name')
      .throwOnError()
  ).data
/**
 * The body goes out as it is, without a workspace added. Actions on campaigns or proposals name
 * their ids, while stop_all and lift_stop have to carry workspace_id themselves.
 */
const act = ({ people }: Team, who: Who, body: object) => callFunction(people[who].client, 'ad-campaign-actions', body)

/**
 * Shared by the four runs of the first test and by the test of alerts. The runs stay apart because
 * they filter by platform, and a new test that stops ads or sets caps here would disturb them.
 */
let halden: Team
beforeAll(async () => {
  halden = await team()
  // The membership is changed by the backend rather than by one of the people. With "view" on
  // marketing the viewer can read campaigns, yet gets 403 when trying to rename one.
  const backend = backendItself()
  await backend
    .from('memberships')
    .update({ module_permissions: { marketing: 'view' } })
    .eq('workspace_id', halden.workspaceId)
    .eq('user_id', halden.people.viewer.userId)
    .throwOnError()
})

it.each(['google', 'meta', 'linkedin', 'tiktok'])(
  'reads campaigns and results from %s, and changes them there first',
  async (platform) => {
    const account = newAccount()
    const [first] = await connect(halden, platform, account)
    expect(await sync(halden, platform, first!.account_id)).toEqual({ campaigns_synced: 2 })
    // A second reading doubles nothing.
    await sync(halden, platform, first!.account_id)
    const [glazes] = await campaignsOf(halden, platform)
    expect(glazes).toMatchObject({ name: 'Autumn glazes, search', status: 'active', budget_amount: 20 })
    expect(glazes?.targeting).toEqual({ locations: ['NO'] })
    // 86,400,000 ms are one day. Cutting the ISO text after ten characters leaves the date in UTC,
    // so near midnight this may differ from the local yesterday.
    const day = new Date(Date.now() - 86_400_000).toISOString().slice(0, 10)
    // One day is both the start and the end, so both ends count. The platform is needed as a
    // criterion because the runs for other networks leave their results in the same workspace.
    const { data: totals } = await halden.people.viewer.client.rpc('ad_totals', {
      p_workspace_id: halden.workspaceId,
      p_from: day,
      p_to: day,
      p_criteria: { platform: [platform] },
    })
    // The account was read twice by now. Had the second reading added to the first, this would be
    // a spend of 36 with 160 clicks.
    expect(totals).toMatchObject([{ currency: 'EUR', spend: 18, clicks: 80, conversions: 2 }])

    // A refusal by a network would come back inside `results`, one entry for each campaign, while
    // the call as a whole still succeeds. That is why success is checked per entry.
    expect(await act(halden, 'editor', { action: 'pause', campaign_ids: [glazes!.id] })).toMatchObject({
      results: [{ success: true }],
    })
    const rename = { action: 'update_campaign', campaign_id: glazes!.id, data: { name: 'All glazes' } }
    const send = (who: Who, workspace_id: string) =>
      callFunction(halden.people[who].client, `${platform}-ads-api`, { ...rename, workspace_id })
    expect(await send('viewer', halden.workspaceId)).toEqual({ refused: 403 })
    await send('editor', halden.workspaceId)
    // Reads from the network once more, so that the new name and the pause checked next are what
    // it holds, and not merely what was saved here when the change was sent.
    await sync(halden, platform, first!.account_id)
    expect((await campaignsOf(halden, platform))[0]).toMatchObject({ name: 'All glazes', status: 'paused' })
  },
)

it.each(['google', 'meta', 'linkedin', 'tiktok'])(
  'changes at %s until when a campaign runs, and keeps the end that the network refuses to change',
  async (platform) => {
    // A team of its own, because stop_all below stops the ads of the whole workspace.
    const place = await team()
    const account = newAccount()
    const [first] = await connect(place, platform, account)
    await sync(place, platform, first!.account_id)
    // The account brings two campaigns and `single` fails on more than one row, hence the limit.
    // By name the first is "Autumn glazes, search".
    const now = async () =>
      (await place.people.owner.client.from('hub_ad_campaigns').select().order('name').limit(1).single()).data!
    const { id: campaign_id, start_date } = await now()
    expect(start_date).toBe('2026-01-05')
    // Null stands for no end at all, which is different from leaving the end as it is.
    const change = (end_date: string | null) =>
      callFunction(place.people.editor.client, `${platform}-ads-api`, {
        action: 'update_dates',
        workspace_id: place.workspaceId,
        campaign_id,
        data: { end_date },
      })
    expect(await change('2035-03-31')).toMatchObject({ result: { success: true } })
    await sync(place, platform, first!.account_id)
    expect(await now()).toMatchObject({ start_date, end_date: '2035-03-31' })

    // A network's no is an answer with success false and its own words, not a refused call. The
    // row keeps the end that still holds at the network, and the words are kept in `problem` for
    // people to see.
    await behave(account, { refuses_changes: 1 })
    expect(await change('2035-02-28')).toMatchObject({
      result: { success: false, error: 'Your account is under review' },
    })
    expect(await now()).toMatchObject({ end_date: '2035-03-31', problem: 'Your account is under review' })

    // Longer costs more: not while all ads are stopped. Shorter always passes.
    await behave(account, { refuses_changes: 0 })
    await act(place, 'editor', { action: 'stop_all', workspace_id: place.workspaceId })
    // Without an end the campaign would run longer than until 31 March 2035, so null falls under
    // the stop. The next call passes during the same stop, since 28 February is earlier than the
    // stored end.
    expect(await change(null)).toEqual({ refused: 400 })
    expect(await change('2035-02-28')).toMatchObject({ result: { success: true } })
    // Lifting the stop is left to the owner: the test of budgets shows that an editor gets 403 for
    // it. Then the very change that was refused above goes through.
    await act(place, 'owner', { action: 'lift_stop', workspace_id: place.workspaceId })
    expect(await change(null)).toMatchObject({ result: { success: true } })
    await sync(place, platform, first!.account_id)
    expect(await now()).toMatchObject({ end_date: null })
  },
)

it('opens the accounts of several sign-ins, each by its own', async () => {
  const place = await team()
  const { client } = place.people.owner
  // This answer is dropped because the second call returns the accounts of both sign-ins.
  await connect(place, 'tiktok', newAccount())
  const accounts = await connect(place, 'tiktok', newAccount())
  expect(accounts).toHaveLength(2)
  // Both are read at the same time. `Promise.all` keeps the order of the accounts, so the two
  // answers can be compared as a list.
  expect(await Promise.all(accounts.map(({ account_id }) => sync(place, 'tiktok', account_id)))).toEqual([
    { campaigns_synced: 2 },
    { campaigns_synced: 2 },
  ])
  // One sign-in ends: the accounts of the other one go on.
  const [lost] = accounts
  // This function takes its ids as workspaceId and connectionId, unlike the calls with
  // workspace_id elsewhere. It ends a connection, not a single account.
  await callFunction(client, 'tiktok-ads-oauth', {
    action: 'disconnect',
    workspaceId: place.workspaceId,
    connectionId: lost!.connection_id,
  })
  // Campaigns of the ended sign-in are still listed as active here, one for each account. The
  // pause below therefore has to cope with one whose connection is gone.
  const { data: running } = await client
    .from('hub_ad_campaigns')
    .select('id, account_id')
    .eq('status', 'active')
    .throwOnError()
  const { results } = await act(place, 'editor', { action: 'pause', campaign_ids: running.map(({ id }) => id) })
  // A campaign points to the id of our account row, so it is compared with `id`. The `account_id`
  // of an account is the network's id, which would not match.
  const isLost = (id: string) => running.find((campaign) => campaign.id === id)?.account_id === lost?.id
  expect(results).toHaveLength(2)
  // Results are matched by id and not by position. `toEqual` ignores keys that are undefined, so a
  // success without `trouble` equals the plain { success: true }.
  for (const { id, success, trouble } of results) {
    expect({ success, trouble }).toEqual(isLost(id) ? { success: false, trouble: 'missing' } : { success: true })
  }
})

it('keeps a campaign running, and says why, where the network refuses or does not answer', async () => {
  const place = await team()
  const account = newAccount()
  const [first] = await connect(place, 'meta', account)
  await sync(place, 'meta', first!.account_id, 'owner')
  // One of the two campaigns is active, so the first row is the one to pause. A campaign already
  // paused could not show whether the refusal left it running.
  const [glazes] = (await place.people.owner.client.from('hub_ad_campaigns').select().eq('status', 'active')).data!
  const pause = () => act(place, 'owner', { action: 'pause', campaign_ids: [glazes!.id] })
  const now = async () =>
    (await place.people.owner.client.from('hub_ad_campaigns').select().eq('id', glazes!.id).single()).data

  await behave(account, { refuses_changes: 1 })
  expect(await pause()).toMatchObject({ results: [{ success: false, error: 'Your account is under review' }] })
  expect(await now()).toMatchObject({ status: 'active', problem: 'Your account is under review' })

  // The change arrived and its answer was lost: the network is asked how things stand.
  await behave(account, { refuses_changes: 0, loses_answers: 1 })
  expect(await pause()).toMatchObject({ results: [{ success: true }] })
  // Two things are cleared at once: the words of the earlier refusal, and the mark of doubt,
  // because asking the network settled that the pause had arrived.
  expect(await now()).toMatchObject({ status: 'paused', problem: null, is_uncertain: false })

  // Now the sign-in itself lapses. This is told apart from a refusal by `trouble`, as people have
  // to connect again rather than change something about the campaign.
  await behave(account, { refuses: 1, lapse: 1 })
  expect(await pause()).toMatchObject({ results: [{ success: false, trouble: 'expired' }] })
  const { data } = await place.people.owner.client.from('hub_ad_platform_accounts').select().single()
  // The end of the sign-in was written to the account row, too. With no date there,
  // `Date.parse('')` gives NaN, which is not below or equal to anything, so the check fails as it
  // should.
  expect(Date.parse(data?.token_expires_at ?? '')).toBeLessThanOrEqual(Date.now())
})

it('raises a budget once, within the limit of whoever confirms, below the cap, and never while ads are stopped', async () => {
  const place = await team()
  const [first] = await connect(place, 'linkedin', newAccount())
  await sync(place, 'linkedin', first!.account_id)
  const { client } = place.people.owner
  const glazes = async () =>
    (await client.from('hub_ad_campaigns').select().eq('name', 'Autumn glazes, search').single()).data!
  const { id } = await glazes()
  // Asking for a new budget changes nothing yet; it leaves a pending action that somebody has to
  // confirm. `single` wants exactly one pending row, so an earlier proposal has to be settled
  // before the next call of this helper.
  const propose = async (percent: number) => {
    await act(place, 'editor', { action: 'change_budget', campaign_ids: [id], percent })
    const { data } = await client.from('hub_ad_pending_actions').select().eq('status', 'pending').single()
    return data!.id
  }
  const confirm = (who: Who, actionId: string) => act(place, who, { action: 'confirm_action', actionId })

  // The editor may propose 80% although confirming that much is beyond an editor. The limit is
  // held against whoever confirms, not against whoever asks.
  const far = await propose(80)
  expect(await confirm('viewer', far)).toEqual({ refused: 403 })
  expect(await act(place, 'viewer', { action: 'dismiss_action', actionId: far })).toEqual({ refused: 403 })
  // Invoked directly because `callFunction` gives just the status of a refusal, and here the
  // sentence in its body matters.
  const tooFar = await place.people.editor.client.functions.invoke('ad-campaign-actions', {
    body: { action: 'confirm_action', actionId: far },
  })
  expect((await tooFar.error.context.json()).error).toBe(
    'You can raise a budget by 50% at most. These people can do more: owner',
  )
  expect(await glazes()).toMatchObject({ budget_amount: 20 })
  // Two confirmations race for one action. One does it and the other finds it taken; which is
  // which may vary, hence the sorting. The budget goes from 20 to 36, while doing it twice would
  // give 64.80.
  const both = await Promise.all([confirm('owner', far), confirm('owner', far)])
  expect(both.map(({ state }) => state).toSorted()).toEqual(['done', 'taken'])
  expect(await glazes()).toMatchObject({ budget_amount: 36 })

  // Somebody changed the budget meanwhile: the change asks anew.
  const old = await propose(10)
  // Sets 30 while the proposal was made at 36. The confirmation below therefore answers "moved"
  // instead of raising an amount that nobody looked at.
  const change = {
    action: 'update_budget',
    workspace_id: place.workspaceId,
    campaign_id: id,
    data: { budget_amount: 30 },
  }
  await callFunction(client, 'linkedin-ads-api', change)
  expect(await confirm('owner', old)).toEqual({ state: 'moved' })

  // Even counted from 30, a raise of 10% comes to 33, which is above a cap of 32.
  await client
    .from('hub_ad_safety_settings')
    .update({ daily_caps: { EUR: 32 } })
    .eq('workspace_id', place.workspaceId)
  expect(await confirm('owner', old)).toEqual({ refused: 400 })
  // The cap has to go first, so that the next refusal can come from nothing but the stop.
  await client.from('hub_ad_safety_settings').update({ daily_caps: {} }).eq('workspace_id', place.workspaceId)

  // One result, because one of the two campaigns was running.
  expect(await act(place, 'editor', { action: 'stop_all', workspace_id: place.workspaceId })).toMatchObject({
    results: [{ success: true }],
  })
  expect(await confirm('owner', old)).toEqual({ refused: 400 })
  const start = { action: 'enable', campaign_ids: [id] }
  // During a stop, starting a campaign fails inside `results`, while confirming a raise is refused
  // as a whole with 400. Callers have to look in both places.
  expect(await act(place, 'owner', start)).toMatchObject({ results: [{ success: false }] })
  // An editor may stop all ads but not lift the stop, so whoever halts spending in a hurry may
  // need an owner to resume it.
  expect(await act(place, 'editor', { action: 'lift_stop', workspace_id: place.workspaceId })).toEqual({ refused: 403 })
  await act(place, 'owner', { action: 'lift_stop', workspace_id: place.workspaceId })
  expect(await act(place, 'owner', start)).toMatchObject({ results: [{ success: true }] })
  // The same action was answered with "moved" once and refused twice, and still can be confirmed.
  // None of those attempts used it up.
  expect(await confirm('owner', old)).toMatchObject({ state: 'done' })
})

it('splits a budget over campaigns by their results, and ends at the first that its network refuses', async () => {
  const place = await team()
  const account = newAccount()
  const [first] = await connect(place, 'meta', account)
  const [second] = await connect(place, 'linkedin', newAccount())
  await sync(place, 'meta', first!.account_id)
  await sync(place, 'linkedin', second!.account_id)
  const ask = (who: Who, order: object) =>
    callFunction(place.people[who].client, 'ai-ad-optimizer', { workspaceId: place.workspaceId, ...order })
  // Keyed by id, so that amounts before and after can be compared whatever the order of the rows.
  const budgets = async () =>
    new Map(
      (await place.people.owner.client.from('hub_ad_campaigns').select('id, budget_amount').throwOnError()).data.map(
        (one) => [one.id, one.budget_amount],
      ),
    )
  const before = await budgets()
  // The plan is a mere suggestion: the budgets it reports as current are those read just before,
  // and nothing changes until apply_budget.
  const plan = await ask('editor', { action: 'optimize_budget', campaignIds: [...before.keys()], totalBudget: 66 })
  expect(plan).toMatchObject({ source: 'figures', current_allocation: Object.fromEntries(before) })
  const wanted = Object.entries<number>(plan.suggested_allocation)
  // Compared exactly, so shares that were rounded still have to add up to the whole 66.
  expect(wanted.reduce((sum, [, amount]) => sum + amount, 0)).toBe(66)

  // Each share carries the budget it was confirmed against. That lets the function notice later
  // that a campaign stands at another amount, and answer 409.
  const allocations = wanted.map(([campaignId, suggestedBudget]) => ({
    campaignId,
    suggestedBudget,
    currentBudget: before.get(campaignId),
  }))
  const apply = (who: Who) => ask(who, { action: 'apply_budget', allocations })
  expect(await apply('viewer')).toEqual({ refused: 403 })
  // Meta refuses from here on while LinkedIn still accepts, so the split breaks off at the
  // campaign at Meta.
  await behave(account, { refuses_changes: 1 })
  const { results } = await apply('editor')
  expect(results.at(-1)).toMatchObject({ platform: 'meta', success: false, error: 'Your account is under review' })
  // Everything before the last result went through. This is empty if the campaign at Meta came
  // first, and then nothing has moved and there is no 409 to expect below.
  const done = results.slice(0, -1).map(({ id }: { id: string }) => id)
  const now = await budgets()
  // What was changed before the refusal stays changed and is not rolled back; the rest keeps its
  // old budget.
  for (const [id, amount] of wanted) expect(now.get(id)).toBe(done.includes(id) ? amount : before.get(id))
  // Some stand at other amounts now: what was confirmed is no longer what would happen.
  if (done.length > 0) expect(await apply('editor')).toEqual({ refused: 409 })

  // Switching the feature off for this workspace refuses applying as well, with 403, even for the
  // editor who was allowed to a moment ago.
  const off = { p_key: 'ai.ad_optimizer', p_workspace_id: place.workspaceId, p_enabled: false }
  await backendItself().rpc('set_flag_override', off).throwOnError()
  expect(await apply('editor')).toEqual({ refused: 403 })
})

it('has Google rate a search ad, and count what is worth something', async () => {
  const place = await team()
  const [first] = await connect(place, 'google', newAccount())
  await sync(place, 'google', first!.account_id)
  const { client } = place.people.owner
  // `single` holds because the sync stored one group for the whole account, although it has two
  // campaigns.
  const { data: group } = await client.from('hub_ad_groups').select('id, campaign_id').single().throwOnError()
  const ask = (who: Who, action: string, more: object) =>
    callFunction(place.people[who].client, 'google-ads-api', { action, workspace_id: place.workspaceId, ...more })
  // Three headlines and two descriptions are the fewest that Google accepts for a responsive
  // search ad.
  const data = {
    headlines: ['Glazes', 'Blue glazes', 'From Oslo'],
    descriptions: ['Mixed by hand', 'Fired at 1240 degrees'],
    final_url: 'https://halden.example/',
  }
  const ofCampaign = { campaign_id: group.campaign_id }
  const ad = { ...ofCampaign, ad_group_id: group.id, data }
  expect(await ask('viewer', 'create_responsive_ad', ad)).toEqual({ refused: 403 })
  expect(await ask('editor', 'create_responsive_ad', ad)).toEqual({ made: expect.any(String) })
  // The words come back as they were sent, together with the rating that the network adds. The
  // editor gave no strength.
  expect(await ask('editor', 'search_ads', ofCampaign)).toMatchObject({ search_ads: [{ ...data, strength: 'POOR' }] })
  const copy = { p_campaign_id: group.campaign_id, p_new_id: crypto.randomUUID() }
  // The copy is refused by the database function itself, so the error is read from the answer
  // instead of being thrown. `toMatch` with a text looks for it anywhere in the message.
  expect((await client.rpc('duplicate_ad_campaign', copy)).error?.message).toMatch('Only campaigns with images')

  // Conversions belong to an account, not to a campaign, so these calls name the customer instead
  // of a campaign.
  const customer = { customer_id: first!.account_id }
  const conversion = {
    name: 'Order',
    category: 'LEAD',
    conversion_type: 'WEBPAGE',
    counting_type: 'ONE_PER_CLICK',
    value_settings: { default_value: 12.5, always_use_default: false },
  }
  await ask('editor', 'create_conversion_action', { ...customer, data: conversion })
  // The default_value of 12.5 is what comes back as `value`, next to a code for the page.
  expect(await ask('editor', 'conversions', customer)).toMatchObject({
    conversions: [{ name: 'Order', category: 'LEAD', value: 12.5, code: expect.any(String) }],
  })
})

it.each(['google', 'meta', 'linkedin', 'tiktok'])(
  'makes a campaign at %s before it reads active, and leaves none half built',
  async (platform) => {
    const place = await team()
    const account = newAccount()
    const [first] = await connect(place, platform, account)
    const { client } = place.people.owner
    // The id is made here and not by the database, so saving again under it changes the same draft
    // instead of adding another.
    const id = crypto.randomUUID()
    const campaign = {
      id,
      name: 'Spring mugs',
      platform,
      account_id: first!.id,
      budget_amount: 12,
      targeting: { locations: ['NO'], genders: ['female'], interests: ['Interior design', 'pottery'] },
    }
    const ad = {
      headline: 'Mugs',
      description: 'By hand',
      link_url: 'https://halden.example/',
      asset_id: await newPicture(place),
    }
    await client
      .rpc('save_ad_campaign', { p_workspace_id: place.workspaceId, p_campaign: campaign, p_creatives: [ad] })
      .throwOnError()
    // Starting a draft is what creates it at the network, with its group and ads. The same call is
    // repeated below until nothing stands in its way.
    const start = () => act(place, 'editor', { action: 'enable', campaign_ids: [id] })
    const now = async () => (await client.from('hub_ad_campaigns').select().eq('id', id).single()).data

    // Two interests have that name.
    expect((await start()).results[0].error).toMatch(/does not know pottery$/)
    // The bracketed name points to one interest, whereas plain "pottery" fits two and is refused
    // rather than guessed.
    const interests = ['Interior design', 'pottery (craft)']
    await client
      .rpc('save_ad_campaign', {
        p_workspace_id: place.workspaceId,
        p_campaign: { ...campaign, targeting: { ...campaign.targeting, interests } },
        p_creatives: [ad],
      })
      .throwOnError()

    // The campaign gets made, its ad is refused, and the attempt to clear up is refused as well.
    // Both switches are needed to reach the case in which something stays at the network.
    await behave(account, { refuses_ads: 1, refuses_removal: 1 })
    const { results } = await start()
    expect(results[0].error).toContain('This picture shows too much text. One paused campaign is left at')
    // The row stays a draft without an external id, so it does not pass for a campaign that
    // exists. The id of the leftover is kept apart in left_behind_id, so that it can be dealt with
    // later.
    expect(await now()).toMatchObject({
      status: 'draft',
      external_campaign_id: null,
      left_behind_id: expect.any(String),
    })

    await behave(account, { refuses_ads: 0, refuses_removal: 0 })
    expect(await start()).toMatchObject({ results: [{ success: true }] })
    // A successful start also empties left_behind_id. That the leftover is really gone shows at
    // the end of the test, where a sync finds no extra campaign.
    expect(await now()).toMatchObject({
      status: 'active',
      external_campaign_id: expect.any(String),
      left_behind_id: null,
    })
    // An empty change switches nothing; it is used for its answer, which tells what has reached
    // the network so far.
    const { reached } = await (await behave(account, {})).json()
    expect(reached).toMatch(/6005.*6003/)
    // The draft is for women, and the networks are told so differently: Meta with [2], Google by a
    // criterion naming MALE, the other two with the word FEMALE. The quote before MALE keeps that
    // pattern from matching FEMALE.
    expect(reached).toMatch({ google: /"gender":{"type":"MALE"}/, meta: /"genders":\[2\]/ }[platform] ?? /FEMALE/)
    await sync(place, platform, first!.account_id)
    // Exactly one row: the sync recognises the campaign made here by its id at the network and
    // does not store it a second time.
    const { data } = await client.from('hub_ad_campaigns').select('status').eq('name', 'Spring mugs')
    expect(data).toEqual([{ status: 'active' }])

    // Works while the campaign has a single ad. Once there are two, `headlines` below takes over.
    const shown = async () => (await client.from('hub_ad_creatives').select().eq('campaign_id', id).single()).data
    // Carrying the id of the stored ad makes update_ad change that ad. The same action with an
    // unknown id adds one, as "Bowls" shows further down.
    const reworded = { ...ad, id: (await shown())?.id, call_to_action: 'Shop Now', headline: 'Spring is here' }
    const reword = () =>
      callFunction(place.people.editor.client, `${platform}-ads-api`, {
        action: 'update_ad',
        workspace_id: place.workspaceId,
        campaign_id: id,
        data: reworded,
      })
    // Some networks change an ad in place and others have it replaced by a new one. Refusing both
    // changes and new ads covers either way.
    await behave(account, { refuses_changes: 1, refuses_ads: 1 })
    expect(await reword()).toMatchObject({ result: { success: false, error: expect.any(String) } })
    expect(await shown()).toMatchObject({ headline: 'Mugs' })
    await behave(account, { refuses_changes: 0, refuses_ads: 0 })
    expect(await reword()).toMatchObject({ result: { success: true } })
    expect(await shown()).toMatchObject({ headline: 'Spring is here', call_to_action: 'Shop Now' })

    const showIn = (...countries: string[]) =>
      callFunction(place.people.editor.client, `${platform}-ads-api`, {
        action: 'update_countries',
        workspace_id: place.workspaceId,
        campaign_id: id,
        data: { countries },
      })
    // An empty list is refused before anything else: an ad has to be shown somewhere.
    expect(await showIn()).toEqual({ refused: 400 })
    await behave(account, { refuses_changes: 1 })
    expect(await showIn('SE')).toMatchObject({ result: { success: false, error: 'Your account is under review' } })
    expect(await now()).toMatchObject({ targeting: { locations: ['NO'] } })
    await behave(account, { refuses_changes: 0 })
    // The list is the whole of what should hold from now on, not an addition, so NO has to be
    // named again to stay.
    expect(await showIn('NO', 'SE')).toMatchObject({ result: { success: true } })
    expect(await now()).toMatchObject({ targeting: { locations: ['NO', 'SE'] }, problem: null })
    await sync(place, platform, first!.account_id)
    expect(await now()).toMatchObject({ targeting: { locations: ['NO', 'SE'] } })

    // One more ad beside the first, which then goes; the last one stays.
    const headlines = async () =>
      (await client.from('hub_ad_creatives').select().eq('campaign_id', id).order('place').throwOnError()).data.map(
        (one) => one.headline,
      )
    const change = (action: string, data: object) =>
      callFunction(place.people.editor.client, `${platform}-ads-api`, {
        action,
        workspace_id: place.workspaceId,
        campaign_id: id,
        data,
      })
    // A new id under which no ad is stored yet. If the network refuses it, no row may remain,
    // which is why the headlines are checked after the failure.
    const second = { ...reworded, id: crypto.randomUUID(), headline: 'Bowls' }
    await behave(account, { refuses_ads: 1 })
    expect(await change('update_ad', second)).toMatchObject({ result: { success: false } })
    expect(await headlines()).toEqual(['Spring is here'])
    await behave(account, { refuses_ads: 0 })
    expect(await change('update_ad', second)).toMatchObject({ result: { success: true } })
    expect(await headlines()).toEqual(['Spring is here', 'Bowls'])
    await behave(account, { refuses_changes: 1 })
    // While the network refuses, the ad stays in the list. Removing it here first would leave it
    // running there unseen.
    expect(await change('remove_ad', { id: reworded.id })).toMatchObject({ result: { success: false } })
    await behave(account, { refuses_changes: 0 })
    expect(await change('remove_ad', { id: reworded.id })).toMatchObject({ result: { success: true } })
    // The last ad cannot be removed. This is refused with 400, not reported as a network's failure
    // inside `result`.
    expect(await change('remove_ad', { id: second.id })).toEqual({ refused: 400 })
    expect(await headlines()).toEqual(['Bowls'])

    expect(
      await callFunction(client, `${platform}-ads-api`, {
        action: 'delete_campaign',
        workspace_id: place.workspaceId,
        campaign_id: id,
      }),
    ).toMatchObject({ result: { success: true } })
    await sync(place, platform, first!.account_id)
    // Two campaigns, the ones the account had from the beginning. A leftover from the failed start
    // would be read in as a third.
    expect((await client.from('hub_ad_campaigns').select('name').order('name')).data).toHaveLength(2)
  },
  // Each ad is drawn in several shapes.
  240_000,
)

it('pauses what was made here once its company is suspended or deleted, and leaves alone what was made at the network', async () => {
  const place = await team()
  const account = newAccount()
  const [first] = await connect(place, 'meta', account)
  await sync(place, 'meta', first!.account_id)
  // This campaign is made here, while "Autumn glazes, search" comes from the network. The test
  // turns on that difference.
  const id = crypto.randomUUID()
  const campaign = { id, name: 'Spring mugs', platform: 'meta', account_id: first!.id, budget_amount: 12 }
  const ad = { headline: 'Mugs', link_url: 'https://halden.example/', asset_id: await newPicture(place) }
  const p_campaign = { ...campaign, targeting: { locations: ['NO'] } }
  const { client } = place.people.owner
  await client
    .rpc('save_ad_campaign', { p_workspace_id: place.workspaceId, p_campaign, p_creatives: [ad] })
    .throwOnError()
  const start = () => act(place, 'editor', { action: 'enable', campaign_ids: [id] })
  const suspend = (is_suspended: boolean) =>
    backendItself().from('workspaces').update({ is_suspended }).eq('id', place.workspaceId).throwOnError()
  // Syncs first, so the answer is what runs at the network and not what our rows remember. It
  // takes a team because the second half reads the same account from another workspace.
  const runningAt = async (there: Team) => {
    await sync(there, 'meta', first!.account_id)
    const running = there.people.owner.client.from('hub_ad_campaigns').select('name').eq('status', 'active')
    return (await running.order('name').throwOnError()).data.map(({ name }) => name)
  }

  expect(await start()).toMatchObject({ results: [{ success: true }] })
  expect(await runningAt(place)).toEqual(['Autumn glazes, search', 'Spring mugs'])
  // The job runs while the workspace is suspended. The suspension is lifted before reading, so
  // that people can sync again, and the campaign made here stays paused even then.
  await suspend(true)
  await runJobs('keep-ads-stopped')
  await suspend(false)
  expect(await runningAt(place)).toEqual(['Autumn glazes, search'])

  // Started anew, since otherwise the deletion below would find it paused already and prove
  // nothing.
  expect(await start()).toMatchObject({ results: [{ success: true }] })
  const operator = await newOperator()
  const gone = { p_workspace_id: place.workspaceId }
  // Three steps in this order: marked as deleted, cleared for purging at once, then the job that
  // does the work for this one workspace.
  await operator.client.rpc('admin_soft_delete_workspace', gone).throwOnError()
  await operator.client.rpc('purge_workspace_now', gone).throwOnError()
  await runJobs('delete-workspace', new Date(), place.workspaceId)
  // The old workspace can no longer be asked. Another team connects the same account and sees what
  // the deletion left running there.
  const next = await team()
  await connect(next, 'meta', account)
  expect(await runningAt(next)).toEqual(['Autumn glazes, search'])
})

it('shows no picture in an ad that is hidden from its author', async () => {
  const place = await team()
  const [first] = await connect(place, 'meta', newAccount())
  const asset_id = await newPicture(place)
  const { client, userId: user_id } = place.people.owner
  // A personal folder of the owner. Moving the picture into it hides the picture from the editor,
  // although both belong to the same workspace.
  const folder = { id: crypto.randomUUID(), workspace_id: place.workspaceId, name: 'Mine', is_personal: true, user_id }
  await client.from('folders').insert(folder).throwOnError()
  await client.from('assets').update({ folder_id: folder.id }).eq('id', asset_id).throwOnError()
  // A new id for every call, so the owner's save is not mistaken for a change of the editor's
  // draft. Apart from that id the two differ in nothing but who asks.
  const save = (who: Who) =>
    place.people[who].client.rpc('save_ad_campaign', {
      p_workspace_id: place.workspaceId,
      p_campaign: { id: crypto.randomUUID(), platform: 'meta', account_id: first!.id },
      p_creatives: [{ asset_id }],
    })
  expect((await save('editor')).error?.message).toBe('Choose an image that you can open in Files')
  // No name, budget or headline is given: a draft may be saved unfinished.
  expect((await save('owner')).error).toBeNull()
})

it('reads each connected account once a day by itself, also where another one fails', async () => {
  const place = await team()
  const account = newAccount()
  // One Google sign-in opens two accounts here, in different currencies. The currency later serves
  // to tell them apart.
  const accounts = await connect(place, 'google', account)
  expect(accounts.map(({ currency }) => currency).toSorted()).toEqual(['EUR', 'NOK'])
  await behave(account, { closed: 1 })
  // The first job decides which accounts are due and the second reads them, so they have to run in
  // this order.
  await runJobs('plan-ad-syncs')
  await runJobs('sync-ads')
  const { data } = await place.people.owner.client
    .from('hub_ad_platform_accounts')
    .select('sync_problem')
    .order('currency')
  // Sorted by currency, EUR comes before NOK. The closed account keeps its own problem, and the
  // other one is read without any.
  expect(data).toEqual([{ sync_problem: null }, { sync_problem: 'This account is closed' }])
})

it('sends test alerts to whoever asks, and to Slack’s own host only', async () => {
  const { workspaceId, people } = halden
  const test = (who: Who, more: object) =>
    callFunction(people[who].client, 'send-notification', { test: true, workspace_id: workspaceId, ...more })
  expect(await test('editor', { channel: 'email' })).toEqual({ refused: 403 })
  expect(await test('owner', { channel: 'email' })).toMatchObject({ success: true })
  // The newest mail comes first. The empty object matches whatever the older one is, but the list
  // still has to be two long.
  expect(await sentTo(people.owner.email)).toMatchObject([{ subject: 'Test alert about ads' }, {}])
  // A host that merely begins like Slack's, Slack's host without TLS, and a bare IP address.
  // Comparing the start of the text would let the first one pass, so the whole host and the scheme
  // count.
  for (const slack_webhook_url of [
    'https://hooks.slack.com.evil.example/',
    'http://hooks.slack.com/',
    'https://10.0.0.1/',
  ]) {
    // oxlint-disable-next-line no-await-in-loop -- one after the other
    expect(await test('owner', { channel: 'slack', slack_webhook_url })).toEqual({ refused: 422 })
  }
})

it('tells once by mail what each day cost more than the cap, and that a sign-in has ended', async () => {
  const place = await team()
  const { workspaceId, people } = place
  const [first] = await connect(place, 'meta', newAccount())
  const safety = { workspace_id: workspaceId, daily_caps: { EUR: 10 }, mail_alerts: true }
  await people.owner.client.from('hub_ad_safety_settings').upsert(safety).throwOnError()
  // Subjects are filtered by the name of the workspace, which leaves out other mail to the same
  // person.
  const told = async () =>
    (await sentTo(people.owner.email)).map(({ subject }) => subject).filter((subject) => subject?.includes('Test kiln'))
  await sync(place, 'meta', first!.account_id)
  // The second reading finds the same days above the cap and must not write about them again.
  await sync(place, 'meta', first!.account_id)
  const costs = 'Ads cost more than their cap (Test kiln)'
  // Yesterday and today.
  expect(await told()).toEqual([costs, costs])

  // A sign-in that ended one second ago. The row is changed by the backend, as no network is asked
  // here.
  const ended = { token_expires_at: new Date(Date.now() - 1000).toISOString() }
  await backendItself().from('hub_ad_platform_accounts').update(ended).eq('id', first!.id).throwOnError()
  // Two runs, one and two hours from now, both meet the ended sign-in. One mail is expected, and
  // it stands first because it is the newest.
  await runJobs('plan-ad-syncs', new Date(Date.now() + 3_600_000))
  await runJobs('plan-ad-syncs', new Date(Date.now() + 7_200_000))
  expect(await told()).toEqual([`${first!.account_name} needs a new sign-in (Test kiln)`, costs, costs])
})

it('reports what a network says, without any token', async () => {
  const place = await team()
  for (const platform of ['linkedin', 'tiktok']) {
    // oxlint-disable-next-line no-await-in-loop -- one after the other
    const [first] = await connect(place, platform, newAccount())
    // oxlint-disable-next-line no-await-in-loop
    const report = await callFunction(place.people.editor.client, `${platform}-ads-diagnostics`, {
      workspace_id: place.workspaceId,
      account_id: first!.account_id,
    })
    expect(report).toMatchObject({ summary: { total_probes: 3, failed_probes: 0 } })
    // The whole report is searched as text, in capitals or not, so a token would be found at
    // whatever depth it stood, even as the name of a key.
    expect(JSON.stringify(report)).not.toMatch(/bearer|token/i)
  }
})

it('changes keywords and negative keywords at the network first, and tells its search terms', async () => {
  const place = await team()
  const { workspaceId, people } = place
  const { client } = people.owner
  const account = newAccount()
  const [first] = await connect(place, 'google', account)
  await sync(place, 'google', first!.account_id)
  // Lets the viewer read keywords and search terms, so that a 403 for adding them comes from the
  // missing right to change.
  await backendItself()
    .from('memberships')
    .update({ module_permissions: { marketing: 'view' } })
    .eq('workspace_id', workspaceId)
    .eq('user_id', people.viewer.userId)
    .throwOnError()
  const { data: campaigns } = await client.from('hub_ad_campaigns').select().order('name').throwOnError()
  // By name the search campaign comes first. The keywords below belong to it, not to the display
  // campaign.
  expect(campaigns.map(({ channel }) => channel)).toEqual(['search', 'display'])
  const [glazes] = campaigns
  const { data: group } = await client.from('hub_ad_groups').select().single().throwOnError()
  // The campaign goes along with each call, and `more` is spread last, so it could replace any of
  // these values.
  const ask = (action: string, more: object = {}, who: Who = 'editor') =>
    callFunction(people[who].client, 'google-ads-api', {
      action,
      workspace_id: workspaceId,
      campaign_id: glazes!.id,
      ...more,
    })
  const keywords = async () => (await ask('keywords', {}, 'viewer')).keywords
  const [handmade] = await keywords()
  expect(handmade).toMatchObject({ text: 'handmade glaze', match_type: 'phrase', status: 'enabled', bid: 0.8 })

  const mugs = { text: 'mugs', match_type: 'exact' }
  const add = { ad_group_id: group.id, data: { keywords: [{ ...mugs, bid: 1.25 }] } }
  expect(await ask('add_keywords', add, 'viewer')).toEqual({ refused: 403 })
  expect(await ask('add_keywords', add)).toEqual({ added: 1 })
  await ask('update_keyword_bids', { data: { keywords: [{ id: handmade.id, bid: 1.1 }] } })
  await ask('update_keyword_status', { data: { keywords: [{ id: handmade.id, status: 'paused' }] } })
  // Bid and status were changed by separate calls, and the second left the first intact. The empty
  // object stands for a keyword that nobody touched; the new one comes last.
  expect(await keywords()).toMatchObject([{ bid: 1.1, status: 'paused' }, {}, { ...mugs, bid: 1.25 }])
  await ask('remove_keywords', { data: { keyword_ids: [handmade.id] } })
  expect(await keywords()).toHaveLength(2)
  const { data: told } = await client
    .from('hub_ad_audit_logs')
    .select()
    .like('action_type', 'keywords_%')
    .order('created_at')
    .throwOnError()
  // One entry for each change that went through, and none for the viewer's refused attempt. The
  // words are logged even where the call gave just an id, so the log stays readable after the
  // keyword is gone.
  expect(told.map(({ action_type, after_state }) => [action_type, after_state])).toEqual([
    ['keywords_added', { keywords: ['mugs'] }],
    ['keywords_changed', { keywords: ['handmade glaze'] }],
    ['keywords_changed', { keywords: ['handmade glaze'] }],
    ['keywords_removed', { keywords: ['handmade glaze'] }],
  ])
  const ideas = { data: { seed_keywords: ['bowls'], geo_targets: ['NO'] } }
  expect(await ask('keyword_planner_ideas', ideas)).toMatchObject({
    keyword_ideas: [{ text: 'bowls by hand', competition: 'LOW', lowBid: 0.4 }, { competition: 'HIGH' }],
  })
  // The day in UTC, used as both ends of the span.
  const today = new Date().toISOString().slice(0, 10)
  expect(await ask('search_terms', { data: { from: today, to: today } }, 'viewer')).toMatchObject({
    // What two groups were found by is one term.
    search_terms: [{ metrics: { impressions: 400, clicks: 10, costMicros: 5_000_000 } }, { metrics: { clicks: 0 } }],
  })

  // Sorted downwards, "campaign" comes before "ad_group". The comparisons below depend on that,
  // and removed words drop out through the status.
  const negatives = async () =>
    (
      await client
        .from('hub_ad_negative_keywords')
        .select()
        .eq('status', 'enabled')
        .order('level', { ascending: false })
        .throwOnError()
    ).data
  // Without an ad_group_id the words hold for the campaign as a whole; with one, for that group
  // alone.
  const cheap = { keywords: [{ text: 'cheap', match_type: 'broad' }] }
  await behave(account, { refuses_changes: 1 })
  // Here the refusal ends the whole call with 422, unlike changes to a campaign, which report it
  // inside `result`. The empty list after it shows that nothing is saved before the network
  // agrees.
  expect(await ask('add_negative_keywords', cheap)).toEqual({ refused: 422 })
  expect(await negatives()).toEqual([])
  await behave(account, { refuses_changes: 0 })
  await ask('add_negative_keywords', cheap)
  await ask('add_negative_keywords', { ...cheap, ad_group_id: group.id })
  // Just one of the two ids is set, according to the level. A word for a group does not name the
  // campaign as well.
  const both = [
    { keyword_text: 'cheap', level: 'campaign', campaign_id: glazes!.id, ad_group_id: null },
    { keyword_text: 'cheap', level: 'ad_group', campaign_id: null, ad_group_id: group.id },
  ]
  expect(await negatives()).toMatchObject(both)
  // What the network tells of them is the same.
  await sync(place, 'google', first!.account_id)
  // Still two rows: the sync matches what it reads with the words saved before, instead of adding
  // them again.
  expect(await negatives()).toMatchObject(both)
  const [ofCampaign] = await negatives()
  // These are the ids of our rows, not the network's. The campaign's word is first in the sorted
  // list.
  const remove = () => ask('remove_negative_keywords', { negative_keyword_ids: [ofCampaign!.id] })
  await behave(account, { refuses_changes: 1 })
  expect(await remove()).toEqual({ refused: 422 })
  expect(await negatives()).toHaveLength(2)
  await behave(account, { refuses_changes: 0 })
  await remove()
  expect(await negatives()).toMatchObject([{ level: 'ad_group' }])
  // The same words once more bring back the same one.
  await ask('add_negative_keywords', cheap)
  expect(await negatives()).toMatchObject(both)
})

it('applies what a network recommends once, undoes exactly that, and keeps what was dismissed', async () => {
  const place = await team()
  const { workspaceId, people } = place
  const { client } = people.owner
  const account = newAccount()
  const [first] = await connect(place, 'google', account)
  await sync(place, 'google', first!.account_id)
  const ask = (action: string, more: object, platform = 'google', who: Who = 'editor') =>
    callFunction(people[who].client, `${platform}-ads-api`, { action, workspace_id: workspaceId, ...more })
  const find = () => ask('get_recommendations', { customer_id: first!.account_id })
  expect(await find()).toEqual({ found: 3 })
  // Asking again must not store the same three a second time, which the length below confirms.
  await find()
  // Sorted by type, which fixes the places by which budget, keyword and ad are picked here and
  // further down.
  const all = async () =>
    (await client.from('hub_ad_recommendations').select().order('recommendation_type').throwOnError()).data
  const [budget, keyword, ad] = await all()
  expect(await all()).toHaveLength(3)
  expect(ad).toMatchObject({ content: { ad: { headlines: ['Glazes by hand'], descriptions: ['From Oslo'] } } })
  expect(budget).toMatchObject({ recommendation_type: 'CAMPAIGN_BUDGET', content: { budget: 26 }, status: 'open' })
  const about = { recommendation_id: budget!.id }
  const amount = async () =>
    (await client.from('hub_ad_campaigns').select().eq('id', budget!.campaign_id!).single().throwOnError()).data
      .budget_amount

  // Nothing costs more while all ads are stopped.
  await act(place, 'editor', { action: 'stop_all', workspace_id: workspaceId })
  expect(await ask('apply_recommendation', about)).toEqual({ refused: 400 })
  await act(place, 'owner', { action: 'lift_stop', workspace_id: workspaceId })
  // Two people apply it at the same moment. Which one wins is open, so both answers are looked for
  // without regard to order: one succeeds, the other gets 409.
  const both = await Promise.all([ask('apply_recommendation', about), ask('apply_recommendation', about)])
  expect(both).toContainEqual({ success: true })
  expect(both).toContainEqual({ refused: 409 })
  expect(await amount()).toBe(26)
  expect(await ask('revert_recommendation', about)).toEqual({ success: true })
  // Undoing returns to 20, the amount before the recommendation was applied, and the
  // recommendation can be applied once more after that.
  expect(await amount()).toBe(20)

  await ask('apply_recommendation', about)
  // Moves the end of the time for undoing to a minute ago. The refusal then leaves the budget at
  // 26.
  const late = { revert_expires_at: new Date(Date.now() - 60_000).toISOString() }
  await backendItself().from('hub_ad_recommendations').update(late).eq('id', budget!.id).throwOnError()
  expect(await ask('revert_recommendation', about)).toEqual({ refused: 409 })
  expect(await amount()).toBe(26)

  const other = { recommendation_id: keyword!.id }
  await ask('dismiss_recommendation', { ...other, dismiss_reason: 'We sell no bowls' })
  // A new search still finds this one at the network. It has to stay dismissed, with its reason,
  // instead of turning up as open again.
  await find()
  expect((await all())[1]).toMatchObject({ status: 'dismissed', dismiss_reason: 'We sell no bowls' })
  await ask('restore_dismissed', other)
  await ask('apply_recommendation', other)
  // Added keywords are marked as not revertible, so undoing is refused although it was applied
  // just now.
  expect((await all())[1]).toMatchObject({ status: 'applied', can_revert: false })
  expect(await ask('revert_recommendation', other)).toEqual({ refused: 409 })

  const [tiktok] = await connect(place, 'tiktok', newAccount())
  // Null says that this network gives no recommendations to others, which is not the same as 0
  // found.
  expect(await ask('get_recommendations', { advertiser_id: tiktok!.account_id }, 'tiktok')).toEqual({ found: null })

  // Without its account nobody could decide on what is left open.
  const [meta] = await connect(place, 'meta', newAccount())
  expect(await ask('get_recommendations', { account_id: meta!.account_id }, 'meta')).toEqual({ found: 1 })
  // Disconnecting takes the id of our account row, while the search above takes the network's id.
  // Both accounts go, and with them the open recommendations; the two that were applied stay as a
  // record.
  await ask('disconnect', { account_id: meta!.id }, 'meta', 'owner')
  await ask('disconnect', { account_id: first!.id }, 'google', 'owner')
  expect((await all()).map(({ status }) => status)).toEqual(['applied', 'applied'])
})

it('lets a rule act once for real after a trial, within its limits and the rights of who switched it on', async () => {
  const place = await team()
  const { workspaceId, people } = place
  // The rules are made by the editor, whose rights they act with. Syncs run as the owner instead,
  // because the editor loses those rights near the end.
  const { client } = people.editor
  const account = newAccount()
  const [first] = await connect(place, 'google', account)
  const read = () => sync(place, 'google', first!.account_id, 'owner')
  const glazes = async () =>
    (await client.from('hub_ad_campaigns').select().eq('name', 'Autumn glazes, search').single().throwOnError()).data
  const rule = (more: object) => ({
    id: crypto.randomUUID(),
    workspace_id: workspaceId,
    account_id: first!.id,
    ...more,
  })
  // Without other wishes a rule fires above a spend of 50. It returns the id, or the message where
  // the database refuses the rule, so callers can check either.
  const make = async (more: { name: string; action_type: string; [column: string]: unknown }) => {
    const row = rule({ trigger_type: 'spend_above', trigger_threshold: 50, ...more })
    const { error } = await client.from('hub_ad_automation_rules').insert({ ...row, name: more.name })
    return error ? error.message : row.id
  }
  const change = (id: string, changes: object) =>
    client.from('hub_ad_automation_rules').update(changes).eq('id', id).throwOnError()
  const runsOf = async (id: string) =>
    (await client.from('hub_ad_rule_runs').select().eq('rule_id', id).order('created_at').throwOnError()).data

  // What has brought no results yet has not brought few.
  await behave(account, { silent: 1 })
  // Without results there are 0 clicks, which is below 1000, and still the rule must not fire:
  // nothing was measured yet.
  const few = { trigger_type: 'clicks_below', trigger_threshold: 1000, action_type: 'pause', is_simulation: true }
  const trial = await make({ name: 'Few clicks', ...few })
  await read()
  expect(await runsOf(trial)).toEqual([])
  await behave(account, { silent: 0 })
  await read()
  // A second reading in the trial finds the same case and adds no further run.
  await read()
  // Seven days at 18 EUR, 80 clicks and 2 conversions make 126, 560 and 14. The cost per
  // conversion is 126 / 14 = 9.
  expect(await runsOf(trial)).toMatchObject([
    { outcome: 'simulated', figures: { days: 7, currency: 'EUR', spend: 126, clicks: 560, conversions: 14, cpa: 9 } },
  ])
  expect(await glazes()).toMatchObject({ status: 'active' })
  // The run of the trial does not count as acting: once switched to real, the rule pauses the
  // campaign at the next sync.
  await change(trial, { is_simulation: false })
  await read()
  expect(await runsOf(trial)).toMatchObject([{}, { outcome: 'done' }])
  const { id: campaign_id, status } = await glazes()
  expect(status).toBe('paused')
  await act(place, 'owner', { action: 'enable', campaign_ids: [campaign_id] })
  // The clicks are still below the threshold, but the rule has just acted and rests, so the
  // campaign that the owner started again keeps running.
  await read()
  expect(await glazes()).toMatchObject({ status: 'active' })

  // What the network refused does not wait until the rule has rested.
  await behave(account, { refuses_changes: 1 })
  // Fires on spend, 126 against 50. The first reading is refused by the network and the next one
  // tries again, as a refusal does not begin the rest.
  const stopping = await make({ name: 'Stop', action_type: 'pause' })
  await read()
  await behave(account, { refuses_changes: 0 })
  await read()
  expect(await runsOf(stopping)).toMatchObject([{ outcome: 'refused' }, { outcome: 'done' }])
  // Running again, so that the next rules meet an active campaign.
  await act(place, 'owner', { action: 'enable', campaign_ids: [campaign_id] })

  const raise = { name: 'More', action_type: 'increase_budget' }
  // The limit is checked when the rule is saved, so a rule asking for 40% never comes to exist.
  expect(await make({ ...raise, action_value: 40 })).toBe('Limited to 25% by safety settings')
  // No value is given, so the usual step applies. The pending action shows it: from 20 to 24,
  // which is 20%.
  const asking = await make({ ...raise, requires_confirmation: true })
  const labelling = await make({ name: 'Winner', action_type: 'add_label' })
  await read()
  // After one sync the label is set while the budget stands unchanged, because the raise waits for
  // a person.
  expect(await glazes()).toMatchObject({ budget_amount: 20, labels: ['Winner'] })
  expect(await runsOf(labelling)).toMatchObject([{ outcome: 'done' }])
  const { data: waiting } = await client.from('hub_ad_pending_actions').select().single().throwOnError()
  expect(waiting).toMatchObject({ old_amount: 20, new_amount: 24 })
  expect(await act(place, 'editor', { action: 'confirm_action', actionId: waiting.id })).toMatchObject({
    state: 'done',
  })
  expect(await glazes()).toMatchObject({ budget_amount: 24 })
  // The run that was waiting is completed by the confirmation, so the history of the rule shows
  // the outcome.
  expect(await runsOf(asking)).toMatchObject([{ outcome: 'done' }])

  // A budget of which nothing would be left stays, and the campaign runs on.
  const steep = { workspace_id: workspaceId, rule_decrease_cap: 90 }
  await people.owner.client.from('hub_ad_safety_settings').upsert(steep).throwOnError()
  // Taking 90% off 0.01 leaves 0.001, which is 0 in whole cents. The cap for lowering is raised to
  // 90 first, so that the rule can be saved at all.
  const tiny = { action: 'update_budget', workspace_id: workspaceId, campaign_id, data: { budget_amount: 0.01 } }
  await callFunction(client, 'google-ads-api', tiny)
  const lowering = await make({
    ...few,
    name: 'Less',
    action_type: 'decrease_budget',
    action_value: 90,
    is_simulation: false,
  })
  await read()
  expect(await runsOf(lowering)).toMatchObject([{ outcome: 'refused', new_amount: 0 }])
  expect(await glazes()).toMatchObject({ status: 'active', budget_amount: 0.01 })

  // The usual step has to fit, too, once the workspace allows less; and a person's rights are those of today.
  const small = { workspace_id: workspaceId, rule_increase_cap: 15 }
  await people.owner.client.from('hub_ad_safety_settings').upsert(small).throwOnError()
  // The same rule without a value was accepted under 25%. Its usual 20% no longer fits under 15%,
  // so leaving the value out is no way around the limit.
  expect(await make(raise)).toBe('Limited to 15% by safety settings')
  const late = await make({ ...few, name: 'Pause', is_simulation: false })
  // Comes after the rule was made, on purpose: the editor was allowed to switch it on and has lost
  // that right by the time it fires.
  await backendItself()
    .from('memberships')
    .update({ module_permissions: { marketing: 'view' } })
    .eq('workspace_id', workspaceId)
    .eq('user_id', people.editor.userId)
    .throwOnError()
  await read()
  // The attempt is recorded with its reason instead of being passed over in silence, and the
  // campaign runs on.
  expect(await runsOf(late)).toMatchObject([
    { outcome: 'refused', problem: expect.stringContaining('may not change ads') },
  ])
  expect(await glazes()).toMatchObject({ status: 'active' })
})
