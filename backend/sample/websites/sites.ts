/*
 * Fills the sample workspace with two websites of different ages. The published one points to a
 * project whose versions name JSON files in storage, and to a publication whose HTML documents are
 * built under files. The draft has no project and keeps its pages as rows of their own. Rows and
 * files meet through the ids and keys made at the top, so both sides have to use the same
 * constants.
 */
import { halden, sample, sampleId } from '~/backend/server/samples/sample'
import { haldenSite, springSite, studioPages } from './sites/haldenSite'
import { publishedDocuments } from './sites/published'

const site = sampleId('Halden Ceramics, website')
/**
 * The version rows take their storage key from here and the spring file takes its name from here.
 * That is how version 1 finds its content, so a change of the pattern has to reach both.
 */
const fileOf = (name: string) => `${halden}/${site}/${name}.json`
const online = sampleId('Website of Halden Ceramics')
const publication = sampleId('Publication of Halden Ceramics')
const oskar = sampleId('Oskar Nyman')

const old = sampleId('Website of the old studio')

/** The sites of the workspace. That of the old studio is from before sites were projects. */
export default sample({
  // Version numbers follow the position in the list: spring is 1 and website is 2, which is the
  // published_version, saved ten minutes before published_at. A new version belongs at the end, or
  // the numbers and ids of the others move.
  rows: (start) => ({
    websites: [
      {
        id: online,
        workspace_id: halden,
        name: 'Halden Ceramics',
        short_id: 'halden',
        subdomain: 'halden-ceramics',
        status: 'published',
        published_at: start.at(-1, '13:40'),
        published_version: 2,
        publication,
        published_slugs: haldenSite.pages.map(({ slug }) => slug),
        settings: { language: 'en' },
        canvas_design_id: site,
        created_by: oskar,
        created_at: start.at(-23, '11:05'),
      },
      {
        id: old,
        workspace_id: halden,
        name: 'The old studio',
        short_id: 'old-studio',
        status: 'draft',
        settings: {},
        created_by: sampleId('Maya Okafor'),
        created_at: start.at(-900, '10:20'),
      },
    ],
    design_versions: [
      { file: 'spring', day: -17, settings: { isKept: true, name: 'Before the autumn range' } },
      { file: 'website', day: -1, settings: { isKept: true } },
    ].map(({ file, day, settings }, index) => ({
      id: sampleId(`Version ${index + 1} of the website`),
      workspace_id: halden,
      design_id: site,
      project_type: 'website',
      version_number: index + 1,
      content_storage_key: fileOf(file),
      settings,
      created_by: oskar,
      created_at: start.at(day, '13:30'),
    })),
    domain_purchases: [
      {
        id: sampleId('Domain of Halden Ceramics'),
        workspace_id: halden,
        website_id: online,
        domain: 'haldenceramics.example',
        status: 'active',
        price_cents: 1400,
        currency: 'EUR',
        expires_at: start.at(214, '12:00'),
        created_by: oskar,
        created_at: start.at(-151, '10:12'),
      },
    ],
    website_pages: studioPages.map((page, sort_order) => ({
      id: sampleId(`Page of the old studio ${sort_order}`),
      workspace_id: halden,
      website_id: old,
      sort_order,
      status: 'draft',
      content: { sections: [] },
      ...page,
    })),
  }),
  // The five pages become 0.html to 4.html in the order of published_slugs, so the slug shop at
  // position 1 belongs to 1.html. The extra document for the shop comes last, as 5.html.
  files: () => [
    ...publishedDocuments(haldenSite).map((content, at) => ({
      bucket: 'published-sites',
      name: `${halden}/${online}/${publication}/${at}.html`,
      type: 'text/html',
      content,
      by: oskar,
    })),
    {
      bucket: 'design-content',
      name: fileOf('spring'),
      type: 'application/json',
      content: JSON.stringify(springSite),
      by: oskar,
    },
  ],
})
