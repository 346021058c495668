/*
 * Defines the shape in which a campaign is edited and the ways to get one: empty for a new
 * campaign, or filled from a stored one. Both start from the same default audience. It also
 * settles which account pays for what the form holds.
 */
import { browserCountry } from '~/packages/core/countries'
import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import { jsonObject } from '~/packages/db/jsonObject'
import { adPlatformOf } from '~/modules/marketing/ads/ads'
import type { AdAccount, AdCampaign } from '~/modules/marketing/ads/adsData'

export type AdTargeting = {
  locations: string[]
  age_min: number
  age_max: number
  genders: string[]
  interests: string[]
  behaviors: string[]
  custom_audiences: string[]
}

export type AdText = {
  /**
   * Made in the browser for a new ad. AdDialog takes an ad for new when the campaign has no
   * creative with this id.
   */
  id: string
  asset_id: string | null
  headline: string
  description: string
  call_to_action: string
  link_url: string
}

/** What a campaign is written with. `account` is the network's own id of the chosen account, empty where none was chosen. */
export type AdForm = {
  name: string
  platform: AdPlatform
  account: string
  objective: string
  budget_type: 'daily' | 'lifetime'
  budget_amount: number | null
  start_date: string | null
  end_date: string | null
  targeting: AdTargeting
  creatives: AdText[]
}

/**
 * A function and not a constant, so that each new ad gets an id of its own.
 */
export const newAdText = (): AdText => ({
  id: crypto.randomUUID(),
  asset_id: null,
  headline: '',
  description: '',
  call_to_action: 'Learn More',
  link_url: '',
})

/**
 * The default audience. Spreading it copies only the top level, so forms can share these arrays;
 * replace them instead of pushing into them, or the defaults change for every later form.
 */
const anybody: AdTargeting = {
  locations: [],
  age_min: 18,
  age_max: 65,
  genders: ['all'],
  interests: [],
  behaviors: [],
  custom_audiences: [],
}

/**
 * Starts with the country of the browser; when browserCountry gives an empty value, the filter
 * leaves the list of countries empty.
 */
export const emptyAdForm = (): AdForm => ({
  name: '',
  platform: 'meta',
  account: '',
  objective: 'awareness',
  budget_type: 'daily',
  budget_amount: null,
  start_date: null,
  end_date: null,
  targeting: { ...anybody, locations: [browserCountry()].filter(Boolean) },
  creatives: [newAdText()],
})

/**
 * Stored targeting is laid over the defaults key by key: { age_min: 25 } becomes 25 to 65 for all
 * genders. Any budget type other than lifetime counts as daily. The ads are sorted by place in a
 * copy, which leaves the campaign as it was.
 */
export const adFormOf = (campaign: AdCampaign): AdForm => ({
  name: campaign.name,
  platform: adPlatformOf(campaign.platform),
  account: campaign.account?.account_id ?? '',
  objective: campaign.objective,
  budget_type: campaign.budget_type === 'lifetime' ? 'lifetime' : 'daily',
  budget_amount: campaign.budget_amount,
  start_date: campaign.start_date,
  end_date: campaign.end_date,
  targeting: { ...anybody, ...(jsonObject(campaign.targeting) as Partial<AdTargeting>) },
  creatives: campaign.creatives
    .toSorted((one, next) => one.place - next.place)
    .map(({ id, asset_id, headline, description, call_to_action, link_url }) => ({
      id,
      asset_id,
      headline,
      description,
      call_to_action,
      link_url: link_url ?? '',
    })),
})

/** The account that pays. Another one never takes the place of one that was chosen and is gone. */
export function payingAccount({ platform, account }: AdForm, accounts: AdAccount[]): AdAccount | undefined {
  const own = accounts.filter((one) => one.platform === platform)
  // Ends here even when nothing is found, so a chosen account that is gone gives undefined and not
  // the default one.
  if (account) return own.find((one) => one.account_id === account)
  // With no choice made, the default account of the platform pays, or else the first in the list.
  // Without accounts on that platform the result is undefined.
  return own.find((one) => one.is_default) ?? own[0]
}
