/*
 * Lists the responsive search ads of a campaign and adds new ones to an ad group. Google wraps
 * each headline and description in an object with a text field, so wordsOf unwraps them after
 * reading and textsOf wraps them before writing. Reading goes through search and writing through
 * mutate, and both methods identify an ad by its bare number.
 */
import * as v from 'valibot'
import { identity, type SearchAdNetwork } from './adNetwork'
import { lastPart, mutate, search } from './googleApi'

/**
 * Missing headlines or descriptions become an empty list, so wordsOf needs no check.
 */
const texts = v.optional(v.array(v.object({ text: v.string() })), [])
const adRow = v.object({
  adGroup: v.object({ name: v.string() }),
  adGroupAd: v.object({
    status: v.string(),
    adStrength: v.optional(v.string(), ''),
    ad: v.object({
      id: identity,
      finalUrls: v.optional(v.array(v.string()), []),
      responsiveSearchAd: v.object({
        headlines: texts,
        descriptions: texts,
        path1: v.optional(v.string(), ''),
        path2: v.optional(v.string(), ''),
      }),
    }),
  }),
})
const wordsOf = (found: { text: string }[]) => found.map(({ text }) => text)
const textsOf = (words: string[]) => words.map((text) => ({ text }))

/** Ads of words alone, which Google puts together anew for each search. */
export const googleSearchAds: SearchAdNetwork = {
  async list({ connection, account }, campaign) {
    const query = `SELECT ad_group.name, ad_group_ad.status, ad_group_ad.ad_strength, ad_group_ad.ad.id, ad_group_ad.ad.final_urls,
      ad_group_ad.ad.responsive_search_ad.headlines, ad_group_ad.ad.responsive_search_ad.descriptions,
      ad_group_ad.ad.responsive_search_ad.path1, ad_group_ad.ad.responsive_search_ad.path2 FROM ad_group_ad
      WHERE campaign.id = ${campaign} AND ad_group_ad.ad.type = 'RESPONSIVE_SEARCH_AD' AND ad_group_ad.status != 'REMOVED'`
    const rows = await search(connection, account, query, adRow)
    // Only the first final URL is kept, or '' if there is none. Status is put in lower case, while
    // strength keeps Google's spelling.
    return rows.map(({ adGroup, adGroupAd: { status, adStrength: strength, ad } }) => ({
      id: ad.id,
      group: adGroup.name,
      status: status.toLowerCase(),
      strength,
      headlines: wordsOf(ad.responsiveSearchAd.headlines),
      descriptions: wordsOf(ad.responsiveSearchAd.descriptions),
      final_url: ad.finalUrls[0] ?? '',
      path1: ad.responsiveSearchAd.path1,
      path2: ad.responsiveSearchAd.path2,
    }))
  },

  async add(access, group, { headlines, descriptions, final_url, path1, path2 }) {
    // The second path is sent only together with the first, because Google does not accept path2
    // alone. Empty paths are left out rather than sent as ''.
    const responsiveSearchAd = {
      headlines: textsOf(headlines),
      descriptions: textsOf(descriptions),
      ...(path1 && { path1 }),
      ...(path1 && path2 && { path2 }),
    }
    const create = {
      adGroup: `customers/${access.account.account_id}/adGroups/${group}`,
      status: 'ENABLED',
      ad: { finalUrls: [final_url], responsiveSearchAd },
    }
    // One operation is sent, so only the first name matters. From "customers/5/adGroupAds/71~902"
    // lastPart keeps "902", the ad's own id as list reports it; an empty answer gives ''.
    const [made = ''] = await mutate(access, [{ adGroupAdOperation: { create } }])
    return lastPart(made)
  },
}
