import * as v from 'valibot'

/** A text of an ad, with the networks on which it may be shown. */
const creativeText = v.object({ text: v.string(), platforms: v.array(v.string()) })

/** A place: a country by its code, a region by a network's own key, a city by its name. */
const geoTarget = v.object({ type: v.picklist(['country', 'region', 'city']), value: v.string() })

const persona = v.object({
  name: v.string(),
  demographics: v.object({ ageMin: v.number(), ageMax: v.number(), genders: v.array(v.string()) }),
  interests: v.array(v.string()),
})

const percentage = v.object({ percentage: v.number() })

/** What an ad program is, before any network has its own words for it. */
const programSpec = v.object({
  /** The networks on which it runs. Whoever compiles for some of them names those. */
  platforms: v.optional(v.array(v.string())),
  brand: v.object({
    websiteUrl: v.optional(v.string()),
    productName: v.optional(v.string()),
    valueProposition: v.optional(v.string()),
    targetCountries: v.array(v.string()),
  }),
  objective: v.object({ primary: v.string() }),
  budget: v.object({
    totalBudget: v.nullish(v.number()),
    /** "lifetime" for the whole time; whatever else stands there is a day's. */
    type: v.string(),
    currency: v.string(),
    startDate: v.nullish(v.string()),
    endDate: v.nullish(v.string()),
    /** "manual" for the shares below; else all networks have the same. */
    allocationRule: v.optional(v.string()),
    platformAllocation: v.optional(v.record(v.string(), percentage)),
    pacing: v.optional(v.string()),
  }),
  targeting: v.object({
    geo: v.object({ included: v.array(geoTarget) }),
    personas: v.array(persona),
    devices: v.optional(v.array(v.string())),
    keywordGroups: v.optional(v.array(v.object({ name: v.optional(v.string()), keywords: v.array(v.string()) }))),
    audienceLists: v.optional(v.array(v.object({ platform: v.string(), listId: v.string() }))),
    placements: v.optional(v.array(v.object({ platform: v.string(), types: v.array(v.string()) }))),
    languages: v.optional(v.array(v.string())),
  }),
  creative: v.object({
    headlineLibrary: v.array(creativeText),
    descriptionLibrary: v.array(creativeText),
    primaryTextLibrary: v.array(creativeText),
    landingPages: v.array(v.object({ url: v.string(), utmParams: v.optional(v.record(v.string(), v.string())) })),
    ctaOptions: v.optional(v.array(v.string())),
    /** Pictures and films of the library. */
    mediaAssets: v.optional(
      v.array(
        v.object({
          platforms: v.array(v.string()),
          asset_id: v.optional(v.string()),
          kind: v.optional(v.picklist(['image', 'video'])),
        }),
      ),
    ),
  }),
  platformOverrides: v.optional(
    v.object({
      google: v.optional(
        v.object({
          campaignTypes: v.optional(v.array(v.string())),
          campaignType: v.optional(v.string()),
          /** The film of a video campaign, which Google plays from there. */
          youtubeUrl: v.optional(v.string()),
        }),
      ),
      meta: v.optional(v.object({ specialAdCategories: v.optional(v.array(v.string())) })),
      tiktok: v.optional(v.object({ sparkAdsEnabled: v.optional(v.boolean()), creatorCode: v.optional(v.string()) })),
    }),
  ),
  guardrails: v.object({
    maxDailySpend: v.nullish(v.number()),
    maxChangePerDay: v.optional(v.object({ budget: v.nullish(v.number()) })),
    cooldownMinutes: v.nullish(v.number()),
  }),
  conversion: v.optional(
    v.object({ platformMapping: v.optional(v.record(v.string(), v.object({ pixelId: v.optional(v.string()) }))) }),
  ),
})

export type AdProgramSpec = v.InferOutput<typeof programSpec>
export type Persona = AdProgramSpec['targeting']['personas'][number]
export type CreativeText = AdProgramSpec['creative']['headlineLibrary'][number]
export type KeywordGroup = NonNullable<AdProgramSpec['targeting']['keywordGroups']>[number]

/** A stored program; undefined where something else stands there. */
export function readProgramSpec(stored: unknown): AdProgramSpec | undefined {
  const read = v.safeParse(programSpec, stored)
  return read.success ? read.output : undefined
}

export const programObjectives = ['awareness', 'traffic', 'conversions', 'purchases'] as const
export type ProgramObjective = (typeof programObjectives)[number]

/** Everybody from the oldest age group on. */
export const anyOlderAge = 999

export const emptyPersona = (name: string): Persona => ({
  name,
  demographics: { ageMin: 18, ageMax: anyOlderAge, genders: ['all'] },
  interests: [],
})

export const emptyProgramSpec = (currency: string, countries: string[] = []): AdProgramSpec => ({
  brand: { websiteUrl: '', productName: '', valueProposition: '', targetCountries: countries },
  objective: { primary: 'traffic' },
  budget: { totalBudget: null, type: 'lifetime', currency, startDate: null, endDate: null, allocationRule: 'equal' },
  targeting: {
    geo: { included: countries.map((value) => ({ type: 'country', value })) },
    personas: [],
    devices: [],
    keywordGroups: [],
    audienceLists: [],
    placements: [],
    languages: [],
  },
  creative: {
    headlineLibrary: [],
    descriptionLibrary: [],
    primaryTextLibrary: [],
    landingPages: [],
    ctaOptions: ['Learn More'],
    mediaAssets: [],
  },
  platformOverrides: {},
  guardrails: { maxDailySpend: null, maxChangePerDay: { budget: 25 }, cooldownMinutes: 60 },
})
