import type { AdProgramSpec } from '~/packages/core/marketing/programs/adProgramSpec'
import type { AdAccess, AdNetwork, Interest, NewAd } from '~/backend/functions/marketing/ads/adNetwork'
import { interestOf } from '~/backend/functions/marketing/ads/interests'

/** What was made of a campaign before: its own id at the network, and those of its groups. */
export type Made = { campaign: string; groups: string[] }

/** One thing that is made at a network. Its id is noted before the next one begins. */
export type BuildStep = {
  kind: 'campaign' | 'group' | 'ad'
  name: string
  make: (made: Made) => Promise<string>
}

/** A campaign with all that belongs to it, in the order in which it is built. The first step makes the campaign itself, paused. */
export type PlannedCampaign = {
  name: string
  channel: string | null
  budget_type: 'daily' | 'lifetime'
  budget_amount: number
  steps: BuildStep[]
}

/** A picture or a film of the library, read when it is sent. */
export type Material = {
  kind: 'image' | 'video'
  picture: NewAd['picture']
  film: () => Promise<Uint8Array<ArrayBuffer>>
}

export type Planning = {
  access: AdAccess
  /** The name of the program, by which its campaigns are told from those of others. */
  program: string
  objective: string
  media: Material[]
  /** Names that the network does not know are left out, and told before anything starts. */
  tellUnknown: (names: string[]) => void
}

/** Interests under the network's own names. */
export async function findInterests(
  { access, tellUnknown }: Planning,
  network: Pick<AdNetwork, 'interests'>,
  words: string[],
): Promise<Interest[]> {
  if (words.length === 0) return []
  const found = await network.interests(access, words)
  const known = words.map((word, at) => interestOf(word, found[at] ?? []))
  tellUnknown(words.filter((_, at) => !known[at]))
  return known.flatMap((one) => one ?? [])
}

type Geo = AdProgramSpec['targeting']['geo']['included']

export type Places = { countries: string[]; regions: string[]; cities: string[] }

/**
 * Places as a network takes them. A country of which cities are named is left out: with it the ads would be shown everywhere there.
 * `findCity` answers a city under the network's own name, with its country.
 */
export async function findPlaces(
  { tellUnknown }: Planning,
  geo: Geo,
  findCity: (name: string, countries: string[]) => Promise<{ key: string; country: string | undefined } | undefined>,
): Promise<Places> {
  const of = (type: string) => geo.filter((place) => place.type === type).map(({ value }) => value)
  const [countries, names] = [of('country'), of('city')]
  const found = await Promise.all(names.map((name) => findCity(name, countries)))
  tellUnknown(names.filter((_, at) => !found[at]))
  const cities = found.flatMap((one) => one ?? [])
  return {
    countries: countries.filter((code) => !cities.some(({ country }) => country === code)),
    regions: of('region'),
    cities: cities.map(({ key }) => key),
  }
}

/** What a network shows beside each other, the first again after the last. */
export const inTurn = <One>(all: One[], at: number): One | undefined => all[at % Math.max(all.length, 1)]
