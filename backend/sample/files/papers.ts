import { menuInNorwegian } from '~/backend/sample/create/designs/menuTemplate'
import { strToU8 } from 'fflate'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'
import { plates, portrait } from './assets/pictures'
import { pdfOf, sheetPicture, type Sheet } from './assets/manuals'

const priya = 'Priya Raman'
const samir = 'Samir Haddad'

type Paper = { name: string; folder: string; by: string; daysAgo: number; sheet: Sheet; state?: string }

const prices = (factor: number) =>
  ['Plate', 'Bowl', 'Cup', 'Planter'].map((name, index) => `${name}: EUR ${Math.round((18 + index * 9) * factor)}`)
const terms = [
  'Delivery within three weeks.',
  'Payment within 30 days.',
  'Either side may end it at the end of a year.',
]

/** Longer ago than Home looks back. */
const papers: Paper[] = [
  {
    name: 'Autumn price list.pdf',
    folder: 'Price lists',
    by: priya,
    daysAgo: 34,
    sheet: { title: 'Autumn price list', lines: prices(1.1) },
  },
  {
    name: 'Prices for restaurants.pdf',
    folder: 'Price lists',
    by: priya,
    daysAgo: 41,
    sheet: { title: 'Prices for restaurants', lines: prices(0.8) },
  },
  {
    name: 'Spring price list.pdf',
    folder: 'Price lists',
    by: priya,
    daysAgo: 190,
    state: 'outdated',
    sheet: { title: 'Spring price list', lines: prices(1) },
  },
  {
    name: 'Shop opening.pdf',
    folder: 'Press',
    by: priya,
    daysAgo: 50,
    sheet: { title: 'Halden opens a shop', lines: ['Plates, bowls and a small cafe, from May on.'] },
  },
  {
    name: 'Clay, yearly contract.pdf',
    folder: 'Supplier contracts',
    by: samir,
    daysAgo: 80,
    sheet: { title: 'Clay, yearly contract', lines: terms },
  },
  {
    name: 'Cartons.pdf',
    folder: 'Supplier contracts',
    by: samir,
    daysAgo: 95,
    sheet: { title: 'Cartons', lines: terms },
  },
  {
    name: 'Glaze minerals.pdf',
    folder: 'Supplier contracts',
    by: samir,
    daysAgo: 120,
    sheet: { title: 'Glaze minerals', lines: terms },
  },
]

const facts = `# Halden Ceramics in short

Fourteen people make **tableware** in Oslo.

- Three kilns, fired twice a week
- Clay from Denmark, glazes of our own
`

const keyOf = (name: string, by: string, version = 1) =>
  `${sampleId(by)}/${sampleId(`${name}, version ${version}`).slice(0, 8)}${/\.\w+$/.exec(name)?.[0] ?? '.svg'}`

const stored = [
  ...papers.map(({ sheet, ...paper }) => ({ ...paper, type: 'application/pdf', content: pdfOf([sheet]) })),
  {
    name: 'Facts for the press.md',
    folder: 'Press',
    by: priya,
    daysAgo: 49,
    state: undefined,
    type: 'text/markdown',
    content: strToU8(facts),
  },
  {
    name: 'Havn menu card.no.json',
    folder: 'Press',
    by: priya,
    daysAgo: 2,
    state: undefined,
    type: 'application/json',
    content: strToU8(JSON.stringify(menuInNorwegian, null, 2)),
  },
].map((file) => ({
  ...file,
  id: sampleId(`File ${file.name}`),
  storageKey: keyOf(file.name, file.by),
  previewKey: `${halden}/assets/${sampleId(`File ${file.name}`)}/preview.svg`,
}))

/** What the autumn prices were before. */
const earlier = [2, 3].map((version) => ({
  version,
  storageKey: keyOf('Autumn price list.pdf', priya, version),
  content: pdfOf([{ title: 'Autumn price list, draft', lines: prices(1 + version / 20) }]),
}))

const binned = [
  'Blurred bottle',
  'Plates, too dark',
  'Mug with a finger',
  'Old label',
  'Test print',
  'Bowl, cropped',
  'Vase, doubled',
]
const binnedPicture = (index: number) =>
  index % 2 ? plates('#d9d3c7', ['#9fb8b2', '#b8563a']) : portrait('bottle', '#8b9482')
const drawingOf = (picture: string) => decodeURIComponent(picture.slice(picture.indexOf(',') + 1))

const folder = (name: string, color: string | null, more: object = {}) => ({
  id: sampleId(`Folder ${name}`),
  workspace_id: halden,
  name,
  color,
  user_id: sampleId(priya),
  created_by: sampleId(priya),
  ...more,
})

const paperRow = (
  { id, name, folder: place, by, daysAgo, state, type, content, storageKey, previewKey }: (typeof stored)[number],
  start: SampleStart,
) => ({
  id,
  workspace_id: halden,
  folder_id: sampleId(`Folder ${place}`),
  user_id: sampleId(by),
  created_by: sampleId(by),
  name,
  type: 'document',
  state: state ?? 'active',
  url: `/storage/v1/object/assets/${storageKey}`,
  size: content.length,
  metadata: { storageKey, mimeType: type, thumbKey: previewKey, previewKey },
  created_at: start.at(-daysAgo, '10:00'),
})

const collections = [
  {
    name: 'Autumn press',
    by: priya,
    visibility: 'shared',
    files: ['Studio shelf', 'Cobalt bottle', 'Autumn plates', 'Pine vase'],
  },
  {
    name: 'Shop window',
    by: 'Oskar Nyman',
    visibility: 'shared',
    files: ['Shop window, autumn', 'Gift box, open', 'Counter with mugs'],
  },
  { name: 'For the fair', by: 'Maya Okafor', visibility: 'private', files: ['Plates for Havn', 'Celadon bottle'] },
]

export default sample({
  rows: (start) => ({
    folders: [
      folder('Price lists', 'green'),
      folder('Press', 'purple'),
      folder('Supplier contracts', null, {
        is_restricted: true,
        restrictions: { visible_to_groups: [sampleId('Group Sales')] },
      }),
      folder('Old labels', null, { deleted_at: start.at(-12, '15:00') }),
    ],
    assets: [
      ...stored.map((file) => paperRow(file, start)),
      ...binned.map((name, index) => {
        const storageKey = keyOf(name, priya)
        return {
          id: sampleId(`File ${name}`),
          workspace_id: halden,
          user_id: sampleId(priya),
          created_by: sampleId(priya),
          name,
          type: 'image',
          state: 'deleted',
          state_before: 'active',
          deleted_at: start.at(-1 - index * 2, '14:00'),
          url: `/storage/v1/object/assets/${storageKey}`,
          size: drawingOf(binnedPicture(index)).length,
          metadata: { storageKey, thumbKey: storageKey, mimeType: 'image/svg+xml', width: 400, height: 400 },
          created_at: start.at(-60, '10:00'),
        }
      }),
    ],
    collections: collections.map(({ name, by, visibility }) => ({
      id: sampleId(`Collection ${name}`),
      workspace_id: halden,
      name,
      visibility,
      created_by: sampleId(by),
    })),
    collection_visibility_groups: [
      { collection_id: sampleId('Collection Shop window'), group_id: sampleId('Group Shop'), workspace_id: halden },
    ],
    collection_items: collections.flatMap(({ name, files }) =>
      files.map((file) => ({
        collection_id: sampleId(`Collection ${name}`),
        asset_id: sampleId(`File ${file}`),
        workspace_id: halden,
      })),
    ),
    asset_versions: earlier.map(({ version, storageKey, content }) => ({
      asset_id: sampleId('File Autumn price list.pdf'),
      workspace_id: halden,
      storage_key: storageKey,
      size: content.length,
      metadata: { storageKey, mimeType: 'application/pdf' },
      created_by: sampleId(priya),
      created_at: start.at(-34 - version * 5, '10:00'),
    })),
  }),
  files: () => [
    ...stored.map(({ storageKey, type, content, by }) => ({
      bucket: 'assets',
      name: storageKey,
      type,
      content,
      by: sampleId(by),
    })),
    ...stored.map(({ previewKey, by }) => ({
      bucket: 'assets',
      name: previewKey,
      type: 'image/svg+xml',
      content: sheetPicture('#33483f'),
      by: sampleId(by),
    })),
    ...earlier.map(({ storageKey, content }) => ({
      bucket: 'assets',
      name: storageKey,
      type: 'application/pdf',
      content,
      by: sampleId(priya),
    })),
    ...binned.map((name, index) => ({
      bucket: 'assets',
      name: keyOf(name, priya),
      type: 'image/svg+xml',
      content: drawingOf(binnedPicture(index)),
      by: sampleId(priya),
    })),
  ],
})
