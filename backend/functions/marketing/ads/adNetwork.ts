import * as v from 'valibot'
import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import type { Connection } from '~/backend/server/connections/connectionTo'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'

/** An account as its network names it. */
export type NetworkAccount = {
  account_id: string
  account_name: string | null
  currency: string
  /** The account that manages this one, where it is reached through one. */
  manager_id: string | null
}

/** The first and the last day, in the time of the account. Without an end a campaign runs until somebody pauses it. */
export type CampaignDays = { start_date: string | null; end_date: string | null }

export type NetworkCampaign = CampaignDays & {
  external_campaign_id: string
  name: string
  status: string
  budget_type: 'daily' | 'lifetime'
  budget_amount: number
  /** Codes of the countries in which it is shown; null where its places are others, such as cities. */
  countries: string[] | null
  /** What kind of campaign it is, where the network has several: "search". */
  channel?: string
  /** Not where something there holds it up though it is switched on. */
  is_shown: boolean
}

/** What a network says of one ad. */
export type AdVerdict = 'approved' | 'disapproved' | 'in_review'

export type DayResult = {
  external_campaign_id: string
  date: string
  impressions: number
  clicks: number
  spend: number
  conversions: number
}

export type NewAd = {
  id: string
  headline: string
  description: string
  call_to_action: string
  link_url: string
  /** The picture as a PNG, cut to this shape (width by height) where one is given. */
  picture: (shape?: number) => Promise<Uint8Array<ArrayBuffer>>
}

/** Where an ad stands at its network. */
export type AdPlace = { campaign: string; group: string; ad: string }

/** What people care about, as a network names it. */
export type Interest = { id: string; name: string }

export type NewCampaign = {
  id: string
  name: string
  objective: string
  budget_type: 'daily' | 'lifetime'
  budget_amount: number
  currency: string
  start_date: string | null
  end_date: string | null
  targeting: { locations: string[]; age_min: number; age_max: number; genders: string[]; interests: Interest[] }
  ads: NewAd[]
}

/** Under which ids a campaign with its ads stands at the network now. */
export type MadeCampaign = { campaign: string; group: string; ads: string[] }

export type CampaignChange = {
  name?: string
  status?: 'active' | 'paused'
  budget?: number
  /** Only what changes; an end of null is none. */
  days?: Partial<CampaignDays>
  /** Codes of all countries in which the ads are shown from now on. */
  countries?: string[]
  budgetType: 'daily' | 'lifetime'
}

/** The account to work on, with the sign-in to its network. */
export type AdAccess = { connection: Connection; account: NetworkAccount }

/** From the first start of several groups to their last end. */
export function daysOfGroups(groups: CampaignDays[]): CampaignDays {
  const starts = groups.flatMap(({ start_date }) => start_date ?? []).toSorted()
  const ends = groups.flatMap(({ end_date }) => end_date ?? []).toSorted()
  return { start_date: starts[0] ?? null, end_date: (ends.length === groups.length && ends.at(-1)) || null }
}

/** Countries by a network's own names of places; null where one is something else, such as a city. */
export function countriesAmong(places: string[], known: Map<string, string>): string[] | null {
  const codes = places.flatMap((place) => known.get(place) ?? [])
  return codes.length > 0 && codes.length === places.length ? [...new Set(codes)].toSorted() : null
}

/** The countries of all groups, where those are the same. */
export function countriesOfGroups(groups: (string[] | null)[]): string[] | null {
  const [first = null] = groups
  return groups.every((one) => one?.join() === first?.join()) ? first : null
}

/** Where groups have days and countries, those of several can't be changed as one. */
export function onlyGroup<Group>(groups: Group[], title: string): Group {
  const [group] = groups
  if (!group || groups.length > 1) {
    throw new AdRefusal(`The groups of this campaign differ from each other. Change them at ${title}`)
  }
  return group
}

/** The network's own names of countries. With one missing the ads would be shown elsewhere than asked. */
export function everyPlace(places: string[], countries: string[], title: string): string[] {
  if (places.length < countries.length) throw new AdRefusal(`Some of these countries cannot be chosen at ${title}`)
  return places
}

export type MatchType = 'exact' | 'phrase' | 'broad'

/** How well an ad, its page and the clicks expected of it do beside those of others, as Google says it: "ABOVE_AVERAGE". */
export type KeywordQuality = { score: number | null; clicks: string; ad: string; page: string }

export type Keyword = {
  id: string
  text: string
  match_type: MatchType
  status: string
  /** What a click may cost. */
  bid: number
  group: string
  quality: KeywordQuality
}

export type KeywordIdea = {
  text: string
  searches: number
  competition: string
  lowBid: number
  highBid: number
}

export type SearchTerm = {
  searchTermView: { searchTerm: string }
  metrics: { impressions: number; clicks: number; costMicros: number; conversions: number }
}

export type WantedWord = { text: string; match_type: MatchType }

/** Words for which ads are not shown: of a campaign as a whole, or of one of its groups. */
export type NegativeKeyword = WantedWord & { external_id: string; campaign: string; group: string | null }

/** What a network can do whose ads answer searches. All ids are its own. */
export type KeywordNetwork = {
  groups: (access: AdAccess) => Promise<{ campaign: string; id: string; name: string; status: string }[]>
  /** All of a campaign, or only some. */
  list: (access: AdAccess, campaign: string, ids?: string[]) => Promise<Keyword[]>
  add: (access: AdAccess, group: string, words: (WantedWord & { bid?: number })[]) => Promise<number>
  change: (access: AdAccess, changes: { id: string; bid?: number; status?: 'enabled' | 'paused' }[]) => Promise<void>
  remove: (access: AdAccess, ids: string[]) => Promise<void>
  ideas: (access: AdAccess, words: string[], countries: string[]) => Promise<KeywordIdea[]>
  searchTerms: (access: AdAccess, campaign: string, from: string, to: string) => Promise<SearchTerm[]>
  negatives: (access: AdAccess) => Promise<NegativeKeyword[]>
  /** Answers the ids of the new ones, in their order. */
  leaveOut: (
    access: AdAccess,
    place: { campaign: string } | { group: string },
    words: WantedWord[],
  ) => Promise<string[]>
  letIn: (access: AdAccess, ids: string[]) => Promise<void>
}

export type NetworkRecommendation = {
  external_recommendation_id: string
  recommendation_type: string
  campaign: string | null
  content: {
    text?: string
    /** What the budget should be. */
    budget?: number
    keyword?: string
    /** An ad that would be shown from then on, in these words. */
    ad?: { headlines: string[]; descriptions: string[] }
    /** Where it can only be applied at the network itself. */
    url?: string
    gain?: { impressions?: number; clicks?: number; conversions?: number }
  }
}

/** An ad of words alone, put together anew for each search. */
export type SearchAd = {
  headlines: string[]
  descriptions: string[]
  final_url: string
  path1: string
  path2: string
}

export type SearchAdNetwork = {
  /** With how much each gives to choose from, as Google says it: "GOOD". */
  list: (
    access: AdAccess,
    campaign: string,
  ) => Promise<(SearchAd & { id: string; group: string; status: string; strength: string })[]>
  add: (access: AdAccess, group: string, ad: SearchAd) => Promise<string>
}

export type NewConversion = {
  name: string
  category: string
  conversion_type: string
  counting_type: string
  value_settings?: { default_value: number; always_use_default: boolean }
}

export type ConversionNetwork = {
  /** With the code for the page on which one happens. */
  list: (access: AdAccess) => Promise<{ id: string; name: string; category: string; value: number; code: string }[]>
  add: (access: AdAccess, conversion: NewConversion) => Promise<void>
}

/** What every network can do, each in its own documented words. */
export type AdNetwork = {
  accounts: (connection: Connection) => Promise<NetworkAccount[]>
  /** All that were not deleted there. */
  campaigns: (access: AdAccess) => Promise<NetworkCampaign[]>
  results: (access: AdAccess, from: string, to: string) => Promise<DayResult[]>
  /** What it says of each ad of these campaigns. */
  reviews: (access: AdAccess, campaigns: string[]) => Promise<AdVerdict[]>
  /** Makes the campaign itself, paused. */
  begin: (access: AdAccess, campaign: NewCampaign) => Promise<string>
  /** Adds its group and ads. */
  fill: (access: AdAccess, id: string, campaign: NewCampaign) => Promise<Omit<MadeCampaign, 'campaign'>>
  change: (access: AdAccess, id: string, change: CampaignChange) => Promise<void>
  /** Gives an ad other words, another link and picture. Answers its id, a new one where the network only lets it be replaced. */
  changeAd: (access: AdAccess, place: AdPlace, ad: NewAd) => Promise<string>
  /** Shows one more ad beside the others. Answers its id. */
  addAd: (access: AdAccess, place: Omit<AdPlace, 'ad'>, ad: NewAd) => Promise<string>
  removeAd: (access: AdAccess, place: AdPlace) => Promise<void>
  remove: (access: AdAccess, id: string) => Promise<void>
  /** People whom the company has gathered there, such as its customers. */
  audiences: (access: AdAccess) => Promise<Interest[]>
  /** For each word the interests that come nearest to it. */
  interests: (access: AdAccess, words: string[]) => Promise<Interest[][]>
  keywords?: KeywordNetwork
  searchAds?: SearchAdNetwork
  conversions?: ConversionNetwork
  /** Not every network tells others what it suggests. */
  recommendations?: {
    list: (access: AdAccess) => Promise<NetworkRecommendation[]>
    /** For all but budgets, which `change` raises. */
    apply: (access: AdAccess, id: string) => Promise<void>
  }
}

export const adTitles: Record<AdPlatform, string> = {
  google: 'Google Ads',
  meta: 'Meta',
  linkedin: 'LinkedIn',
  tiktok: 'TikTok',
}

/** A network said no, in its own words; or nobody knows what it did. */
export class AdRefusal extends FunctionProblem {
  readonly isUncertain: boolean

  constructor(message: string, isUncertain = false) {
    super(isUncertain ? 502 : 422, message)
    this.isUncertain = isUncertain
  }
}

export const isUncertain = (error: unknown): boolean =>
  error instanceof AdRefusal ? error.isUncertain : error instanceof ConnectionProblem && error.trouble === 'unreachable'

const text = v.pipe(v.string(), v.nonEmpty())
const said = v.union([
  // Google names the reason behind the general words.
  v.pipe(
    v.object({ error: v.object({ details: v.array(v.object({ errors: v.array(v.object({ message: text })) })) }) }),
    v.transform(({ error }) => error.details.flatMap(({ errors }) => errors.map((one) => one.message)).join(' ')),
  ),
  v.pipe(
    v.object({ error: v.object({ error_user_msg: text }) }),
    v.transform(({ error }) => error.error_user_msg),
  ),
  v.pipe(
    v.object({ error: v.object({ message: text }) }),
    v.transform(({ error }) => error.message),
  ),
  v.pipe(
    v.object({ message: text }),
    v.transform(({ message }) => message),
  ),
])

/** What helps, where a network only names the missing permission. */
function adviceFor(title: string, status: number, words: string): string {
  if (title === adTitles.linkedin && (status === 403 || words.includes('ACCESS_DENIED'))) {
    return 'LinkedIn rejected this request (ACCESS_DENIED). Reconnect with Ads permissions in Ads > Accounts.'
  }
  if (title === adTitles.tiktok && /lacks the required scope|Permission error|access token/i.test(words)) {
    return 'TikTok Ads permission missing. Reconnect your TikTok account with Video and Ad Management scopes in Ads > Accounts.'
  }
  return words
}

type Asked = { method?: string; headers?: Record<string, string>; body?: object; form?: URLSearchParams }

/** The JSON that a network answers, with the id that stands in the head of some answers. */
export async function askNetwork<T extends v.GenericSchema>(
  { connection, title }: { connection: Connection; title: string },
  url: string,
  schema: T,
  { method, headers, body, form }: Asked = {},
): Promise<v.InferOutput<T>> {
  const answer = await connection.fetch(url, {
    method: method ?? (body || form ? 'POST' : 'GET'),
    headers: { ...(body && { 'content-type': 'application/json' }), ...headers },
    body: body ? JSON.stringify(body) : form?.toString(),
  })
  const found: unknown = await answer.json().catch(() => ({}))
  if (answer.status >= 500) throw new AdRefusal(`${title} does not answer. Try again in a few minutes.`, true)
  const isOwnRefusal = found !== null && typeof found === 'object' && 'code' in found && found.code !== 0
  if (!answer.ok || isOwnRefusal) {
    if (answer.status === 401) throw new ConnectionProblem('expired', title)
    const words = v.safeParse(said, found)
    const told = words.success ? words.output : `${title} answered with ${answer.status}`
    throw new AdRefusal(adviceFor(title, answer.status, told))
  }
  const id = answer.headers.get('x-restli-id') ?? answer.headers.get('x-linkedin-id')
  const read = v.safeParse(schema, id ? { id } : found)
  if (!read.success) throw new AdRefusal(`${title} answered something unknown`)
  return read.output
}

/** Networks tell some numbers as texts, and leave out those that are 0. */
export const figure = v.optional(
  v.pipe(
    v.union([v.string(), v.number()]),
    v.transform((value) => Number(value) || 0),
  ),
  0,
)
export const identity = v.pipe(v.union([v.string(), v.number()]), v.transform(String))

/** Sends a form with a file in it, and answers what is said to that; undefined where it makes no sense. */
export async function sendFile(connection: Connection, url: string, form: FormData): Promise<unknown> {
  const written = new Response(form)
  const answer = await connection.fetch(url, {
    method: 'POST',
    headers: { 'content-type': written.headers.get('content-type') ?? '' },
    body: new Uint8Array(await written.arrayBuffer()),
  })
  return answer.json().catch(() => undefined)
}
