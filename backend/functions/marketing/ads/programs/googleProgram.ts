/*
 * Turns the planned Google campaigns of a program into steps that build them one after the other.
 * Each step has a make function that sends its operations and returns the id of what it made, and
 * later steps receive the ids of the campaign and the groups. Search, display and video campaigns
 * get groups first and then one ad for each group, while Performance Max gets asset groups that
 * hold words and pictures together. Within one request, things that do not exist yet are named by
 * negative numbers, so an operation that refers to such a name must travel with the one that
 * creates it, and after it.
 */
import { createHash, randomUUID } from 'node:crypto'
import * as v from 'valibot'
import type { GoogleAdGroup, GoogleCampaign } from '~/packages/core/marketing/programs/googleAdsCompiler'
import { AdRefusal, askNetwork } from '~/backend/functions/marketing/ads/adNetwork'
import { googleAds } from '~/backend/functions/marketing/ads/googleAds'
import {
  api,
  headersFor,
  lastPart,
  micros,
  mutate,
  placesNamed,
  search,
  title,
} from '~/backend/functions/marketing/ads/googleApi'
import { findInterests, findPlaces, type BuildStep, type PlannedCampaign, type Planning } from './plan'

/** Films are shown by the campaigns that follow video campaigns there. */
const channels: Record<string, string> = {
  search: 'SEARCH',
  display: 'DISPLAY',
  youtube: 'DEMAND_GEN',
  performance_max: 'PERFORMANCE_MAX',
}
const groupTypes: Record<string, string> = { search: 'SEARCH_STANDARD', display: 'DISPLAY_STANDARD' }
/**
 * Targeting is compared with these as whole strings, and makeAudience reads the numbers out of the
 * same form, so prefix and underscores have to stay.
 */
const allAges = ['18_24', '25_34', '35_44', '45_54', '55_64', '65_UP'].map((one) => `AGE_RANGE_${one}`)

const ownName = ({ access }: Planning) => `customers/${access.account.account_id}`

/** The campaign alone with its budget, which costs nothing while it is paused. */
function beginCampaign(planning: Planning, { campaign, campaignType }: GoogleCampaign, name: string) {
  const own = ownName(planning)
  const { startDate, endDate, campaignBudget } = campaign
  // The day is that of UTC, taken when the campaign is planned. Both dates are compared as text,
  // which works as long as startDate is written year first with leading zeros, like this one.
  const today = new Date().toISOString().slice(0, 10)
  return async () => {
    // The names come back in the order of the operations: the budget first, the campaign second.
    // The campaign refers to the budget by its number -1, so both have to go in one request. The
    // random part of the budget's name keeps it apart from one made by an earlier try.
    const [, made = ''] = await mutate(planning.access, [
      {
        campaignBudgetOperation: {
          create: {
            resourceName: `${own}/campaignBudgets/-1`,
            name: `${name} ${randomUUID()}`,
            explicitlyShared: false,
            ...campaignBudget,
          },
        },
      },
      {
        campaignOperation: {
          create: {
            name,
            status: campaign.status,
            advertisingChannelType: channels[campaignType] ?? 'SEARCH',
            campaignBudget: `${own}/campaignBudgets/-1`,
            containsEuPoliticalAdvertising: 'DOES_NOT_CONTAIN_EU_POLITICAL_ADVERTISING',
            // The business stands with the ads themselves.
            ...(campaignType === 'performance_max'
              ? { maximizeConversions: {}, brandGuidelinesEnabled: false }
              : { targetSpend: {} }),
            ...(campaignType === 'search' && {
              networkSettings: { targetGoogleSearch: true, targetSearchNetwork: true, targetContentNetwork: false },
            }),
            // What has begun already starts at once.
            ...(startDate && startDate > today && { startDateTime: `${startDate} 00:00:00` }),
            ...(endDate && { endDateTime: `${endDate} 23:59:59` }),
          },
        },
      },
    ])
    return lastPart(made)
  }
}

const suggested = v.object({
  geoTargetConstantSuggestions: v.optional(
    v.array(
      v.object({
        geoTargetConstant: v.object({
          resourceName: v.string(),
          countryCode: v.optional(v.string()),
          targetType: v.optional(v.string()),
        }),
      }),
    ),
    [],
  ),
})

/**
 * Takes the first suggestion that is not a whole country and lies in one of the wanted countries,
 * so the order of the answer decides among several. A suggestion without a country code is passed
 * over, and where none fits the result is undefined.
 */
async function findCity({ access: { connection } }: Planning, name: string, countries: string[]) {
  const body = { locale: 'en', locationNames: { names: [name] } }
  const found = await askNetwork({ connection, title }, `${api}/geoTargetConstants:suggest`, suggested, { body })
  const places = found.geoTargetConstantSuggestions.map((one) => one.geoTargetConstant)
  const city = places.find(
    ({ countryCode = '', targetType }) => targetType !== 'Country' && countries.includes(countryCode),
  )
  return city && { key: city.resourceName, country: city.countryCode }
}

const languageRow = v.object({ languageConstant: v.object({ resourceName: v.string(), code: v.string() }) })

/** Where a campaign is shown, and to people of which languages. */
async function whereabouts(planning: Planning, { campaign }: GoogleCampaign): Promise<object[]> {
  const { access, tellUnknown } = planning
  const { countries, regions, cities } = await findPlaces(planning, campaign.locations, (name, codes) =>
    findCity(planning, name, codes),
  )
  const places = [...(await placesNamed(access, countries)), ...regions, ...cities]
  // Refused before anything is sent with these criteria, because a campaign without places would
  // not be limited to any.
  if (places.length === 0) throw new AdRefusal('Choose the countries in which the ads are shown')
  // The list of languages is asked for only if the campaign names some.
  const known =
    campaign.languages.length > 0
      ? await search(
          access.connection,
          access.account,
          'SELECT language_constant.resource_name, language_constant.code FROM language_constant WHERE language_constant.targetable = TRUE',
          languageRow,
        )
      : []
  // Keeps the order and length of campaign.languages, with undefined where Google has no such
  // code. The next line needs this to find the unknown codes by position: "en" and "xx" give a row
  // and undefined, so "xx" is told as unknown.
  const languages = campaign.languages.map((code) => known.find((one) => one.languageConstant.code === code))
  tellUnknown(campaign.languages.filter((_, at) => !languages[at]))
  return [
    ...places.map((geoTargetConstant) => ({ location: { geoTargetConstant } })),
    ...languages.flatMap((one) => (one ? [{ language: { languageConstant: one.languageConstant.resourceName } }] : [])),
  ]
}

/**
 * Criteria are passed around without their owner and get it here or in ofGroup. That is how the
 * result of whereabouts can stand with a campaign or, for video, with a group.
 */
const ofCampaign = (planning: Planning, id: string, criteria: object[]) =>
  criteria.map((criterion) => ({
    campaignCriterionOperation: { create: { campaign: `${ownName(planning)}/campaigns/${id}`, ...criterion } },
  }))

/**
 * Takes the full resource name of the group, which may be the temporary one. The operation that
 * creates the group then has to come earlier in the same request.
 */
const ofGroup = (adGroup: string, criteria: object[]) =>
  criteria.map((criterion) => ({ adGroupCriterionOperation: { create: { adGroup, ...criterion } } }))

const listsNamed = (planning: Planning, ids: string[]) =>
  ids.map((id) => ({ userList: { userList: `${ownName(planning)}/userLists/${id}` } }))

/** For whom a group is. Google shows ads to everybody but the ages and genders that are left out. */
async function peopleIn(
  planning: Planning,
  targeting: GoogleAdGroup['targeting'],
  audiences: string[],
): Promise<object[]> {
  const lists = listsNamed(planning, audiences)
  if (!targeting) return lists
  const { ageRanges, genders, userInterests } = targeting
  // Ages are narrowed by leaving out the others. If only AGE_RANGE_25_34 is wanted, the five other
  // ranges are excluded and people of unknown age as well, six criteria in all. If all six ranges
  // are wanted nothing is excluded, and people of unknown age stay in.
  const others = allAges.filter((range) => !ageRanges.includes(range))
  // Wanting MALE alone excludes FEMALE and UNDETERMINED. Without genders nobody is left out.
  const unwanted = genders ? ['MALE', 'FEMALE', 'UNDETERMINED'].filter((one) => !genders.includes(one)) : []
  const interests = await findInterests(planning, googleAds, userInterests)
  return [
    ...(others.length > 0 ? [...others, 'AGE_RANGE_UNDETERMINED'] : []).map((type) => ({
      negative: true,
      ageRange: { type },
    })),
    ...unwanted.map((type) => ({ negative: true, gender: { type } })),
    ...interests.map(({ id }) => ({ userInterest: { userInterestCategory: id } })),
    ...lists,
  ]
}

const audienceMade = v.object({ results: v.array(v.object({ resourceName: v.string() })) })

/** Video campaigns know people only as an audience, which is made before. Undefined where the ads are for everybody. */
async function makeAudience(planning: Planning, { name, targeting }: GoogleAdGroup, lists: string[]) {
  // Missing targeting becomes all ages, any gender and no interests, so that lists of people alone
  // can still make an audience.
  const { ageRanges = allAges, genders, userInterests = [] } = targeting ?? {}
  const interests = await findInterests(planning, googleAds, userInterests)
  const segments = [
    ...interests.map(({ id }) => ({ userInterest: { userInterestCategory: id } })),
    ...listsNamed(planning, lists),
  ]
  // "AGE_RANGE_25_34"; the last one has no end.
  const ages = ageRanges.map((range) => range.split('_').slice(2).map(Number))
  // "AGE_RANGE_25_34" has become 25 and 34. "AGE_RANGE_65_UP" has become 65 and NaN, which counts
  // as false, so maxAge is left out. All six ranges together are no limit and add no dimension.
  const dimensions = [
    ...(ages.length < allAges.length
      ? [{ age: { ageRanges: ages.map(([minAge, maxAge]) => ({ minAge, ...(maxAge && { maxAge }) })) } }]
      : []),
    ...(genders ? [{ gender: { genders } }] : []),
    ...(segments.length > 0 ? [{ audienceSegments: { segments } }] : []),
  ]
  // The group is then made without an audience setting and without an audience criterion.
  if (dimensions.length === 0) return undefined
  const { connection, account } = planning.access
  const create = { name: `${planning.program} ${name} ${randomUUID()}`, dimensions }
  const url = `${api}/${ownName(planning)}/audiences:mutate`
  const asked = { headers: headersFor(account), body: { operations: [{ create }] } }
  // This goes to an address of its own and not through mutate, so the audience has a real name
  // before the group refers to it.
  return (await askNetwork({ connection, title }, url, audienceMade, asked)).results[0]?.resourceName
}

function groupStep(planning: Planning, planned: GoogleCampaign, at: number): BuildStep {
  // The position of the group ties everything together: keywords name their group by it, the ad
  // step finds the group's id by it, and position 0 also carries the criteria of the campaign.
  const group = planned.adGroups[at]!
  const adGroup = `${ownName(planning)}/adGroups/-1`
  return {
    kind: 'group',
    name: group.name,
    async make({ campaign }) {
      const { audiences } = planned.campaign
      const create = {
        resourceName: adGroup,
        name: group.name,
        campaign: `${ownName(planning)}/campaigns/${campaign}`,
        status: group.status,
      }
      if (planned.campaignType === 'youtube') {
        // Places and languages stand with each group there.
        const places = await whereabouts(planning, planned)
        // Has to be there before the request below, which names it as a criterion. The setting
        // that groups audiences is sent only along with one.
        const audience = await makeAudience(planning, group, audiences)
        const audienceSetting = { useAudienceGrouped: true }
        const names = await mutate(planning.access, [
          { adGroupOperation: { create: { ...create, ...(audience && { audienceSetting }) } } },
          ...ofGroup(adGroup, [...places, ...(audience ? [{ audience: { audience } }] : [])]),
        ])
        return lastPart(names[0] ?? '')
      }
      const words = planned.keywords.filter((word) => word.group === at)
      // Places and languages belong to the whole campaign, so the first group brings them along
      // and the others do not repeat them. With three groups they are sent once, by the step at 0.
      // The group's own operation stays at the front, because its criteria refer to it by its
      // temporary name.
      const names = await mutate(planning.access, [
        { adGroupOperation: { create: { ...create, type: groupTypes[planned.campaignType] } } },
        ...(at === 0 ? ofCampaign(planning, campaign, await whereabouts(planning, planned)) : []),
        ...ofGroup(adGroup, [
          ...words.map(({ text }) => ({
            status: 'ENABLED',
            keyword: { text: text.slice(0, 80), matchType: 'BROAD' },
          })),
          ...(await peopleIn(planning, group.targeting, audiences)),
        ]),
      ])
      // The group was the first operation, so the first name is its own, however many criteria
      // follow.
      return lastPart(names[0] ?? '')
    },
  }
}

/** So many pictures are sent for one ad, each in both shapes. */
const mostPictures = 5

/**
 * The operations create the assets and the names refer to them from an ad. Both use the same
 * temporary numbers and are worth nothing apart, so they have to end up in one request.
 */
type Assets = { operations: object[]; names: { asset: string }[] }

/** Pictures of one shape, as assets with numbers of their own. */
async function pictureAssets(planning: Planning, shape: number, from: number, most = mostPictures): Promise<Assets> {
  // Films are skipped, and without images both lists stay empty. Each call takes up to five
  // numbers counting from the given one, so calls for the same request need starts that lie at
  // least that far apart: 10 uses -10 to -14, and 20 uses -20 to -24.
  const assets: Assets = { operations: [], names: [] }
  for (const { picture } of planning.media.filter(({ kind }) => kind === 'image').slice(0, most)) {
    // oxlint-disable-next-line no-await-in-loop -- one large picture after the other
    const bytes = await picture(shape)
    // Counts the assets collected so far, so it has to be worked out before this one is added.
    const asset = `${ownName(planning)}/assets/-${from + assets.names.length}`
    assets.names.push({ asset })
    assets.operations.push({
      assetOperation: {
        create: {
          resourceName: asset,
          name: `${planning.program} ${createHash('sha256').update(bytes).digest('hex').slice(0, 16)}`,
          type: 'IMAGE',
          imageAsset: { data: Buffer.from(bytes).toString('base64') },
        },
      },
    })
  }
  return assets
}

/**
 * Texts are cut before duplicates are dropped, since two that differ only after the cut become the
 * same. Duplicates go before the count is limited, so that they take no place from other texts.
 */
const textsOf = (words: string[], longest: number, most: number) =>
  [...new Set(words.map((text) => text.slice(0, longest).trim()))].slice(0, most).map((text) => ({ text }))

/** The id of a film on YouTube, by any address that people copy there. */
export function youtubeIdOf(address: string): string | undefined {
  // The short host carries the id as its path, a watch page in "v", and shorts and embeds behind
  // their folder. The pattern is tried only where no "v" is given. An address that cannot be
  // parsed or has an empty id gives undefined, which writeAd turns into a refusal.
  const url = URL.parse(address)
  const id = url?.host.endsWith('youtu.be') ? url.pathname.slice(1) : url?.searchParams.get('v')
  return (id ?? /\/(?:shorts|embed)\/([\w-]+)/.exec(url?.pathname ?? '')?.[1]) || undefined
}

/** What one ad shows, with the assets that it needs. */
async function writeAd(planning: Planning, { campaignType, ads, campaign }: GoogleCampaign, businessName: string) {
  // Further ads in the plan are not used, and the plan needs at least one.
  const ad = ads[0]!
  const headlines = ad.headlines.map(({ text }) => text)
  const descriptions = ad.descriptions.map(({ text }) => text)
  const finalUrls = ad.finalUrls.slice(0, 1)
  if (campaignType === 'search') {
    // Search ads consist of words alone, so they bring no assets.
    const responsiveSearchAd = { headlines: textsOf(headlines, 30, 15), descriptions: textsOf(descriptions, 90, 4) }
    return { operations: [], content: { finalUrls, responsiveSearchAd } }
  }
  const isFilm = campaignType === 'youtube'
  // Beside a film one picture stands for the company.
  const square = await pictureAssets(planning, 1, 10, isFilm ? 1 : mostPictures)
  const words = { headlines: textsOf(headlines, 30, 5), descriptions: textsOf(descriptions, 90, 5) }
  const name = businessName.slice(0, 25)
  if (isFilm) {
    const youtubeVideoId = youtubeIdOf(campaign.youtubeUrl ?? '')
    if (!youtubeVideoId) throw new AdRefusal('Type the address of the video that Google shows from YouTube')
    // Lies outside the numbers of the pictures, which start at 10 and 20.
    const video = `${ownName(planning)}/assets/-40`
    const create = {
      resourceName: video,
      name: `${planning.program} ${youtubeVideoId}`,
      youtubeVideoAsset: { youtubeVideoId },
    }
    const demandGenVideoResponsiveAd = {
      ...words,
      longHeadlines: textsOf(headlines, 90, 5),
      businessName: { text: name },
      videos: [{ asset: video }],
      logoImages: square.names,
    }
    return {
      operations: [...square.operations, { assetOperation: { create } }],
      content: { finalUrls, demandGenVideoResponsiveAd },
    }
  }
  // Starts at 20, because the square pictures may already hold 10 to 14 in the same request.
  const wide = await pictureAssets(planning, 1.91, 20)
  const responsiveDisplayAd = {
    ...words,
    marketingImages: wide.names,
    squareMarketingImages: square.names,
    longHeadline: { text: headlines[0] ?? '' },
    businessName: name,
  }
  return { operations: [...square.operations, ...wide.operations], content: { finalUrls, responsiveDisplayAd } }
}

/** Every group shows the same ad. */
const adStep = (planning: Planning, planned: GoogleCampaign, business: string, at: number): BuildStep => ({
  kind: 'ad',
  name: planned.adGroups[at]!.name,
  // Needs the id of its group at the same position, so the steps of the groups have to be done
  // before. The assets come first in the request since the ad refers to them, which also makes the
  // ad's name the last one returned.
  async make({ groups }) {
    const { operations, content } = await writeAd(planning, planned, business)
    const create = { adGroup: `${ownName(planning)}/adGroups/${groups[at]}`, status: 'ENABLED', ad: content }
    const names = await mutate(planning.access, [...operations, { adGroupAdOperation: { create } }])
    return lastPart(names.at(-1) ?? '')
  },
})

/** Words and pictures from which Google puts the ads of Performance Max together. */
function assetGroupStep(planning: Planning, planned: GoogleCampaign): BuildStep {
  const group = planned.assetGroups[0]!
  const own = ownName(planning)
  const assetGroup = `${own}/assetGroups/-1`
  return {
    kind: 'group',
    name: group.name,
    async make({ campaign }) {
      const wide = await pictureAssets(planning, 1.91, 10)
      const square = await pictureAssets(planning, 1, 20)
      // Without long headlines the first short one takes their place.
      const long = group.longHeadlines.length > 0 ? group.longHeadlines : group.headlines.slice(0, 1)
      // Numbers are given after all kinds are joined, so each text has its own from 50 upwards. At
      // most 15 + 5 + 4 + 1 = 25 texts reach -74, clear of the pictures at 10 and 20.
      const texts = [
        ...textsOf(group.headlines, 30, 15).map((one) => ({ ...one, fieldType: 'HEADLINE' })),
        ...textsOf(long, 90, 5).map((one) => ({ ...one, fieldType: 'LONG_HEADLINE' })),
        ...textsOf(group.descriptions, 90, 4).map((one) => ({ ...one, fieldType: 'DESCRIPTION' })),
        { text: group.businessName.slice(0, 25), fieldType: 'BUSINESS_NAME' },
      ].map((one, at) => ({ ...one, asset: `${own}/assets/-${50 + at}` }))
      // The logo is the first square picture once more: one asset linked twice under different
      // field types, not uploaded again.
      const links = [
        ...texts,
        ...wide.names.map((one) => ({ ...one, fieldType: 'MARKETING_IMAGE' })),
        ...square.names.map((one) => ({ ...one, fieldType: 'SQUARE_MARKETING_IMAGE' })),
        ...square.names.slice(0, 1).map((one) => ({ ...one, fieldType: 'LOGO' })),
      ]
      // Sent as one request in this order: assets, then the asset group, then the links that refer
      // to both by temporary names. Google takes a new asset group only together with the assets
      // it requires, so the links cannot wait for a later step.
      const names = await mutate(planning.access, [
        ...ofCampaign(planning, campaign, await whereabouts(planning, planned)),
        ...wide.operations,
        ...square.operations,
        ...texts.map(({ asset, text }) => ({
          assetOperation: { create: { resourceName: asset, textAsset: { text } } },
        })),
        {
          assetGroupOperation: {
            create: {
              resourceName: assetGroup,
              campaign: `${own}/campaigns/${campaign}`,
              name: group.name,
              finalUrls: [group.finalUrl],
              status: 'ENABLED',
            },
          },
        },
        ...links.map(({ asset, fieldType }) => ({
          assetGroupAssetOperation: { create: { assetGroup, asset, fieldType } },
        })),
      ])
      // The position of the group depends on how many criteria, pictures and texts came before it,
      // so it is found by its path. The closing slash keeps the links, whose path is
      // assetGroupAssets, from matching.
      return lastPart(names.find((name) => name.includes('/assetGroups/')) ?? '')
    },
  }
}

/** Google's campaigns of a program, one for each kind. */
export const planGoogle = (planning: Planning, payload: GoogleCampaign[]): PlannedCampaign[] =>
  payload.map((planned) => {
    const name = `${planned.campaign.name} · ${planning.program}`
    const business = planning.access.account.account_name ?? planning.program
    // The order of the steps matters: groups need the id of the campaign, and ads the ids of the
    // groups. The budget is turned from micros into whole units of the currency.
    return {
      name,
      channel: (channels[planned.campaignType] ?? 'SEARCH').toLowerCase(),
      budget_type: 'daily',
      budget_amount: planned.campaign.campaignBudget.amountMicros / micros,
      steps: [
        { kind: 'campaign', name, make: beginCampaign(planning, planned, name) },
        ...planned.adGroups.map((_, at) => groupStep(planning, planned, at)),
        ...planned.adGroups.map((_, at) => adStep(planning, planned, business, at)),
        ...planned.assetGroups.map(() => assetGroupStep(planning, planned)),
      ],
    }
  })
