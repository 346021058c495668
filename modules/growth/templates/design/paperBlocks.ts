import { text, type Text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import type { BlockGroup, PageBlock } from '~/shared/builder/blocks/blocks'
import { placeholderPicture } from '~/shared/builder/writing/placeholderPicture'
import { bodyOf } from '~/shared/documents/documentBodies'

export const paperGroups: BlockGroup[] = [
  { id: 'sections', name: text('website:groups.sections', 'Sections') },
  { id: 'parts', name: text('website:groups.text', 'Text') },
]

const heading = text('proposals:blocks.heading', 'Heading')
const say = ({ key, english }: Text) => translations.t(key, english)
const prose = () => `<div class="prose">${say(text('proposals:blocks.words', 'Your words'))}</div>`
const title = () => `<h2 class="section-title">${say(heading)}</h2>`
const [itemsTable = ''] = /<table class="items">.*?<\/table>/.exec(bodyOf('proposal')) ?? []

/** What can be added to a document, in the looks that every style knows. */
export const paperBlocks: PageBlock[] = [
  {
    id: 'section',
    group: 'sections',
    name: text('proposals:blocks.section', 'Section'),
    marks: [
      [12, 14, 50, 6, 'dark'],
      [12, 30, 96, 4],
      [12, 40, 90, 4],
      [12, 50, 70, 4],
    ],
    markup: () => `<section class="section">${title()}${prose()}</section>`,
  },
  {
    id: 'columns',
    group: 'sections',
    name: text('proposals:blocks.columns', 'Two columns'),
    marks: [
      [12, 20, 42, 4, 'dark'],
      [12, 30, 42, 4],
      [12, 40, 34, 4],
      [66, 20, 42, 4, 'dark'],
      [66, 30, 42, 4],
      [66, 40, 34, 4],
    ],
    markup: () => `<div class="parties">${`<div class="party">${prose()}</div>`.repeat(2)}</div>`,
  },
  {
    id: 'items',
    group: 'sections',
    name: text('proposals:blocks.items', 'Items'),
    marks: [
      [12, 14, 96, 7, 'light'],
      [12, 28, 50, 4],
      [92, 28, 16, 4, 'dark'],
      [12, 40, 44, 4],
      [92, 40, 16, 4, 'dark'],
      [72, 56, 36, 6, 'accent'],
    ],
    markup: () => itemsTable,
  },
  {
    id: 'terms',
    group: 'sections',
    name: text('proposals:blocks.terms', 'Terms'),
    marks: [
      [12, 16, 30, 5, 'dark'],
      [12, 30, 96, 3],
      [12, 37, 96, 3],
      [12, 44, 96, 3],
      [12, 51, 60, 3],
    ],
    markup: () =>
      '<section class="section"><h2 class="section-title">Terms</h2><div class="terms">{{document.terms}}</div></section>',
  },
  {
    id: 'heading',
    group: 'parts',
    name: heading,
    marks: [[12, 33, 70, 10, 'dark']],
    markup: title,
  },
  {
    id: 'text',
    group: 'parts',
    name: text('proposals:blocks.text', 'Text'),
    marks: [
      [12, 24, 96, 4],
      [12, 34, 90, 4],
      [12, 44, 60, 4],
    ],
    markup: prose,
  },
  {
    id: 'picture',
    group: 'parts',
    name: text('proposals:blocks.picture', 'Image'),
    marks: [[12, 12, 96, 52, 'light']],
    markup: () => `<img src="${placeholderPicture(800, 400)}" alt="" style="max-width:100%">`,
  },
  {
    id: 'line',
    group: 'parts',
    name: text('proposals:blocks.line', 'Line'),
    marks: [[12, 37, 96, 2, 'dark']],
    markup: () => '<hr>',
  },
]
