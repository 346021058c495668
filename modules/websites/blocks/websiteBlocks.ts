/*
 * Defines the blocks that can be put on a website page, each with a group, a name, a small sketch
 * and a function that returns its markup. Most are constants; the brand blocks are made from the
 * company and a function that lists the pages. Markup is built only when its function is called,
 * so words are translated and pages are listed at that moment. `websiteBlocks` joins everything
 * into one list, in the order in which the groups are declared.
 */
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { text, type Text } from '~/packages/core/text'
import type { BlockGroup, PageBlock } from '~/shared/builder/blocks/blocks'
import type { SiteCompany } from '~/shared/builder/useCompany'
import { button, columns, heading, paragraph, picture, pictureAbove, repeat, sample, say, section } from './samples'

/**
 * Blocks refer to these by `id`, so a changed id has to be changed in the blocks of that group
 * too.
 */
export const blockGroups: BlockGroup[] = [
  { id: 'sections', name: text('website:groups.sections', 'Sections') },
  { id: 'layout', name: text('website:groups.layout', 'Layout') },
  { id: 'text', name: text('website:groups.text', 'Text') },
  { id: 'media', name: text('website:groups.media', 'Media') },
  { id: 'buttons', name: text('website:groups.buttons', 'Buttons') },
  { id: 'forms', name: text('website:groups.forms', 'Forms') },
  { id: 'brand', name: text('website:groups.brand', 'Brand') },
  { id: 'shop', name: text('website:groups.shop', 'Shop') },
]

/**
 * `marks` are the rectangles of the sketch: x, y, width, height and an optional tone. `markup` is
 * a function and not a string, so that nothing is translated while the module loads.
 */
const block = (
  group: string,
  id: string,
  name: Text,
  marks: PageBlock['marks'],
  markup: PageBlock['markup'],
): PageBlock => ({ id, group, name, marks, markup })

/**
 * Three equal boxes side by side, 34 apart, for sketches with three columns. They end at x 108,
 * the right edge that the other sketches keep to as well.
 */
const three = (height: number): PageBlock['marks'] => [
  [12, 12, 28, height],
  [46, 12, 28, height],
  [80, 12, 28, height],
]
const lines = (x: number, y: number, width: number, count: number): PageBlock['marks'] =>
  Array.from({ length: count }, (_, at) => [x, y + at * 8, at === count - 1 ? width * 0.7 : width, 3, 'light'])

/**
 * Whole sections, each wrapped by `section`. Mind that `columns` repeats its content: the gallery
 * puts two pictures into each of two columns and so shows four. The sketches are written by hand
 * and don't follow the markup, so a changed layout needs new marks as well.
 */
const sections: PageBlock[] = [
  block(
    'sections',
    'opening',
    text('website:blocks.opening', 'Opening'),
    [
      [12, 18, 44, 8, 'dark'],
      [12, 30, 34, 8, 'dark'],
      [12, 46, 24, 9, 'accent'],
      [70, 14, 38, 48],
    ],
    () =>
      section(
        `<div class="site-halves"><div>${heading(1, 'opening')}${paragraph('openingText')}${button()}</div>${picture(960, 800)}</div>`,
      ),
  ),
  block(
    'sections',
    'three-columns',
    text('website:blocks.threeColumns', 'Three columns'),
    [...three(30), [12, 48, 28, 4, 'dark'], [46, 48, 28, 4, 'dark'], [80, 48, 28, 4, 'dark']],
    () =>
      section(heading(2) + columns(3, `<div>${pictureAbove(800, 600)}${heading(3, 'name')}${paragraph('line')}</div>`)),
  ),
  block(
    'sections',
    'picture-and-text',
    text('website:blocks.pictureAndText', 'Image and text'),
    [[12, 14, 42, 48], [64, 20, 40, 6, 'dark'], ...lines(64, 34, 44, 3)],
    () =>
      section(`<div class="site-halves">${picture(960, 800)}<div>${heading(2)}${paragraph()}${button()}</div></div>`),
  ),
  block(
    'sections',
    'quote',
    text('website:blocks.quote', 'Quote'),
    [
      [22, 22, 76, 6, 'dark'],
      [30, 34, 60, 6, 'dark'],
      [50, 50, 20, 4],
    ],
    () =>
      section(`<div class="site-narrow" style="text-align:center">${heading(2, 'quote')}${paragraph('quoted')}</div>`),
  ),
  block(
    'sections',
    'gallery',
    text('website:blocks.gallery', 'Gallery'),
    [
      [12, 12, 45, 24],
      [63, 12, 45, 24],
      [12, 41, 45, 24],
      [63, 41, 45, 24],
    ],
    () => section(heading(2, 'gallery') + columns(2, repeat(2, picture(960, 640)))),
  ),
  block(
    'sections',
    'questions',
    text('website:blocks.questions', 'Questions'),
    [
      [12, 16, 60, 4, 'dark'],
      [12, 32, 60, 4, 'dark'],
      [12, 48, 60, 4, 'dark'],
      [12, 25, 96, 1],
      [12, 41, 96, 1],
    ],
    () =>
      section(
        `<div class="site-narrow">${heading(2, 'questions')}${repeat(3, `${heading(3, 'question')}${paragraph('answer')}`)}</div>`,
      ),
  ),
  block(
    'sections',
    'price-list',
    text('website:blocks.priceList', 'Price list'),
    [16, 30, 44, 58].flatMap((y): PageBlock['marks'] => [
      [12, y, 50, 4, 'dark'],
      [90, y, 18, 4, 'dark'],
    ]),
    () =>
      section(
        `<div class="site-narrow">${heading(2, 'prices')}${repeat(4, `<div class="site-row">${sample('span', 'item')}${sample('span', 'price')}</div>`)}</div>`,
      ),
  ),
]

/**
 * `contactForm` is a constant declared further down. That works because it is read only when the
 * markup function runs; calling it outside of that function would fail while the module loads.
 */
const contactSection: PageBlock = block(
  'sections',
  'contact',
  text('website:blocks.contact', 'Contact'),
  [[12, 16, 38, 6, 'dark'], ...lines(12, 30, 38, 2), [62, 14, 46, 10], [62, 28, 46, 16], [62, 50, 20, 8, 'accent']],
  () => section(`<div class="site-halves"><div>${heading(2, 'contact')}${paragraph()}</div>${contactForm()}</div>`),
)

/** The place of a form of the workspace. Until it is known which one, and where nobody can ask, it shows a sketch. */
const contactForm = (): string =>
  `<div class="site-form" data-form=""><label>${say('yourName')}<input class="site-field"></label><label>${say('yourMail')}<input class="site-field"></label><label>${say('message')}<textarea class="site-field" rows="4"></textarea></label><span class="site-button">${say('send')}</span></div>`

/**
 * The position gives the number of columns, starting at two, so the order matters and a new name
 * belongs at the end.
 */
const columnNames = [
  text('website:blocks.twoColumns', 'Two columns'),
  text('website:blocks.threeColumns', 'Three columns'),
  text('website:blocks.fourColumns', 'Four columns'),
]

/**
 * Only the empty section brings a `section` of its own; the columns and the line are bare
 * elements.
 */
const layout: PageBlock[] = [
  block('layout', 'section', text('website:blocks.section', 'Empty section'), [[12, 14, 96, 48, 'light']], () =>
    section(paragraph()),
  ),
  ...columnNames.map((name, index) => {
    // The count also makes the id, from `columns-2` to `columns-4`. In the sketch the columns
    // share a width of 100 with gaps of 6: four of them stand at x 12, 37, 62 and 87, each 19
    // wide.
    const count = index + 2
    return block(
      'layout',
      `columns-${count}`,
      name,
      Array.from({ length: count }, (_, at) => [12 + (at * 100) / count, 14, 100 / count - 6, 48]),
      () => columns(count, `<div>${heading(3)}${paragraph()}</div>`),
    )
  }),
  block(
    'layout',
    'line',
    text('website:blocks.line', 'Line'),
    [[12, 37, 96, 2, 'dark']],
    () => '<hr class="site-line">',
  ),
]

/**
 * Single text elements without a section around them. The list repeats one finished entry three
 * times, so its entries start out with the same words.
 */
const texts: PageBlock[] = [
  block('text', 'heading', text('website:blocks.heading', 'Heading'), [[12, 30, 70, 12, 'dark']], () => heading(2)),
  block('text', 'paragraph', text('website:blocks.paragraph', 'Text'), lines(12, 22, 96, 4), () => paragraph()),
  block(
    'text',
    'list',
    text('website:blocks.list', 'List'),
    [20, 34, 48].flatMap((y): PageBlock['marks'] => [
      [14, y, 4, 4, 'dark'],
      [26, y, 70, 4],
    ]),
    () => `<ul>${repeat(3, sample('li', 'item'))}</ul>`,
  ),
]

const media: PageBlock[] = [
  block('media', 'picture', text('website:blocks.picture', 'Image'), [[20, 12, 80, 52]], () => picture(1200, 800)),
  block(
    'media',
    'film',
    text('website:blocks.film', 'Video'),
    [
      [14, 12, 92, 52, 'dark'],
      [53, 31, 14, 14, 'accent'],
    ],
    () => `<div class="site-film" data-film=""><video controls></video></div>`,
  ),
]

/**
 * The second of the two buttons keeps the class of the first, and its inline style takes away the
 * background and lets it inherit the colour of the text. Its mark in the sketch has no tone for
 * the same contrast.
 */
const buttons: PageBlock[] = [
  block('buttons', 'button', text('website:blocks.button', 'Button'), [[34, 28, 52, 20, 'accent']], () => button()),
  block(
    'buttons',
    'two-buttons',
    text('website:blocks.twoButtons', 'Two buttons'),
    [
      [12, 28, 44, 20, 'accent'],
      [64, 28, 44, 20],
    ],
    () =>
      `<div>${button()} ${sample('a', 'second', ' class="site-button" href="#" style="background-color:transparent;color:inherit"')}</div>`,
  ),
]

/**
 * The same form as in the contact section, here alone in a narrow column. Its labels come from
 * `say` and not from `sample`, so they carry no mark as words still to be written.
 */
const formBlocks: PageBlock[] = [
  block(
    'forms',
    'contact-form',
    text('website:blocks.contactForm', 'Contact form'),
    [
      [24, 10, 72, 10],
      [24, 24, 72, 22],
      [24, 52, 26, 12, 'accent'],
    ],
    () => section(`<div class="site-narrow">${contactForm()}</div>`),
  ),
]

/**
 * `slug` is the path without its leading slash, which the menu adds.
 */
type PageLink = { name: string; slug: string }

/** Filled with what the workspace says of its company, and with the pages that the site has by then. */
function brandBlocks({ name, logo, email, phone, address }: SiteCompany, pagesNow: () => PageLink[]): PageBlock[] {
  // Escaped once and then used both as an attribute and as content. Whatever comes from the
  // company or the pages has to pass `escapeMarkup` before it goes into markup.
  const title = escapeMarkup(name)
  // The logo if there is one, else the name in bold. It is fixed when the blocks are made, unlike
  // the links below, and is shared by the header and the logo block.
  const sign = logo
    ? `<img src="${escapeMarkup(logo)}" alt="${title}" style="height:36px;width:auto;display:block">`
    : `<strong>${title}</strong>`
  // A function, so that the menu lists the pages that exist when the header is inserted. The first
  // page is left out and at most six follow: of nine pages, the second to the seventh are linked.
  // A site with one page gets an empty menu.
  const links = () =>
    pagesNow()
      .slice(1, 7)
      .map((page) => `<a href="/${escapeMarkup(page.slug)}">${escapeMarkup(page.name)}</a>`)
      .join('')
  // Details that are empty are dropped, so no blank lines appear; the others keep the order
  // address, phone, email.
  const facts = [address, phone, email].filter(Boolean).map((fact) => `<div>${escapeMarkup(fact)}</div>`)
  return [
    block(
      'brand',
      'header',
      text('website:blocks.header', 'Name and menu'),
      [
        [12, 34, 26, 8, 'dark'],
        [62, 36, 12, 4],
        [79, 36, 12, 4],
        [96, 36, 12, 4],
      ],
      () => `<header class="site-bar">${sign}<nav class="site-links">${links()}</nav></header>`,
    ),
    block('brand', 'logo', text('website:blocks.logo', 'Logo'), [[44, 22, 32, 32, 'dark']], () => sign),
    block(
      'brand',
      'footer',
      text('website:blocks.footer', 'Address'),
      [[12, 22, 34, 6, 'dark'], ...lines(12, 36, 46, 3)],
      () => `<footer class="site-section"><strong>${title}</strong>${facts.join('')}</footer>`,
    ),
  ]
}

/**
 * Both blocks carry `data-products`, with `newest` for the single product and `all` for the list.
 * In the list the attribute is put in by `replace`, which with a string changes only the first
 * match. That is the outer element from `columns`, since its tag comes first and has a space after
 * `<div`; the products inside begin with a bare `<div>`.
 */
const shop: PageBlock[] = [
  block(
    'shop',
    'product',
    text('website:blocks.product', 'Product'),
    [
      [12, 12, 42, 52],
      [64, 16, 40, 6, 'dark'],
      [64, 30, 20, 5],
      [64, 48, 28, 11, 'accent'],
    ],
    () =>
      section(
        `<div class="site-narrow" data-products="newest"><div>${pictureAbove(800, 600)}${heading(3, 'name')}<p>${sample('strong', 'price')}</p>${button('buy')}</div></div>`,
      ),
  ),
  block(
    'shop',
    'products',
    text('website:blocks.products', 'Products'),
    [...three(32), [12, 50, 18, 4, 'dark'], [46, 50, 18, 4, 'dark'], [80, 50, 18, 4, 'dark']],
    () =>
      section(
        columns(
          3,
          `<div>${pictureAbove(800, 600)}${heading(3, 'name')}<p>${sample('strong', 'price')}</p>${button('buy')}</div>`,
        ).replace('<div ', '<div data-products="all" '),
      ),
  ),
]

/** Everything that can be put on a page of a website. */
export const websiteBlocks = (company: SiteCompany, pagesNow: () => PageLink[]): PageBlock[] => [
  ...sections,
  contactSection,
  ...layout,
  ...texts,
  ...media,
  ...buttons,
  ...formBlocks,
  ...brandBlocks(company, pagesNow),
  ...shop,
]
