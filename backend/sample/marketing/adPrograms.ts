/*
 * Builds three sample ad programs and spreads each over the tables that describe it: program,
 * spec, platforms, compilations, mappings and events. `programsFrom` states what each program is
 * and how far it has come at each network, and `rows` derives everything else from that list. The
 * payloads come from the real compiler, so they follow the specs. Rows find each other through ids
 * made from the same names, which `programId` and `partId` put together.
 */
import { anyOlderAge, emptyProgramSpec, type AdProgramSpec } from '~/packages/core/marketing/programs/adProgramSpec'
import { compileForNetworks } from '~/packages/core/marketing/programs/buildAdProgram'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

const priya = sampleId('Priya Raman')
/**
 * Unlike the one for mail, this also sets the creator, so every row that spreads it belongs to
 * Priya.
 */
const own = { workspace_id: halden, created_by: priya }
const campaignId = (name: string) => sampleId(`Ad campaign ${name}`)

/** The campaigns have these numbers in the order in which they stand in the sample of ads. */
const externalIds: Record<string, string> = {
  'Autumn glazes, search': String(20_418_830_117),
  'New mugs': String(20_418_830_117 + 6 * 7919),
  'Tableware for hotels': String(20_418_830_117 + 7 * 7919),
}

/**
 * The order matters: the position of a platform becomes the last digit of `created_at` in its row,
 * from 09:20 for google to 09:23 for tiktok. More than ten entries would give a time that does not
 * exist.
 */
const everywhere = ['google', 'meta', 'linkedin', 'tiktok']
const said = (...texts: string[]) => texts.map((text) => ({ text, platforms: everywhere }))

/**
 * `shares` are percentages by platform and add up to 100 in each program; a platform with 0 still
 * gets its entry. `first` and `last` are days made by `start`, so the programs move along with the
 * sample.
 */
type Wish = { total: number; first: string; last: string; shares: Record<string, number>; countries?: string[] }

/** A program of the workshop, with its own money and days. */
function specFor({ total, first, last, shares, countries = ['NO'] }: Wish): AdProgramSpec {
  // Spreading is shallow. That is why `budget` and `targeting` spread their own empty part again
  // below; without it, the fields that are not set here would be lost.
  const empty = emptyProgramSpec('EUR', countries)
  // Shares of `{ google: 60, meta: 40 }` turn into `{ google: { percentage: 60 }, meta: {
  // percentage: 40 } }`. The totals fit the daily limit of 120: 3000 over days 14 to 43 is 100 a
  // day, counting both ends.
  return {
    ...empty,
    brand: {
      websiteUrl: 'https://halden.example',
      productName: 'Halden Ceramics',
      valueProposition: 'Tableware thrown and glazed by hand in Oslo',
      targetCountries: countries,
    },
    objective: { primary: 'purchases' },
    budget: {
      ...empty.budget,
      totalBudget: total,
      startDate: first,
      endDate: last,
      allocationRule: 'manual',
      platformAllocation: Object.fromEntries(
        Object.entries(shares).map(([name, percentage]) => [name, { percentage }]),
      ),
    },
    targeting: {
      ...empty.targeting,
      personas: [
        {
          name: 'Hosts of long tables',
          demographics: { ageMin: 35, ageMax: anyOlderAge, genders: ['all'] },
          interests: ['Pottery', 'Interior design'],
        },
        {
          name: 'First homes',
          demographics: { ageMin: 25, ageMax: 34, genders: ['all'] },
          interests: ['Interior design'],
        },
      ],
      keywordGroups: [
        { name: 'Bowls', keywords: ['stoneware bowls', 'handmade bowls'] },
        { name: 'Plates', keywords: ['handmade plates', 'ceramic dinner plates'] },
        { name: 'Bottles', keywords: ['ceramic bottle', 'stoneware carafe'] },
        { name: 'Gifts', keywords: ['handmade wedding gift'] },
      ],
    },
    creative: {
      headlineLibrary: said(
        'Set the summer table',
        'Bowls for long evenings',
        'Thrown and glazed in Oslo',
        'Bowls by hand',
        'Plates for every day',
      ),
      descriptionLibrary: said('Stoneware for every day, safe in the dishwasher.', 'Sent within two days.'),
      primaryTextLibrary: said('Bowls and bottles for long tables. Thrown and glazed in Oslo.'),
      landingPages: [{ url: 'https://halden.example/', utmParams: {} }],
      ctaOptions: ['Shop Now'],
      mediaAssets: [{ asset_id: sampleId('File Autumn plates'), kind: 'image', platforms: everywhere }],
    },
    platformOverrides: { google: { campaignTypes: ['search', 'performance_max'] } },
    guardrails: { maxDailySpend: 120, maxChangePerDay: { budget: 25 }, cooldownMinutes: 60 },
  }
}

const accounts: Record<string, [id: string, name: string]> = {
  google: ['1842207731', 'Halden Ceramics'],
  meta: ['330918274465', 'Halden Ceramics'],
  linkedin: ['508821173', 'Halden Ceramics AS'],
  tiktok: ['7291846620013', 'haldenceramics'],
}

/**
 * `campaign` decides most of what follows: with it, a network gets an external id, dates, a
 * mapping and a `built` event. It has to be a key of `externalIds`.
 */
type Built = { status: string; campaign?: string; problem?: string; verdict?: string }
/**
 * The program and its networks have separate states: a live program can have a network that is
 * paused or has failed. `day` is the offset at which it was created.
 */
type Program = { name: string; status: string; spec: AdProgramSpec; networks: Record<string, Built>; day: number }

/** One that is planned, one that runs at Google and waits at Meta, and one that needs somebody. */
const programsFrom = (start: SampleStart): Program[] => [
  {
    name: 'Summer table',
    status: 'draft',
    day: -1,
    spec: specFor({ total: 3000, first: start.day(14), last: start.day(43), shares: { google: 60, meta: 40 } }),
    networks: { google: { status: 'draft' }, meta: { status: 'draft' } },
  },
  {
    name: 'Autumn glazes',
    status: 'live',
    day: -90,
    spec: specFor({ total: 5400, first: start.day(-90), last: start.day(89), shares: { google: 100, meta: 0 } }),
    networks: {
      google: { status: 'live', campaign: 'Autumn glazes, search', verdict: 'approved' },
      meta: { status: 'paused', campaign: 'New mugs' },
    },
  },
  {
    name: 'Tableware for hotels',
    status: 'live',
    day: -60,
    spec: specFor({
      total: 3240,
      first: start.day(-90),
      last: start.day(89),
      shares: { linkedin: 100, tiktok: 0 },
      countries: ['NO', 'SE', 'DK'],
    }),
    networks: {
      linkedin: { status: 'live', campaign: 'Tableware for hotels', verdict: 'partially_disapproved' },
      tiktok: { status: 'failed', problem: 'TikTok did not take the video' },
    },
  },
]

const programId = (name: string) => sampleId(`Ad program ${name}`)
/**
 * Gives the id of one part, from a text such as "Ad program Summer table at google, row". The spec
 * belongs to no single platform and takes `all` in that place.
 */
const partId = (name: string, platform: string, part: string) => sampleId(`Ad program ${name} at ${platform}, ${part}`)

export default sample({
  rows: (start) => {
    const programs = programsFrom(start)
    // Keeps the networks that went past a draft, judged by their own status and not that of the
    // program. That leaves four: google and meta for the glazes, linkedin and tiktok for the
    // hotels. `all` carries every network of the program along for the compiler.
    const built = programs.flatMap(({ name, spec, networks, day }) =>
      Object.entries(networks).flatMap(([platform, { campaign, status }]) =>
        status === 'draft' ? [] : [{ name, spec, platform, campaign, day, all: Object.keys(networks) }],
      ),
    )
    // In the compilations, the trip through JSON drops undefined fields, and `?? null` is needed
    // because `JSON.parse` throws on the undefined that `JSON.stringify` returns for a missing
    // payload. TikTok has a compilation and an event but no mapping, as it has no campaign.
    return {
      hub_ad_campaign_programs: programs.map(({ name, status, day }) => ({
        ...own,
        id: programId(name),
        name,
        status,
        published_by: status === 'draft' ? null : priya,
        created_at: start.at(day, '09:20'),
      })),
      hub_ad_program_specs: programs.map(({ name, spec }) => ({
        ...own,
        id: partId(name, 'all', 'spec'),
        program_id: programId(name),
        spec_json: spec,
      })),
      hub_ad_program_platforms: programs.flatMap(({ name, networks, day }) =>
        everywhere.map((platform, at) => {
          // Each program gets a row for all four platforms. One it does not use falls back to `{}`
          // and thus to `skipped`, like linkedin for "Summer table".
          const { status = 'skipped', problem = null, campaign, verdict } = networks[platform] ?? {}
          const [account_id, account_name] = accounts[platform] ?? []
          return {
            ...own,
            id: partId(name, platform, 'row'),
            program_id: programId(name),
            platform,
            account_id,
            account_name,
            status,
            last_error: problem,
            external_campaign_id: campaign ? externalIds[campaign] : null,
            published_at: campaign ? start.at(day, '10:00') : null,
            started_at: campaign ? start.at(day, '10:15') : null,
            ad_health: verdict ? { approval_status: verdict } : null,
            created_at: start.at(day, `09:2${at}`),
          }
        }),
      ),
      hub_ad_program_compilations: built.map(({ name, spec, platform, day, all }) => ({
        ...own,
        id: partId(name, platform, 'payload'),
        program_id: programId(name),
        spec_id: partId(name, 'all', 'spec'),
        platform,
        compiled_at: start.at(day, '09:58'),
        payload: JSON.parse(JSON.stringify(compileForNetworks(spec, all).results[platform]?.payload ?? null)),
      })),
      hub_ad_program_mappings: built.flatMap(({ name, platform, campaign }) =>
        campaign
          ? [
              {
                ...own,
                id: partId(name, platform, 'campaign'),
                program_id: programId(name),
                platform_id: partId(name, platform, 'row'),
                compilation_id: partId(name, platform, 'payload'),
                campaign_id: campaignId(campaign),
                object_type: 'campaign',
                object_key: '0.0',
                name: campaign,
                external_id: externalIds[campaign],
              },
            ]
          : [],
      ),
      hub_ad_program_events: built.map(({ name, platform, campaign, day }) => ({
        ...own,
        id: partId(name, platform, 'event'),
        program_id: programId(name),
        platform,
        event_type: campaign ? 'built' : 'failed',
        details: campaign ? {} : { problem: 'TikTok did not take the video' },
        actor_id: priya,
        created_at: start.at(day, '10:00'),
      })),
    }
  },
})
