import { inCoins, keepSign } from '~/packages/core/coins'
import type { SenderFields } from '~/packages/core/marketing/senderFields'
import { isSenderMarkup } from '~/packages/core/marketing/senderMarkup'
import { directionOf } from '~/packages/core/languages/directionOf'
import { withNumberWords } from '~/packages/core/documents/companyFacts'
import { documentFonts, fontImport } from '~/packages/core/documents/webFonts'
import { scriptFamily } from '~/packages/core/documents/scriptFamily'
import { turnedLooks } from '~/packages/core/documents/turnedLooks'
import { inWordsOf } from '~/packages/core/documents/paperWords'
import { translations } from '~/packages/core/translations'
import type { Json } from '~/packages/db/database.types'
import { isObject } from '~/packages/db/isObject'
import { writeExactly } from '~/shared/ui/money'
import { buildBrandStyleBlock, resolveBrandStyle, type ResolvedBrandStyle, type WorkspaceBranding } from './brandStyle'
import type { Place } from './placeInMarkup'
import { readTemplate, type TemplatePart } from './readTemplate'
import { escapeValue, pictureAddress, safeValue, textValue } from './safeValue'

export type DocumentItem = {
  name?: string
  description?: string | null
  quantity?: number | null
  unit_price?: number | null
  total?: number | null
}

export type DocumentRenderContext = {
  branding?: WorkspaceBranding | null
  styleId?: string
  currency?: string
  /** Of its reader. Without one the words of the template stay as they are. */
  language?: string
  /** For amounts. */
  locale?: string
  items?: DocumentItem[]
  /** The tax by its rates in percent, with the amount to which it is added; where no rate is known, of all together. */
  taxes?: { name?: string; percent?: number; amount?: number; tax: number }[]
  agenda?: Json[]
  keyPoints?: Json[]
  /** Of whoever sends it: links and signatures, which are markup by nature, come from here alone. */
  senderFields?: SenderFields
  /** What templates address by paths: company, contact, document, pricing, sender and others. */
  [record: string]: unknown
}

type Values = Record<string, unknown>
type Writer = { money: (amount: number) => string; number: (amount: number) => string; percentGap: string }

/** The language of the built-in templates. */
export const documentLocale = 'en'

function writerFor(currency: string, wantedLocale: string): Writer {
  let locale = wantedLocale
  let numbers: Intl.NumberFormat
  try {
    numbers = new Intl.NumberFormat(locale, { useGrouping: false, maximumFractionDigits: 6 })
  } catch {
    locale = documentLocale
    numbers = new Intl.NumberFormat(locale, { useGrouping: false, maximumFractionDigits: 6 })
  }
  const number = (amount: number) => numbers.format(amount)
  // "25 %", as many languages write it.
  const percentGap = /\d(\s)%/.exec((0.01).toLocaleString(locale, { style: 'percent' }))?.[1] ?? ''
  try {
    const amounts = new Intl.NumberFormat(locale, inCoins(currency))
    return { money: (amount) => keepSign(amounts.format(amount)), number, percentGap }
  } catch {
    return { money: (amount) => writeExactly(amount, currency, locale), number, percentGap }
  }
}

function valueAt(path: string[], values: Values): unknown {
  let value: unknown = values
  for (const name of path) {
    if (!isObject(value) || !Object.hasOwn(value, name)) return undefined
    value = value[name]
  }
  return value
}

const isSet = (value: unknown) =>
  value !== undefined && value !== null && value !== '' && value !== false && !(Array.isArray(value) && !value.length)

const moneyNames = /^(unit_price|rate|total|subtotal|tax|shipping|discount|paid|credit|value|amount|amount_due)$/

const amountOf = ({ quantity, unit_price, total }: DocumentItem) => total ?? (quantity ?? 0) * (unit_price ?? 0)

function itemValues(item: DocumentItem): Values {
  const unit_price = item.unit_price ?? 0
  return { ...item, quantity: item.quantity ?? 0, unit_price, rate: unit_price, total: amountOf(item) }
}

function entryValues(entry: Json): Values {
  if (!isObject(entry)) return { this: entry }
  return { this: entry.title ?? entry.text ?? entry.name, ...entry }
}

/** A number in percent that people read, and no width of a style. */
const isPercent = (part: string, before: TemplatePart | undefined) =>
  part.startsWith('%') && typeof before === 'object' && before.kind === 'value' && before.place.kind === 'text'

type Say = (markup: string) => string

function itemsTable(items: DocumentItem[], { money, number }: Writer, say: Say): string {
  if (items.length === 0) return say('<p>No items added.</p>')
  const rows = items.map((item) => {
    const more = item.description ? `<br><small style="opacity:.7">${textValue(item.description)}</small>` : ''
    const cell = (align: string, text: string) => `<td style="text-align:${align}">${escapeValue(text)}</td>`
    return `<tr><td>${textValue(item.name ?? '')}${more}</td>${cell('center', number(item.quantity ?? 0))}${cell('right', money(item.unit_price ?? 0))}${cell('right', money(amountOf(item)))}</tr>`
  })
  const head = say(
    '<tr><th style="text-align:left">Item</th><th style="text-align:center">Qty</th><th style="text-align:right">Unit</th><th style="text-align:right">Amount</th></tr>',
  )
  return `<table class="zorvex-doc__table" style="width:100%;border-collapse:collapse;"><thead>${head}</thead><tbody>${rows.join('')}</tbody></table>`
}

export const renderItemsTable = (items: DocumentItem[], currency: string, locale = documentLocale): string =>
  itemsTable(items, writerFor(currency, locale), (markup) => markup)

/** What templates call "brand": the look, and whatever else the workspace keeps with it. */
function brandValues({ colors, fonts, logo }: ResolvedBrandStyle, branding: WorkspaceBranding): Values {
  const name = branding.company_name ?? branding.brand_name
  return {
    name,
    ...branding,
    ...fonts,
    logo: logo.url,
    logo_url: logo.url,
    logo_light: logo.light,
    logo_dark: logo.dark,
    color: colors.primary,
    primary_color: colors.primary,
    secondary_color: colors.secondary,
    accent_color: colors.accent,
  }
}

/** Letters that hang together, which gaps between them would tear apart. */
const joined = new Set(['ar', 'bn', 'hi', 'th'])

/** Names, numbers and addresses keep their own direction among words that are read from the right, and what stands before them stays there. */
function apart(markup: string): string {
  if (/^[\d.,]*$/.test(markup)) return markup
  // The parts of a phone number would follow each other from the right, too.
  const whole = markup.replace(/(?<!\d)\+?\d+(?:[ -]\d+)+/g, '<bdi dir="ltr">$&</bdi>')
  return whole.startsWith('<bdi>') ? whole : `<bdi>${whole}</bdi>`
}
const withSigns = (html: string) => html.replace(/([#−]|(?<![A-Z])[A-Z]{1,9}-)<bdi>(\u200f?)/g, '<bdi>$2\u200e$1')

/** The typefaces of documents have Latin letters, without those of Vietnamese. Words of both would be patchwork. */
const otherLetters = new Set(['ar', 'bn', 'el', 'he', 'hi', 'ru', 'th', 'vi'])
const latinFonts = new RegExp(`'(?:${documentFonts.join('|')})'`, 'g')
const aloneFonts = new RegExp(`${latinFonts.source}(?!,'${scriptFamily}')`, 'g')

/** Turkish writes "%18". */
const percentFirst = (template: string) => template.replace(/(\{\{(?:percent|pricing\.discount_rate)\}\})%/g, '%$1')

/** A drawn template in the look of its language: its letters, its direction, and by which rules they are made big ones. */
function inLookOf(language: string, html: string): string {
  const direction = directionOf(language)
  const rules = [
    direction === 'rtl' && 'body{direction:rtl}',
    // Korean has blanks between its words, and breaks there.
    language === 'ko' && '.zorvex-doc{word-break:keep-all}',
    joined.has(language) && '.zorvex-doc,.zorvex-doc *{letter-spacing:0!important}',
  ].filter(Boolean)
  const named = html.replace(
    'class="zorvex-doc',
    `lang="${escapeValue(language)}" dir="${direction}" class="zorvex-doc`,
  )
  const drawn = direction === 'rtl' ? turnedLooks(withSigns(named)) : named
  if (!otherLetters.has(language)) return rules.length > 0 ? `<style>${rules.join('')}</style>${drawn}` : drawn
  return `<style>${fontImport(['Noto Sans'])}${rules.join('')}</style>${drawn.replace(latinFonts, "'Noto Sans'")}`
}

/** The row of a tax that a company calls by a name, in place of the words of the template. */
function withOwnName(parts: TemplatePart[], name: unknown): TemplatePart[] {
  const [first, ...rest] = parts
  if (typeof name !== 'string' || !name || typeof first !== 'string') return parts
  const pieces = first.split('<')
  const wordsFrom = (piece: string) => piece.indexOf('>') + 1
  const place = pieces.findIndex((piece) => piece.slice(wordsFrom(piece)).trim())
  const labelled = pieces[place]
  if (labelled === undefined) return parts
  const before = [...pieces.slice(0, place), labelled.slice(0, wordsFrom(labelled)) + escapeValue(name)].join('<')
  if (place < pieces.length - 1) return [[before, ...pieces.slice(place + 1)].join('<'), ...rest]
  // The words go on with the rate, up to the next element.
  const next = rest.findIndex((part) => typeof part === 'string' && part.includes('<'))
  const end = rest[next]
  return typeof end === 'string' ? [before + end.slice(end.indexOf('<')), ...rest.slice(next + 1)] : parts
}

type Options = { stripUnresolved?: boolean; injectBrandStyle?: boolean }

/** A template with the values of a document, in the look of the brand. Whatever is missing stays empty. */
export function renderBrandedTemplate(
  html: string,
  context: DocumentRenderContext,
  { stripUnresolved = true, injectBrandStyle = true }: Options = {},
): string {
  if (!html) return html
  const { branding, styleId, currency = 'USD', language, locale = documentLocale, senderFields, ...records } = context
  const t = language && language !== 'en' && translations.writeIn(language)
  const say: Say = (markup) => (t ? inWordsOf(language === 'tr' ? percentFirst(markup) : markup, t) : markup)
  const style = resolveBrandStyle(branding ?? null, styleId)
  const list = (value: unknown) => (Array.isArray(value) ? value : [])
  const lists: Record<string, Values[]> = {
    items: list(records.items).map(itemValues),
    taxes: list(records.taxes),
    agenda: list(records.agenda).map(entryValues),
    keyPoints: list(records.keyPoints).map(entryValues),
  }
  const tree: Values = { ...records, currency, brand: brandValues(style, branding ?? {}) }
  const writer = writerFor(currency, locale)
  const isMirrored = directionOf(language ?? documentLocale) === 'rtl'
  const safe = (value: string, place: Place) =>
    isMirrored && place.kind === 'text' ? apart(safeValue(value, place)) : safeValue(value, place)

  // Within a loop a bare name always means the entry, even where the entry lacks it.
  const find = (path: string[], entry: Values | undefined) => {
    const field = path.join('.')
    if (isSenderMarkup(field)) return senderFields?.[field]
    return entry && path.length === 1 ? valueAt(path, entry) : valueAt(path, tree)
  }

  function write(part: Exclude<TemplatePart, string> & { kind: 'value' }, entry: Values | undefined): string {
    const { path, token, place } = part
    const value = find(path, entry)
    if (isSenderMarkup(path.join('.'))) return place.kind === 'text' && typeof value === 'string' ? value : ''
    const name = path.at(-1) ?? ''
    if (typeof value === 'number' && Number.isFinite(value)) {
      return safe(moneyNames.test(name) ? writer.money(value) : writer.number(value), place)
    }
    if (typeof value !== 'string' || value === '') return stripUnresolved ? '' : token
    // Older templates ask for the picture itself.
    if (place.kind === 'text' && (token === '{{logo}}' || path.join('.') === 'brand.logo')) {
      const address = escapeValue(pictureAddress(value))
      return address && `<img src="${address}" alt="Logo" style="max-height:60px;width:auto">`
    }
    return safe(value, place)
  }

  function fill(parts: TemplatePart[], entry?: Values): string {
    let filled = ''
    for (const [index, part] of parts.entries()) {
      if (typeof part === 'string') filled += isPercent(part, parts[index - 1]) ? writer.percentGap + part : part
      else if (part.kind === 'value') filled += write(part, entry)
      else if (part.kind === 'table') filled += itemsTable(list(records.items), writer, say)
      else if (part.kind === 'if') filled += isSet(find(part.path, entry)) ? fill(part.parts, entry) : ''
      else {
        const isTax = part.list === 'taxes'
        for (const one of lists[part.list] ?? [])
          filled += fill(isTax ? withOwnName(part.parts, one.name) : part.parts, one)
      }
    }
    return filled
  }

  const factsOf = (side: string) => {
    const [country, vat_number] = ['country', 'vat_number'].map((name) => valueAt([side, name], records))
    return {
      country: typeof country === 'string' ? country : undefined,
      vat_number: typeof vat_number === 'string' ? vat_number : undefined,
    }
  }
  const reader = { language: language ?? documentLocale, t: translations.writeIn(language ?? documentLocale) }
  const filled = fill(readTemplate(say(withNumberWords(html, factsOf('company'), factsOf('contact'), reader))))
  const rest = stripUnresolved ? filled.replace(/\{\{[^{}<>]*\}\}/g, '') : filled
  // No typeface of papers has the narrow blank between thousands: what browsers draw for it can hardly be seen.
  const readable = rest.replaceAll('\u202f', '\u00a0')
  const whole = injectBrandStyle ? buildBrandStyleBlock(style) + readable : readable
  // A name or an address may be written in other letters than the paper.
  return (t ? inLookOf(language, whole) : whole).replace(aloneFonts, `$&,'${scriptFamily}'`)
}
