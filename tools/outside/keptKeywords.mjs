/** Keywords of search campaigns at Google Ads. Each has a number of six digits, the same for the same words in all groups. */
const words = new Map()
const numbers = new Map()
let last = 200_000

const kinds = { adGroupCriterion: 'adGroupCriteria', campaignCriterion: 'campaignCriteria' }

function add(campaign, place, kind, { text, matchType }, more) {
  const key = `${text} ${matchType}`
  if (!numbers.has(key)) numbers.set(key, last++)
  const name = `${place}~${numbers.get(key)}`
  words.set(`${kind}/${name}`, { campaign, kind, name, text, matchType, status: 'ENABLED', ...more })
  return `${kind}/${name}`
}

const wordsOf = (campaign) => [...words.values()].filter((one) => one.campaign === campaign)

export function keywordsOf(campaign) {
  if (wordsOf(campaign).every(({ negative }) => negative)) {
    const qualityInfo = {
      qualityScore: 7,
      searchPredictedCtr: 'ABOVE_AVERAGE',
      creativeQualityScore: 'AVERAGE',
      postClickQualityScore: 'BELOW_AVERAGE',
    }
    for (const text of ['handmade glaze', 'stoneware plates']) {
      const matchType = 'PHRASE'
      add(campaign, `7${campaign}`, kinds.adGroupCriterion, { text, matchType }, { bid: '800000', qualityInfo })
    }
  }
  return wordsOf(campaign)
    .filter(({ negative }) => !negative)
    .map(({ bid = '500000', ...one }) => ({ ...one, effectiveCpcBidMicros: bid }))
}

export const negativesOf = (campaign, isOfGroup) =>
  wordsOf(campaign).filter(({ negative, kind }) => negative && (kind === kinds.adGroupCriterion) === isOfGroup)

/** Adds, changes or removes one. The number of a group is that of its campaign after a 7. */
export function changeKeyword(owner, kind, { create, update, remove }) {
  if (create) {
    const place = (create.adGroup ?? create.campaign).split('/').at(-1)
    const campaign = create.adGroup ? place.slice(1) : place
    const { keyword, negative, cpcBidMicros } = create
    return { name: `${owner}/${add(campaign, place, kinds[kind], keyword, { negative, bid: cpcBidMicros })}` }
  }
  const changed = (remove ?? update.resourceName).split('/').slice(2).join('/')
  const known = words.get(changed)
  if (!known) return { status: 400, body: { error: { message: 'There is no such keyword' } } }
  if (remove) words.delete(changed)
  else
    Object.assign(
      known,
      update.status && { status: update.status },
      update.cpcBidMicros && { bid: update.cpcBidMicros },
    )
  return { name: `${owner}/${changed}` }
}

/** Two groups may have seen the same words. */
export const termsOf = () =>
  ['glazed plates, blue', 'cheap mugs', 'glazed plates, blue'].map((searchTerm, at) => ({
    searchTermView: { searchTerm },
    metrics: { impressions: '200', clicks: at === 1 ? undefined : '5', costMicros: '2500000', conversions: 1 },
  }))

export const ideasFor = (seeds) =>
  seeds.flatMap((seed) =>
    ['LOW', 'HIGH'].map((competition) => ({
      text: `${seed} ${competition === 'LOW' ? 'by hand' : 'online'}`,
      keywordIdeaMetrics: {
        avgMonthlySearches: '1300',
        competition,
        lowTopOfPageBidMicros: '400000',
        highTopOfPageBidMicros: '1200000',
      },
    })),
  )
