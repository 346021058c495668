import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { childAt, childrenOf } from '~/modules/exchange/services/slides/officePackage'
import { bulletedLevels, type ListLevelFormat, numberedLevels } from '~/shared/writing/document/listFormats'
import { writeCount } from '~/shared/writing/document/listLabels'
import { attributes, countOf, isSet, valueOf } from './wordMarkup'

const numbers: Record<string, string> = {
  decimal: 'decimal',
  decimalZero: 'decimal-leading-zero',
  lowerLetter: 'lower-alpha',
  upperLetter: 'upper-alpha',
  lowerRoman: 'lower-roman',
  upperRoman: 'upper-roman',
  none: 'none',
}
/** Bullets come from fonts of signs, too, in which they have places of their own. */
const bullets: [string, RegExp][] = [
  ['circle', /^[o◦○]$/],
  ['square', /^[▪■\uf0a7\uf06e]$/],
  ['arrow', /^[➤➢►→\uf0d8\uf0e0]$/],
  ['check', /^[✓✔\uf0fc]$/],
  ['diamond', /^[❖◆\uf076]$/],
]

type Level = { format: ListLevelFormat; text: string; start: number; isBullet: boolean }

/** The place of a paragraph in a list. */
export type ListPlace = { list: string; level: number; levels: Level[]; counts: number[]; label: string }

function readLevel(level: Element | undefined, index: number): Level {
  const kind = valueOf(childAt(level, 'numFmt')) ?? 'decimal'
  const text = valueOf(childAt(level, 'lvlText')) ?? ''
  const start = countOf(childAt(level, 'start')) ?? 1
  if (kind === 'bullet') {
    const style = bullets.find(([, sign]) => sign.test(text))?.[0] ?? 'disc'
    return { format: { style, before: '', after: '', legal: false }, text, start, isBullet: true }
  }
  const style = numbers[kind] ?? 'decimal'
  const places = [...text.matchAll(/%\d/g)]
  const [first, last] = [places[0], places.at(-1)]
  const before = first ? text.slice(0, first.index) : text
  const after = last ? text.slice(last.index + 2) : ''
  return {
    format: { style: first ? style : 'none', before, after, legal: index > 0 && places.length > 1 },
    text,
    start,
    isBullet: false,
  }
}

/** Counts the paragraphs of all lists as a word processor does. */
export function createListCounter(root: Element | undefined) {
  const kinds = new Map(childrenOf(root, 'abstractNum').map((kind) => [valueOf(kind, 'abstractNumId'), kind]))
  const lists = new Map(childrenOf(root, 'num').map((list) => [valueOf(list, 'numId'), list]))
  const levelsOf = new Map<string, Level[]>()
  /** By kind: several lists of one kind go on with its numbers. */
  const counted = new Map<string, number[]>()
  const begun = new Set<string>()

  function readLevels(list: string): Level[] {
    const known = levelsOf.get(list)
    if (known) return known
    const kind = kinds.get(valueOf(childAt(lists.get(list), 'abstractNumId')))
    const levels = Array.from({ length: 9 }, (_, index) => {
      const isThis = (level: Element) => countOf(level, 'ilvl') === index
      const own = childrenOf(lists.get(list), 'lvlOverride').find(isThis)
      const level = readLevel(childAt(own, 'lvl') ?? childrenOf(kind, 'lvl').find(isThis), index)
      return { ...level, start: countOf(childAt(own, 'startOverride')) ?? level.start }
    })
    levelsOf.set(list, levels)
    return levels
  }

  return function place(list: string, level: number): ListPlace | undefined {
    if (!lists.has(list)) return undefined
    const levels = readLevels(list)
    const kind = valueOf(childAt(lists.get(list), 'abstractNumId')) ?? ''
    const counts = counted.get(kind) ?? Array.from({ length: 9 }, () => 0)
    counted.set(kind, counts)
    if (!begun.has(list)) {
      begun.add(list)
      for (const own of childrenOf(lists.get(list), 'lvlOverride'))
        if (childAt(own, 'startOverride')) counts[Math.min(8, countOf(own, 'ilvl') ?? 0)] = 0
    }
    const startOf = (index: number) => levels[index]?.start ?? 1
    for (let above = 0; above < level; above += 1) counts[above] ||= startOf(above)
    counts[level] = counts[level] ? counts[level] + 1 : startOf(level)
    counts.fill(0, level + 1)
    const label = (levels[level]?.text ?? '').replaceAll(/%(\d)/g, (_, digit: string) => {
      const index = Number(digit) - 1
      return writeCount(levels[index]?.format.style ?? '', counts[index] ?? 0)
    })
    return { list, level, levels, counts: [...counts], label }
  }
}

/** A paragraph, table or other block, and its place where it is an item of a list. `isOwnPage` is the break before a paragraph that always begins a page. */
export type WordBlock = { html: string; item?: ListPlace; isOwnPage?: boolean }

/** Whether a list that begins with this item would count it as the file does. */
const isCountable = ({ level, levels, counts }: ListPlace) =>
  levels[level]?.isBullet || counts.slice(1, level + 1).every((count) => count === 1)

function listOf(items: { html: string; place: ListPlace }[]): string {
  const [first] = items
  if (!first) return ''
  const { levels, level, counts } = first.place
  const isBulleted = levels[level]?.isBullet === true
  const usual = isBulleted ? bulletedLevels : numberedLevels
  const formats = levels.map(({ format }) => format)
  const isUsual = items.every(
    ({ place }) => JSON.stringify(formats[place.level]) === JSON.stringify(usual[place.level]),
  )
  const start = isBulleted ? 1 : (counts[0] ?? 0) + (level > 0 ? 1 : 0)
  const own = attributes({
    start: start === 1 ? undefined : start,
    'data-list-levels': isUsual ? undefined : JSON.stringify(formats),
  })
  const tag = isBulleted ? 'ul' : 'ol'
  const lines = items.map(
    ({ html, place }) => `<li${attributes({ 'data-list-level': place.level || undefined })}>${html}</li>`,
  )
  return `<${tag}${own}>${lines.join('')}</${tag}>`
}

/** Joins the items that follow each other. One that a list could not count keeps its number as text. */
export function joinLists(blocks: WordBlock[]): string[] {
  const joined: string[] = []
  let items: { html: string; place: ListPlace }[] = []
  const end = () => {
    if (items.length > 0) joined.push(listOf(items))
    items = []
  }
  for (const { html, item } of blocks) {
    if (!item) {
      end()
      joined.push(html)
      continue
    }
    if (items.length > 0 && items[0]?.place.list !== item.list) end()
    if (items.length === 0 && !isCountable(item)) joined.push(withLabel(html, item.label))
    else items.push({ html, place: item })
  }
  end()
  return joined
}

export const withLabel = (html: string, label: string): string =>
  label.trim() ? html.replace(/^<[^>]*>/, (tag) => `${tag}${escapeMarkup(label.trim())}\t`) : html

/** The list that a paragraph, or its style, belongs to. */
export function listOfParagraph(from: (Element | undefined)[]): { list: string; level: number } | undefined {
  const numbering = from.map((properties) => childAt(properties, 'numPr')).find(Boolean)
  const list = valueOf(childAt(numbering, 'numId'))
  if (!list || list === '0' || !isSet(childAt(numbering, 'numId'))) return undefined
  const level = from.map((properties) => countOf(childAt(properties, 'numPr', 'ilvl'))).find((one) => one !== undefined)
  return { list, level: Math.min(8, Math.max(0, level ?? 0)) }
}
