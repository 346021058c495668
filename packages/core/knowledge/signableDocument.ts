import { escapeMarkup, unescapeMarkup } from '~/packages/core/escapeMarkup'
import { splitAtTags } from '~/packages/core/markup/replaceMarkup'
import { writeFieldDate, type FieldDateFormat } from '~/packages/core/signing/writeFieldDate'

export type SignableFieldType = 'text' | 'date' | 'signature'

/** What stands in double braces in a document, and what people are told about it. */
export type SignableField = {
  id: string
  /** The name between the braces. */
  key: string
  label: string
  type: SignableFieldType
  /** Of a date whose sender is at home where the month comes first. */
  dateFormat?: FieldDateFormat
  required: boolean
  /** For documents that are sent without a value. */
  default?: string
}

/** Some words, with how they look, or the place of a field. */
export type SignablePart = { text: string; formats: string[]; link?: string } | { field: string }

export type SignableBlock = {
  kind: 'h1' | 'h2' | 'h3' | 'p' | 'blockquote' | 'pre' | 'hr' | 'li' | 'tr'
  /** "•" or "2." before an item of a list, "[x]" or "[ ]" where it is ticked off or not. */
  sign?: string
  /** How many lists hold it besides its own. */
  depth: number
  /** One for each cell of a row, else a single one. */
  cells: SignablePart[][]
  /** On for the names of columns. */
  isHead: boolean
}

const braces = /\{\{([^{}<>]{1,80})\}\}/g

/** Writes something else in place of each field that stands in the words: what is in a tag, such as an address, stays. */
const writePlaces = (html: string, write: (key: string) => string | undefined): string =>
  splitAtTags(html)
    .map((part, place) =>
      place % 2 === 0
        ? part.replaceAll(braces, (whole, inside: string) => {
            const key = unescapeMarkup(inside).trim()
            return (key && write(key)) ?? whole
          })
        : part,
    )
    .join('')

/** The names in double braces, each once, in the order in which they are read. */
export function keysIn(html: string): string[] {
  const keys = new Set<string>()
  writePlaces(html, (key) => void keys.add(key))
  return [...keys]
}

/** Has no words of its own, so that a place that stays empty leaves nothing behind. */
const placeOf = (key: string) => `<span data-field="${escapeMarkup(key)}"></span>`

/** The document of a template with a place for each of its fields, as it is read before anybody fills it. */
export const withPlaces = (html: string): string => writePlaces(html, placeOf)

/** What somebody writes for a field, or what it says without that. Nobody signs for others. */
export function valueOf(field: SignableField, values: Record<string, string | undefined>): string {
  if (field.type === 'signature') return ''
  const value = values[field.key]?.trim() || field.default?.trim() || ''
  return field.type === 'date' && /^\d{4}-\d\d-\d\d$/.test(value) ? writeFieldDate(value, field.dateFormat) : value
}

/**
 * The document for one recipient. Values are words, and are not looked at again: braces in them mean nothing. Signatures, and what
 * is required and has no value, keep their place for the recipient.
 */
export function fillSignable(
  html: string,
  fields: SignableField[],
  values: Record<string, string | undefined>,
): string {
  const known = new Map(fields.map((field) => [field.key, field]))
  return writePlaces(html, (key) => {
    const field = known.get(key)
    if (!field) return undefined
    const value = valueOf(field, values)
    return value ? escapeMarkup(value) : field.type === 'signature' || field.required ? placeOf(key) : ''
  })
}

const fieldOf = (tag: string) => unescapeMarkup(/\sdata-field="([^"]*)"/.exec(tag)?.[1] ?? '')
const boxOf = (tag: string) => {
  const [, isChecked] = /\sdata-checked="(true|false)"/.exec(tag) ?? []
  return isChecked && (isChecked === 'true' ? '[x]' : '[ ]')
}
const addressOf = (tag: string) => unescapeMarkup(/\shref="([^"]*)"/.exec(tag)?.[1] ?? '')

const kinds = ['h1', 'h2', 'h3', 'p', 'blockquote', 'pre', 'hr', 'li', 'tr'] as const
const isKind = (name: string): name is SignableBlock['kind'] => kinds.some((kind) => kind === name)
const formats = ['strong', 'em', 'u', 's', 'code', 'a']

/**
 * The markup of a document as what pages and papers draw. Nothing else in it has any effect, whoever wrote it, so that it needs no
 * cleaning.
 */
export function readSignable(html: string): SignableBlock[] {
  const blocks: SignableBlock[] = []
  const lists: { isNumbered: boolean; count: number }[] = []
  let looks: { name: string; link?: string }[] = []
  let isOpen = false
  const current = () => (isOpen ? blocks.at(-1) : undefined)

  function begin(kind: SignableBlock['kind'], tag = ''): SignableBlock {
    const list = kind === 'li' ? lists.at(-1) : undefined
    if (list) list.count += 1
    const sign = kind === 'li' ? { sign: list?.isNumbered ? `${list.count}.` : (boxOf(tag) ?? '•') } : {}
    const block = {
      kind,
      ...sign,
      depth: Math.max(0, lists.length - 1),
      cells: kind === 'tr' ? [] : [[]],
      isHead: false,
    }
    blocks.push(block)
    isOpen = true
    return block
  }
  const add = (part: SignablePart) => void (current() ?? begin('p')).cells.at(-1)?.push(part)

  function addWords(text: string): void {
    if (!current() && !text.trim()) return
    const link = looks.findLast((look) => look.link)?.link
    add({ text, formats: looks.flatMap(({ name }) => (name === 'a' ? [] : name)), ...(link && { link }) })
  }
  function beginCell(isHead: boolean): void {
    const row = current()
    if (row?.kind !== 'tr') return
    row.cells.push([])
    if (isHead) row.isHead = true
  }
  function readTag(tag: string): void {
    const [, slash, written = ''] = /^<(\/?)([a-z]+\d?)/i.exec(tag) ?? []
    const name = written.toLowerCase()
    const isEnd = slash === '/'
    if (name === 'ul' || name === 'ol') {
      if (isEnd) lists.pop()
      else lists.push({ isNumbered: name === 'ol', count: 0 })
      isOpen = false
    } else if (name === 'td' || name === 'th') {
      if (!isEnd) beginCell(name === 'th')
    } else if (isKind(name)) {
      looks = []
      // A paragraph within an item or a cell belongs to that, on a line of its own.
      if (name === 'p' && /^(li|tr)$/.test(current()?.kind ?? '')) {
        if (!isEnd && current()?.cells.at(-1)?.length) add({ text: '\n', formats: [] })
        return
      }
      isOpen = false
      if (!isEnd) begin(name, tag)
      if (name === 'hr') isOpen = false
    } else if (name === 'br') add({ text: '\n', formats: [] })
    else if (name === 'span' && !isEnd) {
      const field = fieldOf(tag)
      if (field) add({ field })
    } else if (formats.includes(name)) {
      if (isEnd)
        looks = looks.slice(
          0,
          Math.max(
            0,
            looks.findLastIndex((look) => look.name === name),
          ),
        )
      // Each counts once, or every word would keep all tags that were opened before it.
      else
        looks = [...looks.filter((look) => look.name !== name), { name, ...(name === 'a' && { link: addressOf(tag) }) }]
    }
  }

  for (const [place, part] of splitAtTags(html).entries()) {
    if (place % 2 === 1) readTag(part)
    else if (part) addWords(unescapeMarkup(part))
  }
  return blocks.filter(({ kind, cells }) => kind === 'hr' || cells.some((cell) => cell.length > 0))
}

/** The fields that are still to be filled in, in the order in which they are read. */
export function openFields(blocks: SignableBlock[], fields: SignableField[]): SignableField[] {
  const parts = blocks.flatMap(({ cells }) => cells.flat())
  const keys = new Set(parts.flatMap((part) => ('field' in part ? part.field : [])))
  return [...keys].flatMap((key) => fields.find((field) => field.key === key) ?? [])
}
