/*
 * Builds the blocks offered for a newsletter out of small helpers that each return a string of
 * markup with inline styles. Rows and columns wrap the smaller pieces, and newsletterBlocks()
 * fills in the company's color, logo, name and address. A block's markup is a function, so its
 * words are translated when it is called, not when the list is made. Fonts are first written under
 * fixed names and swapped for the company's at the very end.
 */
import { filmLink } from '~/modules/newsletters/content/filmLink'
import type { BlockGroup, PageBlock } from '~/shared/builder/blocks/blocks'
import { sampleMark } from '~/shared/builder/samplesLeft'
import { placeholderPicture } from '~/shared/builder/writing/placeholderPicture'
import type { SiteCompany } from '~/shared/builder/useCompany'
import { readableOn } from '~/packages/core/brand/brandTheme'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { text, type Text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'

/**
 * The first argument of block() further down names one of these ids, so renaming one means
 * changing its blocks too.
 */
export const mailGroups: BlockGroup[] = [
  { id: 'sections', name: text('website:groups.sections', 'Sections') },
  { id: 'layout', name: text('website:groups.layout', 'Layout') },
  { id: 'text', name: text('website:groups.text', 'Text') },
  { id: 'media', name: text('website:groups.media', 'Media') },
  { id: 'buttons', name: text('website:groups.buttons', 'Buttons') },
  { id: 'brand', name: text('website:groups.brand', 'Brand') },
]

/**
 * Kept as keys with their English, because the language is looked up only when say() is called.
 */
const words = {
  heading: text('newsletter:sample.heading', 'What is new'),
  body: text(
    'newsletter:sample.body',
    'Write to your readers as you would to one of them. Short emails are read to the end.',
  ),
  button: text('newsletter:sample.button', 'See what is new'),
  name: text('newsletter:sample.name', 'Name'),
  line: text('newsletter:sample.line', 'One line about it.'),
  leave: text('newsletter:sample.leave', 'Unsubscribe'),
}
/**
 * Already escaped, so the result can go straight between tags and must not be escaped a second
 * time.
 */
const say = (name: keyof typeof words) => escapeMarkup(translations.t(words[name].key, words[name].english))

/**
 * In single quotes, as it lands inside a style attribute with double ones. inBrand() searches for
 * the quoted name letter by letter, so a change here has to be made there too.
 */
const letters = "font-family:'Golos Text',Arial,sans-serif"
/** Of tables that only lay a mail out. */
export const table = 'role="presentation" width="100%" cellpadding="0" cellspacing="0" border="0"'

/**
 * The content goes in as markup, so whoever builds it has to escape it. The style stands before
 * the shared declarations of the cell, and the later ones win: a font size or text color given
 * here has no effect.
 */
type Row = [content: string, style: string]

/** Rows that belong together, over the width of the mail. */
const mailRows = (...rows: Row[]): string =>
  `<table ${table}><tbody>${rows
    .map(
      ([content, style]) =>
        `<tr><td style="${style};${letters};font-size:16px;line-height:1.6;color:#20302c">${content}</td></tr>`,
    )
    .join('')}</tbody></table>`

export const mailRow = (content: string, style = 'padding:12px 32px'): string => mailRows([content, style])

const heading = (size = 32) =>
  `<h2 style="margin:0 0 12px 0;font-family:'Funnel Display',Arial,sans-serif;font-size:${size}px;line-height:1.2"${sampleMark(say('heading'))}>${say('heading')}</h2>`
const paragraph = (name: keyof typeof words = 'body') =>
  `<p style="margin:0 0 12px 0"${sampleMark(say(name))}>${say(name)}</p>`
const picture = (width: number, height: number) =>
  `<img src="${placeholderPicture(width, height)}" alt="" width="${width}" style="display:block;width:100%;height:auto">`
/**
 * readableOn() picks the text color for the very color that fills the button. The test reads both
 * out of the markup, so they have to stay side by side in this order.
 */
const button = (color: string) =>
  `<a href="https://" style="display:inline-block;padding:12px 22px;border-radius:6px;background-color:${escapeMarkup(color)};color:${readableOn(color)};text-decoration:none;font-weight:600"${sampleMark(say('button'))}>${say('button')}</a>`

/**
 * Each cell gets the same content. Widths are rounded down: two columns take 50% each, three take
 * 33%.
 */
const columns = (count: number, content: string) =>
  `<table ${table}><tbody><tr>${`<td class="mail-column" width="${Math.floor(100 / count)}%" valign="top" style="padding:12px 16px;${letters};font-size:16px;line-height:1.6;color:#20302c">${content}</td>`.repeat(count)}</tr></tbody></table>`

/** Where the way to leave stands; a campaign puts each reader's own address there. */
export const leaveLink = (): string =>
  `<a href="{{unsubscribe_url}}" style="color:inherit;text-decoration:underline">${say('leave')}</a>`

const block = (
  group: string,
  id: string,
  name: Text,
  marks: PageBlock['marks'],
  markup: PageBlock['markup'],
): PageBlock => ({
  id,
  group,
  name,
  marks,
  markup,
})

/** Everything that can be put into a mail: tables from the start, as mail programs show nothing else in columns. */
export function newsletterBlocks(company: SiteCompany): PageBlock[] {
  const { name, logo, address, primaryColor, fontBody, fontHeading } = company
  // Anything but a # with three to eight hex digits, an empty color included, gives way to the
  // dark color of the body text. So no other text gets into the style of a button.
  const color = /^#[\da-f]{3,8}$/i.test(primaryColor) ? primaryColor : '#20302c'
  const title = escapeMarkup(name)
  const sign = logo
    ? `<img src="${escapeMarkup(logo)}" alt="${title}" height="36" style="display:block;height:36px;width:auto">`
    : `<strong>${title}</strong>`
  // Swaps the first family of a list and leaves the fallbacks: with Lora as fontBody, 'Golos
  // Text',Arial,sans-serif becomes 'Lora',Arial,sans-serif. A company without a font keeps the
  // built-in name.
  const inBrand = (markup: string) =>
    markup
      .replaceAll("'Golos Text'", fontBody ? `'${escapeMarkup(fontBody)}'` : "'Golos Text'")
      .replaceAll("'Funnel Display'", fontHeading ? `'${escapeMarkup(fontHeading)}'` : "'Funnel Display'")
  // The marks of the two column blocks are worked out from the count. For two columns the first
  // numbers are 12 and 62 and the third is 44; for three they are 12, about 45.3 and 78.7, and
  // about 27.3.
  const blocks = [
    block(
      'sections',
      'news',
      text('newsletter:blocks.news', 'News'),
      [
        [12, 10, 96, 30],
        [12, 46, 50, 5, 'dark'],
        [12, 58, 24, 8, 'accent'],
      ],
      () =>
        mailRows([picture(640, 320), 'padding:0'], [`${heading()}${paragraph()}${button(color)}`, 'padding:24px 32px']),
    ),
    block(
      'sections',
      'two-things',
      text('newsletter:blocks.twoThings', 'Two things'),
      [
        [12, 12, 45, 30],
        [63, 12, 45, 30],
        [12, 48, 30, 4, 'dark'],
        [63, 48, 30, 4, 'dark'],
      ],
      () =>
        columns(
          2,
          `${picture(300, 220)}<h3 style="margin:12px 0 4px 0;font-size:18px"${sampleMark(say('name'))}>${say('name')}</h3>${paragraph('line')}`,
        ),
    ),
    block(
      'sections',
      'greeting',
      text('newsletter:blocks.greeting', 'Text and button'),
      [
        [12, 14, 70, 6, 'dark'],
        [12, 28, 96, 3],
        [12, 36, 90, 3],
        [12, 50, 28, 10, 'accent'],
      ],
      () => mailRow(`${heading()}${paragraph()}${button(color)}`, 'padding:24px 32px'),
    ),
    block(
      'sections',
      'footer',
      text('newsletter:blocks.footer', 'Address and unsubscribe'),
      [
        [32, 24, 56, 4],
        [40, 34, 40, 4],
        [46, 46, 28, 4, 'accent'],
      ],
      () =>
        mailRow(
          `<p style="margin:0">${title}${address ? `, ${escapeMarkup(address)}` : ''}</p><p style="margin:0">${leaveLink()}</p>`,
          'padding:24px 32px;text-align:center',
        ),
    ),
    ...[2, 3].map((count) =>
      block(
        'layout',
        `mail-columns-${count}`,
        count === 2
          ? text('website:blocks.twoColumns', 'Two columns')
          : text('website:blocks.threeColumns', 'Three columns'),
        Array.from({ length: count }, (_, at) => [12 + (at * 100) / count, 14, 100 / count - 6, 48]),
        () => columns(count, paragraph('line')),
      ),
    ),
    block('layout', 'mail-line', text('website:blocks.line', 'Line'), [[12, 37, 96, 2, 'dark']], () =>
      mailRow('<hr style="border:0;border-top:1px solid #d5dad8;margin:0">'),
    ),
    block('text', 'mail-heading', text('website:blocks.heading', 'Heading'), [[12, 30, 70, 12, 'dark']], () =>
      mailRow(heading()),
    ),
    block(
      'text',
      'mail-text',
      text('website:blocks.paragraph', 'Text'),
      [
        [12, 22, 96, 3],
        [12, 32, 96, 3],
        [12, 42, 70, 3],
      ],
      () => mailRow(paragraph()),
    ),
    block('media', 'mail-picture', text('website:blocks.picture', 'Image'), [[20, 12, 80, 52]], () =>
      mailRow(picture(640, 400), 'padding:0'),
    ),
    block(
      'media',
      'mail-film',
      text('website:blocks.film', 'Video'),
      [
        [20, 12, 80, 52],
        [54, 32, 12, 12, 'accent'],
      ],
      () => filmLink(''),
    ),
    block('buttons', 'mail-button', text('website:blocks.button', 'Button'), [[34, 28, 52, 20, 'accent']], () =>
      mailRow(button(color)),
    ),
    block('brand', 'mail-logo', text('website:blocks.logo', 'Logo'), [[44, 22, 32, 32, 'dark']], () =>
      mailRow(sign, 'padding:24px 32px'),
    ),
    block(
      'brand',
      'mail-address',
      text('website:blocks.footer', 'Address'),
      [
        [32, 28, 56, 4],
        [40, 40, 40, 4],
      ],
      () => mailRow(`<p style="margin:0">${title}</p><p style="margin:0">${escapeMarkup(address)}</p>`),
    ),
  ]
  // The swap wraps the finished markup, so the helpers need not know the company's fonts, and what
  // filmLink() returns passes through it too.
  return blocks.map((one) => ({ ...one, markup: () => inBrand(one.markup()) }))
}
