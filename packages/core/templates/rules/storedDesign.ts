import { textOf } from '~/packages/core/markup/textOf'
import { text } from '~/packages/core/text'
import { isObject } from '~/packages/db/isObject'
import { jsonText } from '~/packages/db/jsonObject'
import { ownRules } from './decidingRule'
import {
  answersFor,
  bringsFile,
  type DesignAnswers,
  type DesignRuleMaps,
  refusedKey,
  refusedOperation,
  shownIn,
  type RuledElement,
  type RuledPage,
  wordsOfKey,
  wordsOfOperation,
} from './designParts'
import { named, type WrittenFields } from './elementActs'
import { fullSizeOf, isFittedSize } from './fittedSize'
import type { Operation } from './permissionCatalogue'
import { isAddressOfFile, isNear, saysSame } from './saysSame'
import { textConstraintsToPermissions, type TextConstraints, type TextProblem, textProblem } from './textRules'
import type { RuledKind, Withheld } from './withheld'

export type StoredElement = RuledElement & WrittenFields
export type StoredPage = RuledPage & WrittenFields & { elements?: StoredElement[] }
type Metadata = DesignRuleMaps & {
  source_template_id?: string | null
  animation?: unknown
  template_export_settings?: unknown
}

/** A design as it lies in its file, or in what people write together. */
export type StoredDesign = { pages?: StoredPage[]; designMetadata?: Metadata; metadata?: Metadata }

export const rulesOfDesign = ({ designMetadata, metadata }: StoredDesign): Metadata => ({
  ...designMetadata,
  ...metadata,
})

type Part =
  | { kind: 'design'; rules: Metadata; order: string[] }
  | { kind: 'page'; page: StoredPage }
  | { kind: 'element'; element: StoredElement; page: StoredPage }
type Parts = Map<string, Part>

/** What a field says that is not there. */
const usual: { [field: string]: unknown } = {
  rotation: 0,
  scaleX: 1,
  scaleY: 1,
  opacity: 1,
  fillOpacity: 100,
  strokeOpacity: 100,
  strokeWidth: 0,
  borderRadius: 0,
  visible: true,
  locked: false,
  fontStyle: 'normal',
}

/** Editors write these in a newer form when they open a design. What people see of them stands in other fields. */
const renewed = new Set(
  named(`richText text content contentRuns lineBullets lineIndentLevels listIndent legacyPlaceholders clipPath
  clipPathImageOffset connectorPoints svgViewBox id type metadata videoThumbnail thumbnailStorageKey
  brandAssetSnapshot brandAssetName brandAssetId brandAssetClass fittedSize`),
)

const lettersOf = (words: string) => words.replaceAll(/\s+/g, '')

/** What people read in a text, in whichever form it keeps that. */
export function wordsOf({ richText, text: plain, content }: WrittenFields): string {
  if (typeof richText === 'string' && richText) return /[<&]/.test(richText) ? textOf(richText) : richText
  if (typeof plain === 'string') return plain
  if (!Array.isArray(content)) return typeof content === 'string' ? content : ''
  return content.map((run) => (isObject(run) && typeof run.text === 'string' ? run.text : '')).join('')
}

const fieldOfStyle: [RegExp, string][] = [
  [/[;"'\s]font-family:/i, 'fontFamily'],
  [/[;"'\s]color:/i, 'fill'],
  [/[;"'\s]background(-color)?:/i, 'textBackgroundColor'],
  [/[;"'\s]font-size:/i, 'fontSize'],
  [/[;"'\s]letter-spacing:/i, 'letterSpacing'],
  [/[;"'\s](font-weight|font-style|text-decoration)[\w-]*:|<(b|i|u|s|em|strong)[\s>]/i, 'fontWeight'],
]

/** Looks that single words have got, which the text as a whole does not have. */
function newLooks(before: WrittenFields, after: WrittenFields): WrittenFields {
  const [former, next] = [before.richText, after.richText].map((markup) => (typeof markup === 'string' ? markup : ''))
  if (!next || next === former || before.contentRuns || Array.isArray(before.content)) return {}
  const found = fieldOfStyle.filter(([style]) => style.test(next) && !style.test(former ?? ''))
  return Object.fromEntries(found.map(([, field]) => [field, undefined]))
}

/** Boxes that follow what lies in them or beside them. */
const isFitted = ({ type, children, autoLayout }: StoredElement) =>
  type === 'group' || type === 'connector' || (!!autoLayout && Array.isArray(children))

/** Where an element is on its page; nothing where a layout or its own kind decides that. */
function placeOf(element: StoredElement, parts: Parts): { x: number; y: number } | undefined {
  let [x, y] = [0, 0]
  const seen = new Set<string>()
  for (let one: StoredElement | undefined = element; one && !seen.has(one.id);) {
    if (one === element ? isFitted(one) : !!one.autoLayout) return undefined
    seen.add(one.id)
    x += Number(one.x ?? 0)
    y += Number(one.y ?? 0)
    const around = parts.get(`element ${jsonText(one.parentId)}`)
    one = around?.kind === 'element' ? around.element : undefined
  }
  return { x, y }
}

/** Texts that follow the brand or the company take new words from there by themselves. */
const isFollowing = (before: StoredElement, after: StoredElement, saysSource: Comparison['saysSource']) =>
  (['brandAssetId', 'companyField'] as const).some((source) => !!before[source] && before[source] === after[source]) &&
  [before, after].every((text) => lettersOf(wordsOf(text)) === lettersOf(jsonText(text.brandAssetSnapshot))) &&
  saysSource?.(after) !== false

const saysOther = (before: StoredElement, after: StoredElement) =>
  before.type === 'text' && lettersOf(wordsOf(before)) !== lettersOf(wordsOf(after))

const endOf = ({ x, width }: StoredElement) => Number(x ?? 0) + Number(width ?? 0)

/** A text that is as wide as its words may keep its middle or its end where it was, and one with longer words its end. */
const isFlowing = (before: StoredElement, after: StoredElement) =>
  saysOther(before, after) &&
  (before.textResize === 'auto-width' || !!before.noWrap || isNear(endOf(before), endOf(after), 1))

/** What somebody wrote into an element between two saves, without what editors do by themselves. */
function writtenBetween(
  before: StoredElement,
  after: StoredElement,
  parts: [Parts, Parts],
  saysSource: Comparison['saysSource'],
): WrittenFields {
  const patch: WrittenFields = {}
  const [place, now] = [placeOf(before, parts[0]), placeOf(after, parts[1])]
  if (place && now && !(isNear(place.x, now.x, 1) && isNear(place.y, now.y, 1)) && !isFlowing(before, after))
    Object.assign(patch, { x: now.x, y: now.y })
  const isOther = saysOther(before, after)
  const isRewritten = isOther && !isFollowing(before, after, saysSource)
  const isCut = !!before.clipPath && !after.clipPath
  for (const name of new Set([...Object.keys(before), ...Object.keys(after)])) {
    const [one, other] = [before[name] ?? usual[name], after[name] ?? usual[name]]
    if (renewed.has(name) || saysSame(one, other)) continue
    if (isAddressOfFile(name, before) && isAddressOfFile(name, after)) continue
    if (isCut && name.startsWith('borderRadius')) continue
    if (name === 'x' || name === 'y') continue
    if (name === 'fontSize' && isFittedSize(before, after)) continue
    if (name === 'width' || name === 'height') {
      const isLaidOut = isFitted(before) || isFitted(after) || !!before.parentId || !!after.parentId
      if (one === undefined || other === undefined || isNear(one, other, 1) || isLaidOut) continue
      // A text is as high as its lines, and as wide where it has only one.
      if (before.type === 'text' && (name === 'height' || isOther)) continue
    }
    patch[name] = after[name]
  }
  if (before.type !== 'text') return patch
  // Whoever says that letters were larger before says how large they may become.
  if (Math.abs(fullSizeOf(before) - fullSizeOf(after)) >= 0.1) patch.fontSize = after.fontSize
  const words = isRewritten ? { text: wordsOf(after), richText: after.richText } : {}
  return { ...newLooks(before, after), ...patch, ...words }
}

/** What became larger with its container or its page has other places, lines and letters, too. */
const isGrown = ({ width }: StoredElement, after: StoredElement) =>
  width !== undefined && after.width !== undefined && !isNear(width, after.width, 1)

const nameOf = (element: StoredElement): string | undefined => {
  const words = element.type === 'text' ? wordsOf(element).replaceAll(/\s+/g, ' ').trim() : ''
  const name = words || (typeof element.name === 'string' ? element.name : '')
  return name ? `${name.slice(0, 40)}${name.length > 40 ? '…' : ''}` : undefined
}

const ruleWords = text('rules:history', 'Rules')
const held = (element: StoredElement, words: Withheld['words']): Withheld => ({ words, name: nameOf(element) })

/** Whether something only holds together what is there without it, too. */
const isAround = ({ type, children }: StoredElement, parts: Parts): boolean =>
  (type === 'group' || type === 'frame') && Array.isArray(children) && children.some((id) => parts.has(`element ${id}`))

/** Whether what is left of a list stands in the same order. */
function isInOrder(before: string[], after: string[]): boolean {
  const [there, known] = [new Set(after), new Set(before)]
  const left = before.filter((id) => there.has(id))
  return after.filter((id) => known.has(id)).every((id, at) => id === left[at])
}

function partsOf(design: StoredDesign): Map<string, Part> {
  const pages = (design.pages ?? []).filter(({ id }) => id)
  const order = pages.map(({ id }) => id)
  const parts = new Map<string, Part>([['design', { kind: 'design', rules: rulesOfDesign(design), order }]])
  for (const page of pages) {
    parts.set(`page ${page.id}`, { kind: 'page', page })
    for (const element of page.elements ?? []) {
      // Editors give an id to what has none, or that of another one.
      const id = element.id && `element ${element.id}`
      if (id && !parts.has(id)) parts.set(id, { kind: 'element', element, page })
    }
  }
  return parts
}

/** What editors fill in when they open a page. */
const filledIn = new Set(['permissions', 'order', 'elements'])

function writtenOnPage(before: StoredPage, after: StoredPage): WrittenFields {
  const names = [...new Set([...Object.keys(before), ...Object.keys(after)])]
  const said = (page: StoredPage, name: string) => {
    const value = page[name]
    return name === 'background' && isObject(value) ? { ...value, id: undefined } : value
  }
  const changed = names.filter(
    (name) =>
      !filledIn.has(name) &&
      !(name === 'isEndless' && before[name] === undefined) &&
      !saysSame(said(before, name), said(after, name)) &&
      !isNear(before[name], after[name], 1),
  )
  return Object.fromEntries(changed.map((name) => [name, after[name]]))
}

export type Comparison = {
  isOfBrand?: DesignAnswers['isOfBrand']
  /** While people write, a text may say what does not fit yet. */
  isBeingWritten?: boolean
  /** Whether a text says the same as what it follows, such as a saved text of the brand. Without an answer it is believed. */
  saysSource?: (text: StoredElement) => boolean
  /** What only somebody with a dictionary can have against words. */
  problemOf?: (words: string, rules: TextConstraints) => TextProblem | undefined
}

/** How the rules of its template speak of a design: those that it had before the change. */
export function designKind(
  former: StoredDesign,
  next: StoredDesign,
  { isOfBrand, isBeingWritten = false, saysSource, problemOf }: Comparison = {},
): RuledKind<StoredDesign, Part> {
  const [rules, left] = [rulesOfDesign(former), rulesOfDesign(next)]
  const answers = { ...answersFor(rules), isOfBrand }
  const [before, after] = [partsOf(former), partsOf(next)]
  const shown = new Set(
    [...before.values()].flatMap((part) => (part.kind === 'element' ? (shownIn(part.element) ?? []) : [])),
  )
  const ask = (key: string, page?: StoredPage): Withheld | undefined =>
    answers.canOnPage(key, page) ? undefined : { words: wordsOfKey(key) }
  const askOnElement = (element: StoredElement, operation: Operation, page: StoredPage) =>
    answers.canOnElement(element, operation, page) ? undefined : held(element, wordsOfOperation(operation))

  function refuseGone(element: StoredElement, page: StoredPage): Withheld | undefined {
    // With its page it went by another rule, and a group is gone once its members are free.
    if (!after.has(`page ${page.id}`)) return undefined
    return isAround(element, after) ? undefined : askOnElement(element, 'delete', page)
  }

  function refuseNew(element: StoredElement, page: StoredPage): Withheld | undefined {
    if (element.type === 'group' || isAround(element, before) || !before.has(`page ${page.id}`)) return undefined
    return bringsFile(element, answers, shown)
      ? held(element, wordsOfOperation('add'))
      : askOnElement(element, 'add', page)
  }

  function refuseChange(element: StoredElement, now: StoredElement, page: StoredPage): Withheld | undefined {
    const own = ownRules(element, rules.element_permissions)
    if (!saysSame(own, ownRules(now, left.element_permissions))) return held(element, ruleWords)
    const patch = writtenBetween(element, now, [before, after], saysSource)
    const read = element.type === 'text' ? { ...element, text: wordsOf(element) } : element
    const operation = refusedOperation(read, patch, answers, page)
    const isAllowed =
      !operation || (isGrown(element, now) && !refusedOperation(read, { ...patch, width: 0 }, answers, page))
    if (!isAllowed) return held(element, wordsOfOperation(operation))
    if (!own || isBeingWritten || !('text' in patch)) return undefined
    const [words, wanted] = [wordsOf(now), textConstraintsToPermissions(own)]
    const problem = textProblem(words, wanted) ?? problemOf?.(words, wanted)
    return problem && held(element, problem)
  }

  function refuseDesign(now: Metadata, orders: [string[], string[]]): Withheld | undefined {
    const kept = ['template_permission', 'defaultElementPermissions', 'template_export_settings'] as const
    if (!kept.every((name) => saysSame(rules[name], now[name]))) return { words: ruleWords }
    if (!isInOrder(...orders)) return ask('design_reorderPages')
    return saysSame(rules.animation, now.animation) ? undefined : ask('design_animate')
  }

  return {
    partsOf: (design) => (design === former ? before : after),
    refuse(part, now) {
      if (part?.kind === 'element') {
        return now?.kind === 'element'
          ? refuseChange(part.element, now.element, part.page)
          : refuseGone(part.element, part.page)
      }
      if (part?.kind === 'design')
        return now?.kind === 'design' ? refuseDesign(now.rules, [part.order, now.order]) : undefined
      if (part?.kind === 'page') {
        if (now?.kind !== 'page') return ask('design_deletePage')
        if (!saysSame(part.page.permissions, now.page.permissions)) return { words: ruleWords }
        const key = refusedKey(writtenOnPage(part.page, now.page), answers, part.page)
        return key ? { words: wordsOfKey(key) } : undefined
      }
      return now?.kind === 'element' ? refuseNew(now.element, now.page) : ask('design_addPage')
    },
  }
}
