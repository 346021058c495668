import { expect, it } from 'vitest'
import { emptyProgramSpec, type AdProgramSpec } from '~/packages/core/marketing/programs/adProgramSpec'
import { googleTypes } from '~/packages/core/marketing/programs/googleCampaignTypes'
import { behave, connectAds, newAccount, newPicture } from '~/tools/testAds'
import { backendItself, callFunction, newTeam, runJobs } from '~/tools/testPeople'

/** The viewer sees ads, and changes none. */
async function team() {
  const place = await newTeam('owner', 'editor', 'viewer')
  await backendItself()
    .from('memberships')
    .update({ module_permissions: { marketing: 'view' } })
    .match({ workspace_id: place.workspaceId, user_id: place.people.viewer.userId })
    .throwOnError()
  return place
}
type Team = Awaited<ReturnType<typeof team>>
type Who = 'owner' | 'editor' | 'viewer'

const everywhere = ['google', 'meta', 'linkedin', 'tiktok']
const said = (...texts: string[]) => texts.map((text) => ({ text, platforms: everywhere }))
const dayFromNow = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10)

/** A program of €3,000 for thirty days at these networks, each with an account of its own person. */
async function newProgram(place: Team, networks: string[], campaignTypes = ['search']) {
  const people = new Map<string, string>()
  for (const network of networks) {
    const account = newAccount()
    people.set(network, account)
    // oxlint-disable-next-line no-await-in-loop -- one sign-in after the other
    await connectAds(place, network, account)
  }
  const { client } = place.people.editor
  const spec = emptyProgramSpec('EUR', ['NO'])
  spec.brand.productName = 'Halden'
  spec.brand.websiteUrl = 'https://halden.example'
  spec.budget = { ...spec.budget, totalBudget: 3000, startDate: dayFromNow(0), endDate: dayFromNow(29) }
  spec.guardrails.maxDailySpend = 120
  spec.platformOverrides = { google: { campaignTypes, youtubeUrl: 'https://youtu.be/bowls' } }
  spec.targeting.keywordGroups = [{ name: 'Bowls', keywords: ['stoneware bowls'] }]
  spec.targeting.personas = [
    {
      name: 'Hosts',
      demographics: { ageMin: 25, ageMax: 54, genders: ['all'] },
      interests: ['Interior design', 'Glaze'],
    },
  ]
  spec.creative = {
    ...spec.creative,
    headlineLibrary: said('Set the table', 'Bowls by hand', 'From Oslo'),
    descriptionLibrary: said('Thrown and glazed by hand.', 'Sent within two days.'),
    primaryTextLibrary: said('Bowls for long tables.'),
    landingPages: [{ url: 'https://halden.example/', utmParams: {} }],
    mediaAssets: [{ asset_id: await newPicture(place), kind: 'image', platforms: everywhere }],
  }
  const id = crypto.randomUUID()
  const made = { p_workspace_id: place.workspaceId, p_program_id: id, p_spec: spec }
  await client.rpc('create_ad_program', made).throwOnError()
  const { creative } = spec
  await client.rpc('save_ad_program', { p_program_id: id, p_sections: { creative } }).throwOnError()
  const ask = (who: Who, action: string, more: object = {}) =>
    callFunction(place.people[who].client, 'ad-program-publish', { action, program_id: id, ...more })
  const platforms = async () => {
    const { data } = await place.people.viewer.client
      .from('hub_ad_program_platforms')
      .select()
      .eq('program_id', id)
      .neq('status', 'skipped')
      .throwOnError()
    return Object.fromEntries(data.map((row) => [row.platform, row]))
  }
  const campaigns = async () =>
    (
      await client
        .from('hub_ad_campaigns')
        .select('id, name, platform, status, budget_amount, external_campaign_id')
        .like('name', 'Halden%')
        .order('platform')
        .throwOnError()
    ).data
  return { id, people, ask, platforms, campaigns }
}

it('builds a program paused at four networks, starts it as one sum, and lets nobody publish it twice', async () => {
  const place = await team()
  const { id, people, ask, platforms, campaigns } = await newProgram(place, everywhere)
  expect(await ask('viewer', 'publish')).toEqual({ refused: 404 })
  const both = await Promise.all([ask('editor', 'publish'), ask('owner', 'publish')])
  expect(both.filter((answer) => answer.refused === 409)).toHaveLength(1)
  await runJobs('publish-ad-program')
  const built = await platforms()
  for (const network of everywhere) expect(built[network]).toMatchObject({ status: 'paused', last_error: null })
  expect(built.meta?.left_out).toEqual(['Glaze'])
  expect((await campaigns()).map(({ platform, status, budget_amount }) => [platform, status, budget_amount])).toEqual([
    ['google', 'paused', 25],
    ['linkedin', 'paused', 25],
    ['meta', 'paused', 25],
    ['tiktok', 'paused', 750],
  ])

  // Together they cost €100 a day, beside the €80 that the networks tell of: with less room none starts.
  const { client } = place.people.owner
  const sync = () => callFunction(client, 'ad-program-sync', { workspace_id: place.workspaceId, program_id: id })
  await sync()
  const caps = (daily_caps: Record<string, number>) =>
    client.from('hub_ad_safety_settings').upsert({ workspace_id: place.workspaceId, daily_caps }).throwOnError()
  await caps({ EUR: 170 })
  expect(await ask('editor', 'start')).toEqual({ refused: 400 })
  expect((await campaigns()).every(({ status }) => status === 'paused')).toBe(true)
  await caps({ EUR: 180 })
  expect((await ask('editor', 'start')).results).toHaveLength(4)
  const states = async () => [...new Set(Object.values(await platforms()).map(({ status }) => status))]
  expect(await states()).toEqual(['live'])
  // What is switched on is not live where its network holds it up.
  const hide = (hides: number) => Promise.all([...people.values()].map((account) => behave(account, { hides })))
  await hide(1)
  await sync()
  expect(await states()).toEqual(['not_eligible'])
  await hide(0)
  await sync()
  expect(await states()).toEqual(['live'])
  // A live network is left alone.
  expect(await ask('editor', 'publish')).toEqual({ refused: 409 })
})

it('takes away what a network did not finish, leaves the others, and tries that one again', async () => {
  const place = await team()
  const { ask, people, platforms, campaigns } = await newProgram(place, ['google', 'linkedin'], [...googleTypes])
  await behave(people.get('linkedin')!, { refuses_ads: 1 })
  await ask('editor', 'publish')
  await runJobs('publish-ad-program')
  expect(await platforms()).toMatchObject({
    google: { status: 'paused' },
    linkedin: { status: 'failed', last_error: 'This picture shows too much text', external_campaign_id: null },
  })
  const first = await campaigns()
  expect(first.map(({ platform }) => platform)).toEqual(googleTypes.map(() => 'google'))
  await behave(people.get('linkedin')!, { refuses_ads: 0 })
  await ask('editor', 'publish', { platforms: ['linkedin'] })
  await runJobs('publish-ad-program')
  const all = await campaigns()
  expect(all.map(({ id }) => id)).toEqual(expect.arrayContaining(first.map(({ id }) => id)))
  expect(all.slice(first.length)).toMatchObject([{ platform: 'linkedin', status: 'paused' }])
  // Each ad is drawn in several shapes.
}, 240_000)

it('finds a campaign again whose answer was lost, so that one stands at the network, and no reading adds it again', async () => {
  const place = await team()
  const { id, ask, people, campaigns } = await newProgram(place, ['meta'])
  await ask('editor', 'publish')
  await behave(people.get('meta')!, { loses_steps: 1 })
  await runJobs('publish-ad-program')
  expect(await campaigns()).toEqual([])
  await ask('editor', 'publish')
  await runJobs('publish-ad-program')
  const { client } = place.people.editor
  const sync = { workspace_id: place.workspaceId, program_id: id }
  expect(await callFunction(client, 'ad-program-sync', sync)).toEqual({ success: true })
  expect(await campaigns()).toHaveLength(1)
})

it('moves a live network to another account only once its ads are paused, and tells of ads that were disapproved', async () => {
  const place = await team()
  const { id, ask, people, platforms, campaigns } = await newProgram(place, ['google', 'meta'])
  await ask('editor', 'publish')
  await runJobs('publish-ad-program')
  await ask('editor', 'start')
  await behave(people.get('meta')!, { disapproves: 1 })
  const sync = { workspace_id: place.workspaceId, program_id: id }
  await callFunction(place.people.editor.client, 'ad-program-sync', sync)
  const { google, meta } = await platforms()
  expect(meta).toMatchObject({ status: 'not_eligible', ad_health: { approval_status: 'disapproved' } })

  // From now on the network hears another person.
  const other = newAccount()
  const accounts = await connectAds(place, 'meta', other)
  const account_id = accounts.find((one) => one.account_id !== meta!.account_id)!.account_id
  const move = () => ask('editor', 'change_account', { platform_id: meta!.id, account_id })
  await behave(other, { refuses_changes: 1 })
  expect(await move()).toEqual({ refused: 409 })
  expect((await platforms()).meta).toMatchObject({ status: 'not_eligible', account_id: meta!.account_id })

  await behave(other, { refuses_changes: 0 })
  expect(await move()).toEqual({ success: true })
  expect(await platforms()).toMatchObject({
    google: { status: 'live', external_campaign_id: google!.external_campaign_id },
    meta: { status: 'draft', account_id, external_campaign_id: null },
  })
  expect((await campaigns()).map(({ platform, status }) => [platform, status])).toEqual([
    ['google', 'active'],
    ['meta', 'paused'],
  ])
})

it('builds a network again whose campaign somebody has deleted among the ads', async () => {
  const place = await team()
  const { ask, platforms, campaigns } = await newProgram(place, ['meta'])
  await ask('editor', 'publish')
  await runJobs('publish-ad-program')
  await ask('editor', 'start')
  const [first] = await campaigns()
  const deletion = { action: 'delete_campaign', workspace_id: place.workspaceId, campaign_id: first!.id }
  await callFunction(place.people.owner.client, 'meta-ads-api', deletion)
  expect(await campaigns()).toEqual([])
  expect(await platforms()).toMatchObject({ meta: { status: 'error' } })
  expect(await ask('editor', 'publish')).toEqual({ success: true })
  await runJobs('publish-ad-program')
  expect(await platforms()).toMatchObject({ meta: { status: 'paused', last_error: null } })
  expect(await campaigns()).toHaveLength(1)

  // With their account all of them are gone from here.
  await ask('editor', 'start')
  const { client } = place.people.owner
  const { account_id: name } = (await platforms()).meta!
  const { data: account } = await client
    .from('hub_ad_platform_accounts')
    .select('id')
    .eq('account_id', name!)
    .single()
    .throwOnError()
  const end = { action: 'disconnect', workspace_id: place.workspaceId, account_id: account.id }
  await callFunction(client, 'meta-ads-api', end)
  expect(await platforms()).toMatchObject({ meta: { status: 'failed', external_campaign_id: null } })
  expect(await ask('editor', 'publish')).toEqual({ refused: 409 })
})

it('leaves the ads of a deleted program alone when another one of the same name cannot be built', async () => {
  const place = await team()
  const { id, ask, people, campaigns } = await newProgram(place, ['meta'])
  await ask('editor', 'publish')
  await runJobs('publish-ad-program')
  const first = await campaigns()
  const { client } = place.people.editor
  const { data } = await client
    .from('hub_ad_program_specs')
    .select('spec_json')
    .eq('program_id', id)
    .single()
    .throwOnError()
  await client.from('hub_ad_campaign_programs').delete().eq('id', id).throwOnError()
  const next = { p_workspace_id: place.workspaceId, p_program_id: crypto.randomUUID(), p_spec: data.spec_json }
  await client.rpc('create_ad_program', next).throwOnError()
  const again = { p_program_id: next.p_program_id, p_sections: data.spec_json }
  await client.rpc('save_ad_program', again).throwOnError()
  await behave(people.get('meta')!, { loses_steps: 1 })
  const order = { action: 'publish', program_id: next.p_program_id }
  expect(await callFunction(client, 'ad-program-publish', order)).toEqual({ success: true })
  await runJobs('publish-ad-program')
  expect(first).toHaveLength(1)
  expect(await campaigns()).toEqual(first)
})

it('calls a program ready after a review without errors, until something changes', async () => {
  const place = await team()
  const { id, ask, platforms } = await newProgram(place, ['google', 'meta'])
  const { client } = place.people.editor
  const states = async () => Object.values(await platforms()).map(({ status }) => status)
  const save = (p_sections: Partial<AdProgramSpec>) =>
    client.rpc('save_ad_program', { p_program_id: id, p_sections }).throwOnError()
  const choose = (p_is_used: boolean) =>
    client.rpc('choose_ad_program_platform', { p_program_id: id, p_platform: 'meta', p_is_used }).throwOnError()
  expect(await ask('viewer', 'review')).toEqual({ refused: 404 })
  expect(await ask('editor', 'review')).toEqual({ is_ready: true })
  expect(await states()).toEqual(['compiled', 'compiled'])
  await save({ objective: { primary: 'awareness' } })
  expect(await states()).toEqual(['draft', 'draft'])
  await ask('editor', 'review')
  // What was there already changes nothing.
  await save({ objective: { primary: 'awareness' } })
  expect(await states()).toEqual(['compiled', 'compiled'])
  // Without Meta the other network gets the whole budget.
  await choose(false)
  expect(await states()).toEqual(['draft'])
  await save({ creative: emptyProgramSpec('EUR', ['NO']).creative })
  expect(await ask('editor', 'review')).toEqual({ is_ready: false })
  expect(await states()).toEqual(['draft'])
})

it('keeps what colleagues write in other steps, and opens no program to other companies', async () => {
  const place = await team()
  const { id } = await newProgram(place, [])
  const save = (who: Who, p_sections: Partial<AdProgramSpec>) =>
    place.people[who].client.rpc('save_ad_program', { p_program_id: id, p_sections })
  await Promise.all([
    save('editor', { objective: { primary: 'purchases' } }),
    save('owner', { brand: { productName: 'Bowls', targetCountries: ['NO'] } }),
  ])
  expect((await save('viewer', { objective: { primary: 'traffic' } })).error?.code).toBe('42501')
  const { data } = await place.people.viewer.client
    .from('hub_ad_program_specs')
    .select('spec_json')
    .eq('program_id', id)
    .eq('is_current', true)
    .single()
    .throwOnError()
  expect(data.spec_json).toMatchObject({ objective: { primary: 'purchases' }, brand: { productName: 'Bowls' } })
  const stranger = await newTeam('owner')
  expect((await stranger.people.owner.client.from('hub_ad_program_specs').select()).data).toEqual([])
})
