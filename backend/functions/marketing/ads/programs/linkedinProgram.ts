/*
 * Turns a program's LinkedIn payload into one planned campaign, with a step that creates it and a
 * step for each ad. The first step finds the campaign group, translates places, interests and
 * people into LinkedIn's facets and sends everything in one request. The id it returns is what the
 * steps of the ads need, so it has to run first.
 */
import * as v from 'valibot'
import { countryCode } from '~/packages/core/countries'
import type { LinkedInPayload } from '~/packages/core/marketing/programs/linkedInAdsCompiler'
import { AdRefusal, identity } from '~/backend/functions/marketing/ads/adNetwork'
import {
  accountUrn,
  agesIn,
  askLinkedIn,
  entitiesNamed,
  groupOf,
  interestFacet,
  linkedinAds,
  placeFacet,
  placesAtLinkedIn,
} from '~/backend/functions/marketing/ads/linkedinAds'
import { findInterests, findPlaces, inTurn, type BuildStep, type PlannedCampaign, type Planning } from './plan'

const made = v.object({ id: identity })
const facet = (name: string) => `urn:li:adTargetingFacet:${name}`

/** "Oslo, Oslo, Norway" tells in which country it lies. */
async function findCity({ access: { connection } }: Planning, name: string, countries: string[]) {
  const [found = []] = await entitiesNamed(connection, placeFacet, [name])
  const places = found.map((one) => ({ key: one.urn, country: countryCode(one.name.split(',').at(-1) ?? '') }))
  // Takes the first place in a wanted country. One whose country is not recognised is passed over.
  return places.find(({ country = '' }) => countries.includes(country))
}

/** For whom the campaign is: all of these have to fit. */
async function criteriaOf(planning: Planning, { targetingCriteria }: LinkedInPayload['campaign']) {
  const { geo, ageMin = 18, ageMax = 65, genders, interests, audiences } = targetingCriteria
  const { connection } = planning.access
  const places = await findPlaces(planning, geo, (name, countries) => findCity(planning, name, countries))
  const urns = [...(await placesAtLinkedIn(connection, places.countries)), ...places.regions, ...places.cities]
  if (urns.length === 0) throw new AdRefusal('Choose the countries in which the ads are shown')
  const known = await findInterests(planning, linkedinAds, interests)
  // Only the ages matter to this call. Places, genders and interests are left empty because they
  // get facets of their own below.
  const ages = { locations: [], age_min: ageMin, age_max: ageMax, genders: [], interests: [] }
  // "all" anywhere in the list lifts the limit, while "male" becomes urn:li:gender:MALE.
  const people = genders.includes('all') ? [] : genders.map((one) => `urn:li:gender:${one.toUpperCase()}`)
  // Lists may come as full names or as bare ids: "123" becomes urn:li:adSegment:123.
  const lists = audiences.map((id) => (id.startsWith('urn:') ? id : `urn:li:adSegment:${id}`))
  const wanted: [name: string, values: string[]][] = [
    [placeFacet, urns],
    [facet('genders'), people],
    [interestFacet, known.map(({ id }) => id)],
    [facet('audienceMatchingSegments'), lists],
  ]
  // Values within one facet are alternatives, while the facets all have to fit. An empty facet is
  // left out, so two countries with no other wishes give a single entry that either country
  // fulfils.
  const and = wanted.flatMap(([name, values]) => (values.length > 0 ? [{ or: { [name]: values } }] : []))
  return { include: { and: [...and, ...agesIn(ages)] } }
}

/** The campaign of a program at LinkedIn. It has no groups below it: its ads lie in it. */
export function planLinkedIn(planning: Planning, { campaign, creatives }: LinkedInPayload): PlannedCampaign[] {
  const { access } = planning
  const { account_id: own } = access.account
  const { amount, currencyCode } = campaign.dailyBudget
  const name = `${campaign.name} · ${planning.program}`
  const begin: BuildStep = {
    kind: 'campaign',
    name,
    async make() {
      const group = await groupOf(access.connection, own)
      const targetingCriteria = await criteriaOf(planning, campaign)
      // The start is never earlier than now: a missing or unreadable date counts as 0 and loses
      // against the present moment. The end is the last second of its day in UTC. LinkedIn takes
      // the amount as text, so 20 is sent as "20.00".
      const { id } = await askLinkedIn(access.connection, `adAccounts/${own}/adCampaigns`, made, {
        body: {
          account: accountUrn(own),
          campaignGroup: `urn:li:sponsoredCampaignGroup:${group}`,
          name,
          status: campaign.status,
          type: 'SPONSORED_UPDATES',
          costType: 'CPM',
          objectiveType: campaign.objectiveType,
          offsiteDeliveryEnabled: false,
          politicalIntent: 'NOT_POLITICAL',
          locale: { country: 'US', language: 'en' },
          dailyBudget: { amount: amount.toFixed(2), currencyCode },
          runSchedule: {
            start: Math.max(Date.parse(campaign.startDate ?? '') || 0, Date.now()),
            ...(campaign.endDate && { end: Date.parse(`${campaign.endDate}T23:59:59Z`) }),
          },
          targetingCriteria,
        },
      })
      return id
    },
  }
  const adStep = (
    { variables, landingPage, callToAction }: LinkedInPayload['creatives'][number],
    at: number,
  ): BuildStep => ({
    kind: 'ad',
    name: variables.title,
    async make({ campaign: id }) {
      // Films are filtered out before one is picked by the ad's position, so they do not shift
      // which image an ad gets.
      const material = inTurn(
        planning.media.filter(({ kind }) => kind === 'image'),
        at,
      )
      if (!material) throw new AdRefusal('Each ad needs an image from Files')
      const ad = {
        id: '',
        headline: variables.title,
        description: variables.text,
        call_to_action: callToAction,
        link_url: landingPage,
        picture: material.picture,
      }
      // The campaign stands in for the group as well, since no step here makes one.
      return linkedinAds.addAd(access, { campaign: id, group: id }, ad)
    },
  })
  return [
    { name, channel: null, budget_type: 'daily', budget_amount: amount, steps: [begin, ...creatives.map(adStep)] },
  ]
}
