/** Search ads and conversions at Google Ads. How strong an ad is follows from the number of its headlines. */
const ads = []
const conversions = new Map()

export function addSearchAd(adGroup, { finalUrls, responsiveSearchAd }) {
  const strength = responsiveSearchAd.headlines.length > 4 ? 'GOOD' : 'POOR'
  const ad = { id: String(40_000 + ads.length), finalUrls, responsiveSearchAd }
  ads.push({ adGroup, strength, ad })
  return ad.id
}

/** The number of a group is that of its campaign after a 7. */
export const searchAdsOf = (campaign) =>
  ads
    .filter(({ adGroup }) => adGroup.endsWith(`/7${campaign}`))
    .map(({ ad, strength }) => ({
      adGroup: { name: 'Glazes' },
      adGroupAd: { status: 'ENABLED', adStrength: strength, ad },
    }))

export const conversionsOf = (customer) =>
  (conversions.get(customer) ?? []).map((conversionAction) => ({ conversionAction }))

export function addConversion(customer, { name, category, valueSettings }) {
  const known = conversions.get(customer) ?? []
  const id = String(7000 + known.length)
  const tagSnippets = [{ pageFormat: 'HTML', globalSiteTag: '<script>tag</script>', eventSnippet: `<i>${id}</i>` }]
  conversions.set(customer, [...known, { id, name, category, valueSettings, tagSnippets }])
  return id
}
