import type { Backend } from '~/backend/server/backend'
import { service as everything, type Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { pictureAside, pictureFormatOf } from '~/backend/server/pictures/pictureAside'
import { findObject } from '~/backend/server/storage/storedObject'
import { adNetworks, type AdAccountRow } from './adAccess'
import { interestOf } from './interests'
import { adTitles, AdRefusal, isUncertain, type AdAccess, type NewAd, type NewCampaign } from './adNetwork'

type Draft = Omit<NewCampaign, 'ads' | 'targeting'> & {
  targeting: Partial<Omit<NewCampaign['targeting'], 'interests'>> & { interests?: string[] }
  left_behind_id: string | null
  is_uncertain: boolean
}
type Published = { id: string; external: string; platform: AdAccountRow['platform'] }

/** What an ad says, with its picture from the library. */
export type AdWords = Omit<NewAd, 'picture'> & { asset_id: string | null }
export type AdChange = AdWords | { id: string; removed: true }
type Ad = AdWords & File

/** Where a picture lies, and the one that stands for it where networks can't take it, such as a drawing. */
export type File = { key: string | null; preview: string | null }

/** A file of the library, as `file`. */
export const fileOf = (asset: string) => `internal.stored_key(${asset}) as key,
  (select metadata ->> 'previewKey' from assets a where a.id = ${asset}
     and metadata ->> 'previewKey' like a.workspace_id || '/assets/' || a.id || '/%') as preview`

/** Networks refuse a start that has passed, such as that of a copied campaign: without one it starts at once. */
const readDraft = `
  select id, name, objective, budget_type, budget_amount::float8 as budget_amount, currency,
    case when start_date > current_date then start_date::text end as start_date, end_date::text, targeting, left_behind_id, is_uncertain
  from hub_ad_campaigns where id = $1`
const readAds = `
  select id, headline, description, call_to_action, link_url, asset_id, ${fileOf('asset_id')}
  from hub_ad_creatives where campaign_id = $1 order by place`

/** Remembered at once: after a crash somebody still finds what was begun. */
const remember = 'update hub_ad_campaigns set left_behind_id = $2 where id = $1'

/** The bytes of a picture in the library, as the network wants them. */
export function pictureOf(backend: Backend, { key, preview }: File): NewAd['picture'] {
  const read = async (name: string) => {
    const { version, metadata } = await backend.database.transaction(everything, (sql) =>
      findObject(sql, { bucket: 'assets', name }),
    )
    const file = new Uint8Array(await new Response(backend.files.read(version, 0, metadata.size - 1)).arrayBuffer())
    const format = pictureFormatOf(file)
    return format && { file, format }
  }
  return async (shape) => {
    const found = (key && (await read(key))) || (preview && (await read(preview)))
    if (!found) throw new FunctionProblem(422, 'Ads take images as JPG, PNG, TIFF or WebP. Choose another one')
    const made = await pictureAside({ ...found, shape, longestSide: 1200 })
    if ('problem' in made) throw new FunctionProblem(422, 'The image of this ad could not be read')
    return new Uint8Array(made.bytes)
  }
}

/** Interests under the network's own names. With one missing the ads would be shown to others than asked. */
async function interestsNamed(access: AdAccess, platform: AdAccountRow['platform'], words: string[]) {
  if (words.length === 0) return []
  const found = await adNetworks[platform].interests(access, words)
  const known = words.map((word, at) => interestOf(word, found[at] ?? []))
  const unknown = words.filter((_, at) => !known[at])
  if (unknown.length > 0) {
    throw new AdRefusal(`Choose other interests: ${adTitles[platform]} does not know ${unknown.join(', ')}`)
  }
  return known.flatMap((one) => one ?? [])
}

/** What is missing before a network takes a campaign, in the words for whoever wrote it. */
function checkAds(ads: Ad[]): void {
  if (ads.length === 0) throw new AdRefusal('Add an ad first')
  if (ads.some((ad) => !ad.headline.trim())) throw new AdRefusal('Each ad needs a headline')
  if (ads.some((ad) => !ad.link_url)) throw new AdRefusal('Each ad needs a link')
  if (ads.some((ad) => !ad.key)) throw new AdRefusal('Each ad needs an image from Files')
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
async function findStray(backend: Backend, access: AdAccess, { platform, id }: AdAccountRow, name: string) {
  const there = await adNetworks[platform].campaigns(access)
  const known = await backend.database.transaction(everything, (sql) =>
    sql.query<{ id: string }>(
      'select external_campaign_id as id from hub_ad_campaigns where account_id = $1 and external_campaign_id is not null',
      [id],
    ),
  )
  const ours = new Set(known.map((row) => row.id))
  return there.find((one) => one.name === name && one.status === 'paused' && !ours.has(one.external_campaign_id))
}

/** Clears away what earlier attempts left at the network, so that nothing stands there twice. */
export async function clearAttempts(backend: Backend, access: AdAccess, account: AdAccountRow, id: string) {
  const run = <T>(work: (sql: Sql) => Promise<T>) => backend.database.transaction(everything, work)
  const [draft] = await run((sql) => sql.query<Draft>(readDraft, [id]))
  if (!draft) return
  const stray = draft.is_uncertain ? await findStray(backend, access, account, draft.name) : undefined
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
    targeting: {
      locations: [],
      age_min: 18,
      age_max: 65,
      genders: ['all'],
      ...draft.targeting,
      interests: await interestsNamed(access, account.platform, draft.targeting.interests ?? []),
    },
    ads: ads.map(({ key, preview, ...ad }) => ({ ...ad, picture: pictureOf(backend, { key, preview }) })),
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
  select g.external_group_id as "group", a.external_ad_id as ad, ${fileOf('$3::uuid')}
  from hub_ad_groups g left join hub_ad_creatives a on a.campaign_id = g.campaign_id and a.id = $2
  where g.campaign_id = $1 and g.is_made_here`

/** What a new ad says follows once it is written down as shown. */
const keepAd = `
  insert into hub_ad_creatives (id, campaign_id, external_ad_id, status, place)
  select $1, $2, $3, 'active', coalesce(max(place), 0) + 1 from hub_ad_creatives where campaign_id = $2
  on conflict (id) do update set external_ad_id = excluded.external_ad_id where hub_ad_creatives.campaign_id = $2`

/** Adds an ad at its network, changes or removes it there; its row follows once that is written down as done. */
export async function changeAd(backend: Backend, access: AdAccess, campaign: Published, ad: AdChange): Promise<void> {
  const run = <T>(work: (sql: Sql) => Promise<T>) => backend.database.transaction(everything, work)
  const network = adNetworks[campaign.platform]
  const asset = 'removed' in ad ? null : ad.asset_id
  const [place] = await run((sql) =>
    sql.query<File & { group: string; ad: string | null }>(readPlace, [campaign.id, ad.id, asset]),
  )
  if (!place) throw new AdRefusal(`This campaign was made at ${adTitles[campaign.platform]}. Change its ads there`)
  const there = { campaign: campaign.external, group: place.group }
  if ('removed' in ad) return place.ad ? network.removeAd(access, { ...there, ad: place.ad }) : undefined
  checkAds([{ ...ad, ...place }])
  const shown = { ...ad, picture: pictureOf(backend, place) }
  const id = place.ad
    ? await network.changeAd(access, { ...there, ad: place.ad }, shown)
    : await network.addAd(access, there, shown).catch((error: unknown) => {
        if (!isUncertain(error)) throw error
        // A second one would be shown beside it.
        throw new AdRefusal(
          `${adTitles[campaign.platform]} did not answer. Look there whether it has this ad before you add it again`,
          true,
        )
      })
  await run((sql) => sql.query(keepAd, [ad.id, campaign.id, id]))
}
