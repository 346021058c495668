import type { Backend } from '~/backend/server/backend'
import { service as everything, type Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { pictureAside, pictureFormatOf } from '~/backend/server/pictures/pictureAside'
import { findObject } from '~/backend/server/storage/storedObject'
import { adNetworks, type AdAccountRow } from './adAccess'
import { adTitles, AdRefusal, isUncertain, type AdAccess, type NewAd, type NewCampaign } from './adNetwork'

type Draft = Omit<NewCampaign, 'ads' | 'targeting'> & {
  targeting: Partial<NewCampaign['targeting']>
  left_behind_id: string | null
  is_uncertain: boolean
}
type Published = { id: string; external: string; platform: AdAccountRow['platform'] }

/** What an ad says, with its picture from the library. */
export type AdWords = Omit<NewAd, 'picture'> & { asset_id: string | null }
type Ad = AdWords & { key: string | null }

/** Networks refuse a start that has passed, such as that of a copied campaign: without one it starts at once. */
const readDraft = `
  select id, name, objective, budget_type, budget_amount::float8 as budget_amount, currency,
    case when start_date > current_date then start_date::text end as start_date, end_date::text, targeting, left_behind_id, is_uncertain
  from hub_ad_campaigns where id = $1`
const readAds = `
  select id, headline, description, call_to_action, link_url, asset_id, internal.stored_key(asset_id) as key
  from hub_ad_creatives where campaign_id = $1 order by place`

/** Remembered at once: after a crash somebody still finds what was begun. */
const remember = 'update hub_ad_campaigns set left_behind_id = $2 where id = $1'

/** The bytes of a picture in the library, as the network wants them. */
function pictureOf(backend: Backend, key: string): NewAd['picture'] {
  const file = backend.database.transaction(everything, (sql) => findObject(sql, { bucket: 'assets', name: key }))
  // Whoever asks hears of what goes wrong; before that nobody does.
  file.catch(() => undefined)
  return async (shape) => {
    const { version, metadata } = await file
    const bytes = new Uint8Array(await new Response(backend.files.read(version, 0, metadata.size - 1)).arrayBuffer())
    const format = pictureFormatOf(bytes)
    const made = format && (await pictureAside({ file: bytes, format, shape, longestSide: 1200 }))
    if (!made || 'problem' in made) throw new FunctionProblem(422, 'The picture of this ad could not be read')
    return new Uint8Array(made.png)
  }
}

/** What is missing before a network takes a campaign, in the words for whoever wrote it. */
function checkAds(ads: Ad[]): void {
  if (ads.length === 0) throw new AdRefusal('Add an ad first')
  if (ads.some((ad) => !ad.headline.trim())) throw new AdRefusal('Each ad needs a headline')
  if (ads.some((ad) => !ad.link_url)) throw new AdRefusal('Each ad needs a link')
  if (ads.some((ad) => !ad.key)) throw new AdRefusal('Each ad needs a picture from Files')
}

/**
 * Removes a campaign that was begun at a network and could not be finished. False where the network refuses: it is left there,
 * paused, and its id has to be kept.
 */
export async function removeHalfBuilt(access: AdAccess, platform: AdAccountRow['platform'], id: string) {
  try {
    await adNetworks[platform].remove(access, id)
    return true
  } catch (error) {
    const reason = error instanceof Error ? error.message : error
    console.error(`[ads] Campaign ${id} could not be removed at ${platform}:`, reason)
    return false
  }
}

/** What an attempt left whose answer was lost: it has this name there, and no row here. */
async function findStray(sql: Sql, access: AdAccess, { platform, id }: AdAccountRow, name: string) {
  const there = await adNetworks[platform].campaigns(access)
  const known = await sql.query<{ id: string }>(
    'select external_campaign_id as id from hub_ad_campaigns where account_id = $1 and external_campaign_id is not null',
    [id],
  )
  const ours = new Set(known.map((row) => row.id))
  return there.find((one) => one.name === name && one.status === 'paused' && !ours.has(one.external_campaign_id))
}

/** Clears away what earlier attempts left at the network, so that nothing stands there twice. */
export async function clearAttempts(backend: Backend, access: AdAccess, account: AdAccountRow, id: string) {
  const run = <T>(work: (sql: Sql) => Promise<T>) => backend.database.transaction(everything, work)
  const [draft] = await run((sql) => sql.query<Draft>(readDraft, [id]))
  if (!draft) return
  const stray = draft.is_uncertain ? await run((sql) => findStray(sql, access, account, draft.name)) : undefined
  const left = draft.left_behind_id ?? stray?.external_campaign_id
  if (!left) return
  if (!(await removeHalfBuilt(access, account.platform, left))) {
    throw new AdRefusal(`One paused campaign is left at ${adTitles[account.platform]}`)
  }
  await run((sql) => sql.query(remember, [id, null]))
}

/** Makes a draft at its network, paused, with all its ads. Answers its id there. */
export async function publishCampaign(backend: Backend, access: AdAccess, account: AdAccountRow, id: string) {
  const run = <T>(work: (sql: Sql) => Promise<T>) => backend.database.transaction(everything, work)
  const [draft] = await run((sql) => sql.query<Draft>(readDraft, [id]))
  if (!draft) throw new FunctionProblem(404, 'This campaign no longer exists')
  const ads = await run((sql) => sql.query<Ad>(readAds, [id]))
  checkAds(ads)
  await clearAttempts(backend, access, account, id)
  const campaign: NewCampaign = {
    ...draft,
    targeting: { locations: [], age_min: 18, age_max: 65, genders: ['all'], ...draft.targeting },
    ads: ads.map(({ key, ...ad }) => ({ ...ad, picture: pictureOf(backend, key ?? '') })),
  }
  if (campaign.targeting.locations.length === 0) throw new AdRefusal('Choose the countries in which the ads are shown')
  const network = adNetworks[account.platform]
  const external = await network.begin(access, campaign)
  await run((sql) => sql.query(remember, [id, external]))
  try {
    const { group, ads: made } = await network.fill(access, external, campaign)
    await run(async (sql) => {
      await sql.query('update hub_ad_campaigns set external_campaign_id = $2, left_behind_id = null where id = $1', [
        id,
        external,
      ])
      await sql.query(
        `insert into hub_ad_groups (campaign_id, external_group_id, name, status) values ($1, $2, $3, 'active')`,
        [id, group, campaign.name],
      )
      await sql.query(
        `update hub_ad_creatives c set external_ad_id = m.external_id, status = 'active'
         from unnest($1::uuid[], $2::text[]) m (id, external_id) where c.id = m.id`,
        [ads.map((ad) => ad.id), ads.map((_, at) => made[at] ?? null)],
      )
    })
    return external
  } catch (error) {
    if (await removeHalfBuilt(access, account.platform, external)) {
      await run((sql) => sql.query(remember, [id, null]))
      // Nothing is there any more, whatever the last answer was.
      throw isUncertain(error) && error instanceof Error ? new AdRefusal(error.message) : error
    }
    const reason = error instanceof Error ? error.message : String(error)
    throw new AdRefusal(`${reason.replace(/\.?$/, '.')} One paused campaign is left at ${adTitles[account.platform]}`)
  }
}

const readPlace = `
  select a.external_ad_id as ad, g.external_group_id as "group", internal.stored_key($3::uuid) as key
  from hub_ad_creatives a join hub_ad_groups g on g.campaign_id = a.campaign_id where a.campaign_id = $1 and a.id = $2`

/** Changes an ad at its network; its row follows once that is written down as done. */
export async function changeAd(backend: Backend, access: AdAccess, campaign: Published, ad: AdWords): Promise<void> {
  const run = <T>(work: (sql: Sql) => Promise<T>) => backend.database.transaction(everything, work)
  const [place] = await run((sql) =>
    sql.query<{ ad: string | null; group: string; key: string | null }>(readPlace, [campaign.id, ad.id, ad.asset_id]),
  )
  if (!place?.ad) throw new AdRefusal('This ad is not at its network any more')
  checkAds([{ ...ad, key: place.key }])
  const there = { campaign: campaign.external, group: place.group, ad: place.ad }
  const picture = pictureOf(backend, place.key ?? '')
  const id = await adNetworks[campaign.platform].changeAd(access, there, { ...ad, picture })
  await run((sql) => sql.query('update hub_ad_creatives set external_ad_id = $2 where id = $1', [ad.id, id]))
}
