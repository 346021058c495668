/*
 * Plans one Meta campaign for a program: first the campaign, then its ad sets, then the ads of
 * each set. Every step posts to the ad account through create and returns the new id, which the
 * later steps need as campaign_id or adset_id. Targeting is translated when an ad set is made, and
 * pictures or films are uploaded when the ad that shows them is made.
 */
import { setTimeout } from 'node:timers/promises'
import * as v from 'valibot'
import type { MetaAd, MetaAdSet, MetaPayload } from '~/packages/core/marketing/programs/metaAdsCompiler'
import { oldestAdAge } from '~/packages/core/marketing/adAges'
import {
  AdRefusal,
  adTitles,
  askNetwork,
  identity,
  sendFile,
  type AdAccess,
} from '~/backend/functions/marketing/ads/adNetwork'
import { metaAds, metaApi, pageOf, storeAtMeta, unitsOf } from '~/backend/functions/marketing/ads/metaAds'
import {
  findInterests,
  findPlaces,
  inTurn,
  type BuildStep,
  type Material,
  type PlannedCampaign,
  type Planning,
} from './plan'

const title = adTitles.meta
const made = v.object({ id: identity })

const create = async ({ connection, account }: AdAccess, kind: string, body: object): Promise<string> =>
  (await askNetwork({ connection, title }, `${metaApi}/act_${account.account_id}/${kind}`, made, { body })).id

const cities = v.object({
  data: v.array(v.object({ key: identity, country_code: v.optional(v.string()), type: v.optional(v.string()) })),
})

async function findCity({ access: { connection } }: Planning, name: string, countries: string[]) {
  const asked = new URLSearchParams({ type: 'adgeolocation', location_types: '["city"]', q: name, limit: '25' })
  const { data } = await askNetwork({ connection, title }, `${metaApi}/search?${asked}`, cities)
  // Takes the first of up to 25 cities that lies in a wanted country. One without a country code
  // is passed over.
  const city = data.find(({ country_code = '' }) => countries.includes(country_code))
  return city && { key: city.key, country: city.country_code }
}

/** For whom a group is, in the words of the network. */
async function targetingOf(planning: Planning, { targeting }: MetaAdSet) {
  // What stays in others is sent to Meta as it is. Places, interests and devices are taken out
  // because each has to be translated first.
  const { geo_locations: geo, interests = [], device_platforms: devices, ...others } = targeting
  const places = await findPlaces(
    planning,
    [
      ...geo.countries.map((value) => ({ type: 'country' as const, value })),
      ...geo.regions.map(({ key }) => ({ type: 'region' as const, value: key })),
      ...geo.cities.map(({ key }) => ({ type: 'city' as const, value: key })),
    ],
    (name, countries) => findCity(planning, name, countries),
  )
  const known = await findInterests(
    planning,
    metaAds,
    interests.map(({ name }) => name),
  )
  const publishers = [
    ...(others.facebook_positions ? ['facebook'] : []),
    ...(others.instagram_positions ? ['instagram'] : []),
  ]
  // Empty lists are left out rather than sent empty. Devices "mobile" and "tablet" both become
  // "mobile", and the set keeps it from being sent twice.
  return {
    ...others,
    ...(others.age_max && { age_max: Math.min(others.age_max, oldestAdAge) }),
    geo_locations: {
      ...(places.countries.length > 0 && { countries: places.countries }),
      ...(places.regions.length > 0 && { regions: places.regions.map((key) => ({ key })) }),
      ...(places.cities.length > 0 && { cities: places.cities.map((key) => ({ key })) }),
    },
    // Positions count only where their network is named; tablets are among its mobile devices.
    ...(publishers.length > 0 && { publisher_platforms: publishers }),
    ...(devices && { device_platforms: [...new Set(devices.map((one) => (one === 'tablet' ? 'mobile' : one)))] }),
    ...(known.length > 0 && { flexible_spec: [{ interests: known }] }),
    // Else Meta takes all of this for a hint alone.
    targeting_automation: { advantage_audience: 0 },
  }
}

/** A day alone begins or ends there at midnight, and the last one counts. */
const momentOf = (day: string, clock: string) => (day.includes('T') ? day : `${day}T${clock}`)

const groupStep = (planning: Planning, adSet: MetaAdSet): BuildStep => ({
  kind: 'group',
  name: adSet.name,
  async make({ campaign }) {
    const { start_time: start, end_time: end, ...said } = adSet
    // The planned fields are spread first, so that the campaign, status and targeting set here win
    // over those of the plan. A start that has passed or cannot be read is left out, while an end
    // is sent whenever there is one.
    return create(planning.access, 'adsets', {
      ...said,
      campaign_id: campaign,
      // The campaign is paused, and its switch alone starts and stops all of it.
      status: 'ACTIVE',
      promoted_object: { page_id: await pageOf(planning.access) },
      ...(start && Date.parse(start) > Date.now() && { start_time: momentOf(start, '00:00:00') }),
      ...(end && { end_time: momentOf(end, '23:59:59') }),
      targeting: await targetingOf(planning, adSet),
    })
  },
})

const filmRow = v.object({
  picture: v.optional(v.string()),
  status: v.optional(v.object({ video_status: v.optional(v.string()) }), {}),
})

/** Sends a film, and waits until it can be shown. */
async function storeFilm({ connection, account }: AdAccess, film: Material['film']) {
  const form = new FormData()
  form.set('source', new Blob([await film()], { type: 'video/mp4' }), 'ad.mp4')
  const stored = v.safeParse(made, await sendFile(connection, `${metaApi}/act_${account.account_id}/advideos`, form))
  if (!stored.success) throw new AdRefusal('Meta did not take the video')
  const url = `${metaApi}/${stored.output.id}?fields=picture,status`
  // Asks up to 40 times with three seconds between, so it waits about two minutes, plus the time
  // of the requests, before giving up.
  for (let tries = 0; tries < 40; tries++) {
    // oxlint-disable-next-line no-await-in-loop -- asked again until it is ready
    const { picture, status } = await askNetwork({ connection, title }, url, filmRow)
    // A finished film without a picture is not enough, because the ad needs the picture as its
    // image_url.
    if (picture && status.video_status !== 'processing') return { video_id: stored.output.id, image_url: picture }
    // oxlint-disable-next-line no-await-in-loop
    await setTimeout(3000)
  }
  throw new AdRefusal('Meta is still preparing the video. Try again in a few minutes')
}

/**
 * The payload decides between film and picture, not the file: with video_data the material's film
 * is sent, otherwise its picture. The uploaded ids are spread last, so they replace any that the
 * payload holds.
 */
async function storyOf(planning: Planning, { creative }: MetaAd, material: Material | undefined) {
  const { link_data, video_data } = creative.object_story_spec
  if (!material) throw new AdRefusal('Each ad needs an image from Files')
  if (video_data) return { video_data: { ...video_data, ...(await storeFilm(planning.access, material.film)) } }
  return { link_data: { ...link_data, image_hash: await storeAtMeta(planning.access, material.picture) } }
}

const adStep = (planning: Planning, ad: MetaAd, material: Material | undefined, group: number): BuildStep => ({
  kind: 'ad',
  name: ad.name ?? '',
  async make({ groups }) {
    const page_id = await pageOf(planning.access)
    const object_story_spec = { page_id, ...(await storyOf(planning, ad, material)) }
    // The creative has to exist before the ad, which refers to it by id. It is made anew for each
    // ad, even where several groups show the same one.
    const creative_id = await create(planning.access, 'adcreatives', { name: ad.name, object_story_spec })
    const creative = { creative_id }
    return create(planning.access, 'ads', { name: ad.name, adset_id: groups[group], creative, status: 'ACTIVE' })
  },
})

/** The campaign of a program at Meta, with a group for each kind of people. */
export function planMeta(planning: Planning, { campaign, adSets, ads }: MetaPayload): PlannedCampaign[] {
  const name = `${campaign.name} · ${planning.program}`.slice(0, 400)
  const { daily_budget, special_ad_categories: special } = campaign
  // Meta wants the countries named as soon as a special category applies. They are gathered from
  // all ad sets, and duplicates are dropped when they are sent.
  const countries = adSets.flatMap(({ targeting }) => targeting.geo_locations.countries)
  const begin: BuildStep = {
    kind: 'campaign',
    name,
    // The budget is sent in the currency's smallest units as a whole number: 12.5 with 100 units
    // becomes 1250. The plan returned below keeps the 12.5.
    make: () =>
      create(planning.access, 'campaigns', {
        ...campaign,
        name,
        daily_budget: Math.round(daily_budget * unitsOf(planning.access.account.currency)),
        ...(special.length > 0 && { special_ad_category_country: [...new Set(countries)] }),
      }),
  }
  // Each group gets all ads, so two groups and three ads make six steps. The position for picking
  // material starts again with each group, so an ad shows the same file in all of them. Groups
  // come before ads because an ad looks up its group's id by position.
  return [
    {
      name,
      channel: null,
      budget_type: 'daily',
      budget_amount: daily_budget,
      steps: [
        begin,
        ...adSets.map((adSet) => groupStep(planning, adSet)),
        ...adSets.flatMap((_, group) => ads.map((ad, at) => adStep(planning, ad, inTurn(planning.media, at), group))),
      ],
    },
  ]
}
