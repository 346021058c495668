/*
 * Builds the markup that new website blocks consist of, as plain strings. The words come from one
 * table of translatable texts, and `say` translates and escapes them. `sample` wraps them in an
 * element and adds a mark from `sampleMark`, except for the names in `lasting`. The remaining
 * helpers are small shapes on top of these two, nested by whoever builds a block.
 */
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import type { Text } from '~/packages/core/text'
import { text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import { sampleMark } from '~/shared/builder/samplesLeft'
import { placeholderPicture } from '~/shared/builder/writing/placeholderPicture'

/** What stands in a new block until somebody writes there. */
const words = {
  opening: text('website:sample.opening', 'Say in one line what you do'),
  openingText: text('website:sample.openingText', 'And in a second one for whom, and why they will like it.'),
  heading: text('website:sample.heading', 'A heading'),
  body: text('website:sample.body', 'Write what people should know here. Two or three sentences are enough.'),
  name: text('website:sample.name', 'Name'),
  line: text('website:sample.line', 'One line about it.'),
  more: text('website:sample.more', 'Read more'),
  quote: text('website:sample.quote', '“What a customer said about you.”'),
  quoted: text('website:sample.quoted', 'Name, company'),
  questions: text('website:sample.questions', 'Questions and answers'),
  question: text('website:sample.question', 'What do people ask you most?'),
  answer: text('website:sample.answer', 'Answer it here, as you would on the phone.'),
  prices: text('website:sample.prices', 'Prices'),
  price: text('website:sample.price', '100'),
  contact: text('website:sample.contact', 'Write to us'),
  yourName: text('website:sample.yourName', 'Your name'),
  yourMail: text('website:sample.yourMail', 'Your email'),
  message: text('website:sample.message', 'Message'),
  send: text('website:sample.send', 'Send'),
  gallery: text('website:sample.gallery', 'Images'),
  item: text('website:sample.item', 'An entry'),
  buy: text('website:sample.buy', 'Order'),
  second: text('website:sample.second', 'Contact'),
} satisfies Record<string, Text>

/** What many leave as it is, and nobody has to be reminded of. */
const lasting = new Set(['gallery', 'questions', 'prices', 'contact'])

/**
 * Looked up at each call, so a block gets the language that holds when its markup is made. The
 * result is already escaped and must not be escaped again.
 */
export const say = (name: keyof typeof words): string =>
  escapeMarkup(translations.t(words[name].key, words[name].english))

/**
 * The alternative text is empty, and the size only shapes the placeholder.
 */
export const picture = (width: number, height: number): string =>
  `<img class="site-picture" alt="" src="${placeholderPicture(width, height)}">`
/** With a text below it. */
export const pictureAbove = (width: number, height: number): string =>
  picture(width, height).replace('<img ', '<img style="margin-bottom:16px" ')
/** An element with words that somebody is to write. */
export const sample = (tag: string, name: keyof typeof words, more = ''): string =>
  `<${tag}${more}${lasting.has(name) ? '' : sampleMark(say(name))}>${say(name)}</${tag}>`
/**
 * Goes through `sample`, so its words are marked too; the link leads nowhere until somebody sets
 * it.
 */
export const button = (name: keyof typeof words = 'more'): string => sample('a', name, ' class="site-button" href="#"')
/**
 * The level becomes the tag: `heading(3, 'name')` gives an `h3`.
 */
export const heading = (level: 1 | 2 | 3, name: keyof typeof words = 'heading'): string => sample(`h${level}`, name)
export const paragraph = (name: keyof typeof words = 'body'): string => sample('p', name)
export const section = (content: string): string => `<section class="site-section">${content}</section>`
/**
 * Each copy is identical, because the content is built once before it is repeated.
 */
export const repeat = (count: number, content: string): string => content.repeat(count)
/**
 * The content is one column and is repeated here, so callers pass it once. Three is the default of
 * the class: `columns(2, …)` adds `site-columns-2`, while `columns(3, …)` adds nothing.
 */
export const columns = (count: number, content: string): string =>
  `<div class="site-columns${count === 3 ? '' : ` site-columns-${count}`}">${repeat(count, content)}</div>`
