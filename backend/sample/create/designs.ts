import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'
import { autumnGlazes } from './designs/autumnGlazes'
import { cardOfJonas, cardTemplate } from './designs/businessCard'
import { cupFile, cupOfTheMonth } from './designs/cupOfTheMonth'
import { fairBoothWall } from './designs/fairBoothWall'
import { glazeVersionFiles, glazeVersionRows, newestGlazes } from './designs/glazeVersions'
import { havnMenuCard } from './designs/havnMenuCard'
import { kilnPlan, kilnPlanPicture } from './designs/kilnPlan'
import { pictureFileOf, pictureOf } from './designs/pictureOf'
import { fairSign, kilnEvening, newHours, seconds, winterMarket } from './designs/pastDesigns'
import { boxLabel, cobaltBottle, glazeChart, twoCups } from './designs/smallDesigns'
import { priceListFile, scannedPriceList } from './designs/priceList'
import { springFairDeck } from './designs/springFairDeck'
import { tileWall } from './designs/tileWall'
import { webShopPicture, webShopScreens } from './designs/webShopScreens'

type Pages = typeof autumnGlazes

type SampleDesign = {
  name: string
  by: string
  daysAgo: number
  pages: Pages
  mode?: 'presentation'
  /** Of pages that are measured on a wall or on paper. */
  pxPerInch?: number
  /** The building that it was made for. */
  building?: string
  folder?: string
  saved?: typeof newestGlazes | { thumbnail_url: string }
}

const wallPicture = pictureFileOf(tileWall[0], sampleId('Tile wall, Solvang Bad'), sampleId('Maya Okafor'))

const designs: SampleDesign[] = [
  { name: 'Autumn glazes', by: 'Maya Okafor', daysAgo: 0, pages: autumnGlazes, saved: newestGlazes },
  { name: 'Havn menu card', by: 'Maya Okafor', daysAgo: 1, pages: havnMenuCard },
  {
    name: 'Fair booth wall',
    by: 'Maya Okafor',
    daysAgo: 2,
    pages: fairBoothWall,
    pxPerInch: 25.4,
    folder: 'Spring fair',
  },
  {
    name: 'Spring fair deck',
    by: 'Maya Okafor',
    daysAgo: 3,
    pages: springFairDeck,
    mode: 'presentation',
    folder: 'Spring fair',
  },
  { name: 'Cup of the month', by: 'Maya Okafor', daysAgo: 4, pages: cupOfTheMonth },
  { name: 'Cobalt is back', by: 'Maya Okafor', daysAgo: 5, pages: cobaltBottle },
  { name: 'Two cups, one Sunday', by: 'Maya Okafor', daysAgo: 8, pages: twoCups },
  { name: 'Glaze chart', by: 'Maya Okafor', daysAgo: 12, pages: glazeChart },
  { name: 'Price list, spring', by: 'Jonas Lind', daysAgo: 14, pages: scannedPriceList },
  { name: 'Box label', by: 'Maya Okafor', daysAgo: 16, pages: boxLabel, folder: 'Packaging' },
  {
    name: 'Tile wall, Solvang Bad',
    by: 'Maya Okafor',
    daysAgo: 20,
    pages: tileWall,
    building: 'Solvang Bad, Larvik',
    saved: { thumbnail_url: wallPicture.address },
  },
]

/** What nobody has used for long, what was put away, and what is about to go for good. */
const pastDesigns = (start: SampleStart) => [
  designRow({ name: 'Winter market', by: 'Priya Raman', daysAgo: 242, pages: winterMarket }, start),
  designRow({ name: 'Seconds sale', by: 'Oskar Nyman', daysAgo: 247, pages: seconds }, start),
  ...[
    { name: 'Open kiln', by: 'Maya Okafor', daysAgo: 320, pages: kilnEvening },
    { name: 'Opening hours', by: 'Oskar Nyman', daysAgo: 90, pages: newHours },
  ].map((design) => ({ ...designRow(design, start), is_archived: true })),
  {
    ...designRow({ name: 'Fair sign, first try', by: 'Priya Raman', daysAgo: 25, pages: fairSign }, start),
    trashed_at: start.at(-25, '09:10'),
  },
]

/** What Maya shows on her public profile. */
const onProfile = ['Autumn glazes', 'Cobalt is back', 'Two cups, one Sunday']

const designRow = (
  { name, by, daysAgo, pages, mode, pxPerInch, building, folder, saved }: SampleDesign,
  start: SampleStart,
) => ({
  id: sampleId(name),
  workspace_id: halden,
  name,
  project_type: mode ?? 'design',
  product_mode: mode,
  content: {
    pages,
    ...(pxPerInch && { designMetadata: { source_px_per_inch: pxPerInch } }),
    ...(building && { designMetadata: { search_params: [{ search_key: 'address', search_term: building }] } }),
  },
  thumbnail_url: pictureOf(pages[0]),
  folder_id: folder && sampleId(`Folder ${folder}`),
  canvas_width: pages[0]?.width,
  canvas_height: pages[0]?.height,
  is_public: onProfile.includes(name),
  created_by: sampleId(by),
  created_at: start.at(-daysAgo - 6, '10:20'),
  updated_at: start.at(-daysAgo, '08:40'),
  ...saved,
})

const stamp = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 600 600"><rect width="600" height="600" fill="#f4ead9"/>
<circle cx="300" cy="300" r="230" fill="none" stroke="#33483f" stroke-width="18"/>
<path d="M210 180v240M390 180v240M210 300h180" fill="none" stroke="#33483f" stroke-width="40"/></svg>`

/** A design as the product kept it years ago: a drawing in place of elements. */
const olderDesign = (start: SampleStart) => ({
  ...designRow({ name: 'Stamp for the foot of a bowl', by: 'Samir Haddad', daysAgo: 1900, pages: [] }, start),
  content: null,
  pages_json: { legacy_svg_pages: [{ page_num: 1, svg: stamp }] },
  thumbnail_url: `data:image/svg+xml,${encodeURIComponent(stamp)}`,
  canvas_width: 600,
  canvas_height: 600,
})

const whiteboard = (start: SampleStart) => ({
  ...designRow({ name: 'Kiln plan, June', by: 'Bilal Khan', daysAgo: 1, pages: [] }, start),
  product_mode: 'whiteboard',
  content: { pages: kilnPlan },
  thumbnail_url: kilnPlanPicture(),
})

const openCanvas = (start: SampleStart) => ({
  ...designRow({ name: 'Web shop screens', by: 'Maya Okafor', daysAgo: 2, pages: [] }, start),
  product_mode: 'quellis',
  content: { pages: webShopScreens },
  thumbnail_url: webShopPicture(),
})

const boardComments = (start: SampleStart) =>
  [
    {
      by: 'Aiko Maeda',
      note: 'tests-4',
      text: 'I have two more tiles. Can they go into the firing on Thursday?',
      at: '14:05',
    },
    {
      by: 'Bilal Khan',
      note: 'glaze-3',
      text: 'The planters need the whole lower shelf. Samir, is the 17th still free?',
      at: '15:40',
    },
  ].map(({ by, note, text, at }) => ({
    id: sampleId(text),
    workspace_id: halden,
    design_id: sampleId('Kiln plan, June'),
    user_id: sampleId(by),
    author_name: by,
    content: text,
    page_id: 'kiln-plan',
    element_id: note,
    created_at: start.at(-1, at),
  }))

const shopDesign = (start: SampleStart) => ({
  ...designRow({ name: 'Shop window, December', by: 'Maya Okafor', daysAgo: 4, pages: twoCups }, start),
  workspace_id: sampleId('Halden Shop'),
})

/** A template with rules, and what somebody made from it. */
const cards = (start: SampleStart) => [
  {
    ...designRow({ name: 'Business card', by: 'Maya Okafor', daysAgo: 40, pages: cardTemplate.pages }, start),
    content: cardTemplate,
    book_type: 'template',
    status: 'published',
  },
  {
    ...designRow({ name: 'Business card, Jonas', by: 'Jonas Lind', daysAgo: 38, pages: cardOfJonas.pages }, start),
    content: cardOfJonas,
    book_type: 'restricted_design',
    source_template_id: sampleId('Business card'),
  },
]

export default sample({
  rows: (start) => ({
    folders: [
      { name: 'Spring fair', color: 'orange' },
      { name: 'Packaging', color: 'teal' },
    ].map((folder) => ({
      ...folder,
      id: sampleId(`Folder ${folder.name}`),
      workspace_id: halden,
      user_id: sampleId('Maya Okafor'),
      created_by: sampleId('Maya Okafor'),
    })),
    workspace_design_projects: [
      ...designs.map((design) => designRow(design, start)),
      ...cards(start),
      olderDesign(start),
      ...pastDesigns(start),
      whiteboard(start),
      openCanvas(start),
      shopDesign(start),
    ],
    design_versions: glazeVersionRows(start),
    design_comments: boardComments(start),
  }),
  files: () => [...glazeVersionFiles(), wallPicture.file, priceListFile(), cupFile()],
})
