import { createHash, randomUUID } from 'node:crypto'
import * as v from 'valibot'
import type { TikTokAd, TikTokAdGroup, TikTokPayload } from '~/packages/core/marketing/programs/tikTokAdsCompiler'
import { AdRefusal, identity, sendFile, type AdAccess } from '~/backend/functions/marketing/ads/adNetwork'
import {
  askTikTok,
  placesAtTikTok,
  speakerOf,
  storePicture,
  tiktokApi,
} from '~/backend/functions/marketing/ads/tiktokAds'
import type { BuildStep, Material, PlannedCampaign, Planning } from './plan'

const billing: Record<string, string> = { REACH: 'CPM', CLICK: 'CPC', CONVERT: 'OCPM' }
/** What counts as a conversion on the page. */
const events: Record<string, string> = { purchases: 'SHOPPING', conversions: 'FORM' }

/** Without a pixel nobody can count conversions: then visits are what the network can bring. */
function goalOf({ campaign, adGroups }: TikTokPayload) {
  const goal = adGroups[0]?.optimization_goal ?? 'CLICK'
  return goal === 'CONVERT' && !adGroups[0]?.pixel_id
    ? { objective_type: 'TRAFFIC', optimization_goal: 'CLICK' }
    : { objective_type: campaign.objective_type, optimization_goal: goal }
}

type Goal = ReturnType<typeof goalOf>

/** Ads are shown on phones alone there. */
const systems = new Set(['ANDROID', 'IOS'])

async function buildGroup({ access, objective }: Planning, campaign_id: string, group: TikTokAdGroup, goal: Goal) {
  const { connection, account } = access
  const { account_id: advertiser_id } = account
  const { location_ids = [], custom_audience_ids, age_groups, gender, languages, operating_systems } = group.targeting
  const today = new Date().toISOString().slice(0, 10)
  const start = group.schedule_start_time?.slice(0, 10) ?? today
  const { adgroup_id } = await askTikTok(connection, 'adgroup/create', v.object({ adgroup_id: identity }), {
    body: {
      advertiser_id,
      campaign_id,
      adgroup_name: group.adgroup_name,
      placement_type: group.placement_type,
      location_ids: await placesAtTikTok(connection, advertiser_id, goal.objective_type, location_ids),
      age_groups,
      gender,
      languages,
      operating_systems: operating_systems?.filter((one) => systems.has(one)),
      audience_ids: custom_audience_ids,
      schedule_type: group.schedule_type,
      schedule_start_time: `${start > today ? start : today} 00:00:00`,
      // The last day counts.
      ...(group.schedule_end_time && { schedule_end_time: `${group.schedule_end_time.slice(0, 10)} 23:59:59` }),
      bid_type: group.bid_type,
      pacing: 'PACING_MODE_SMOOTH',
      billing_event: billing[goal.optimization_goal] ?? 'CPC',
      optimization_goal: goal.optimization_goal,
      ...(group.pixel_id && { pixel_id: group.pixel_id, optimization_event: events[objective] ?? 'FORM' }),
    },
  })
  return adgroup_id
}

/** A post of a creator, who allows it to be shown as an ad by a code. */
async function postOf({ connection, account }: AdAccess, auth_code: string) {
  const advertiser_id = account.account_id
  await askTikTok(connection, 'tt_video/authorize', v.unknown(), { body: { advertiser_id, auth_code } })
  const post = v.object({
    item_info: v.object({ item_id: identity }),
    user_info: v.object({ identity_id: v.string() }),
  })
  const found = await askTikTok(connection, 'tt_video/info', post, { query: { advertiser_id, auth_code } })
  return {
    ad_format: 'SINGLE_VIDEO',
    identity_type: 'AUTH_CODE',
    identity_id: found.user_info.identity_id,
    tiktok_item_id: found.item_info.item_id,
  }
}

const film = v.object({ video_id: v.string(), video_cover_url: v.optional(v.string()) })

async function storeFilm({ connection, account }: AdAccess, read: Material['film']) {
  const bytes = await read()
  const advertiser_id = account.account_id
  const form = new FormData()
  form.set('advertiser_id', advertiser_id)
  form.set('upload_type', 'UPLOAD_BY_FILE')
  form.set('video_signature', createHash('md5').update(bytes).digest('hex'))
  form.set('video_file', new Blob([bytes], { type: 'video/mp4' }), 'ad.mp4')
  const answer = await sendFile(connection, `${tiktokApi}/file/video/ad/upload/`, form)
  const stored = v.safeParse(v.object({ data: v.array(film) }), answer)
  const [made] = stored.success ? stored.output.data : []
  if (!made) throw new AdRefusal('TikTok did not take the video')
  if (!made.video_cover_url) return { ad_format: 'SINGLE_VIDEO', video_id: made.video_id }
  // A film is shown with its first picture until it plays.
  const body = { advertiser_id, upload_type: 'UPLOAD_BY_URL', image_url: made.video_cover_url, file_name: randomUUID() }
  const cover = await askTikTok(connection, 'file/image/ad/upload', v.object({ image_id: v.string() }), { body })
  return { ad_format: 'SINGLE_VIDEO', video_id: made.video_id, image_ids: [cover.image_id] }
}

/** What the ad shows, and who speaks in it. */
async function shownBy({ access, media }: Planning, { identity_id: code, display_name }: TikTokAd) {
  if (code) return postOf(access, code)
  const { connection, account } = access
  const speaker = {
    identity_type: 'CUSTOMIZED_USER',
    identity_id: await speakerOf(connection, account.account_id, display_name),
  }
  const [first] = media.toSorted((one, next) => Number(next.kind === 'video') - Number(one.kind === 'video'))
  if (!first) throw new AdRefusal('Each ad needs an image from Files')
  if (first.kind === 'video') return { ...speaker, ...(await storeFilm(access, first.film)) }
  const image_ids = [await storePicture(connection, account.account_id, await first.picture())]
  return { ...speaker, ad_format: 'SINGLE_IMAGE', image_ids }
}

/** The campaign of a program at TikTok: one group with one ad. */
export function planTikTok(planning: Planning, payload: TikTokPayload): PlannedCampaign[] {
  const { access, program } = planning
  const { campaign, adGroups, ads } = payload
  const advertiser_id = access.account.account_id
  const goal = goalOf(payload)
  const name = `${campaign.campaign_name} · ${program}`
  const begin: BuildStep = {
    kind: 'campaign',
    name,
    async make() {
      const { objective_type } = goal
      const body = { ...campaign, advertiser_id, campaign_name: name, objective_type, budget_optimize_on: true }
      const made = await askTikTok(access.connection, 'campaign/create', v.object({ campaign_id: identity }), { body })
      return made.campaign_id
    },
  }
  const groupStep = (group: TikTokAdGroup): BuildStep => ({
    kind: 'group',
    name: group.adgroup_name,
    make: ({ campaign: id }) => buildGroup(planning, id, group, goal),
  })
  const adStep = (ad: TikTokAd): BuildStep => ({
    kind: 'ad',
    name: ad.ad_name,
    async make({ groups: [adgroup_id] }) {
      const { ad_name, ad_text, call_to_action, landing_page_url } = ad
      const said = { ad_name, ad_text, call_to_action, landing_page_url }
      const creatives = [{ ...said, ...(await shownBy(planning, ad)) }]
      const made = v.object({ ad_ids: v.array(identity) })
      const { ad_ids } = await askTikTok(access.connection, 'ad/create', made, {
        body: { advertiser_id, adgroup_id, creatives },
      })
      return ad_ids[0] ?? ''
    },
  })
  return [
    {
      name,
      channel: null,
      budget_type: campaign.budget_mode === 'BUDGET_MODE_TOTAL' ? 'lifetime' : 'daily',
      budget_amount: campaign.budget,
      steps: [begin, ...adGroups.map(groupStep), ...ads.map(adStep)],
    },
  ]
}
