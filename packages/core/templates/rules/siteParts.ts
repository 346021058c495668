import { tagsOf } from '~/packages/core/markup/elementsOf'
import { lineOf } from '~/packages/core/markup/textOf'
import { splitAtTags } from '~/packages/core/markup/replaceMarkup'
import { text } from '~/packages/core/text'
import { jsonText } from '~/packages/db/jsonObject'
import { type DecidedRules, decidingRule } from './decidingRule'
import { operationRules } from './permissionCatalogue'
import { isFields } from './replacementSource'
import { saysSame } from './saysSame'
import { textConstraintsToPermissions, textProblem } from './textRules'
import type { RuledKind, Withheld } from './withheld'

/** What a template says about the sites that are made from it. */
type SiteRules = {
  template_permission?: DecidedRules
  defaultElementPermissions?: DecidedRules
  /** By the key of a field. */
  elements?: Record<string, DecidedRules | undefined>
}

/** A part of a page that rules can name, by the key with which it is marked: a text, or a picture with its address. */
export type SiteField = { key: string; words?: string; picture?: string }

type Open = { field: SiteField; tag: string; depth: number; markup: string }

const endless = new Set(['img', 'br', 'hr', 'input', 'source', 'col', 'wbr', 'area', 'embed', 'track'])
/** Nobody builds fields within fields within fields. */
const deepest = 10

/** The fields of a page that is written as markup. */
export function fieldsIn(markup: string): SiteField[] {
  const found: SiteField[] = []
  let open: Open[] = []
  for (const [place, part] of splitAtTags(markup).entries()) {
    for (const one of open) one.markup += part
    const [, isEnd, name = ''] = (place % 2 === 1 && /^<(\/?)([a-z][\w-]*)/i.exec(part)) || []
    if (!name) continue
    const tag = name.toLowerCase()
    for (const one of open) if (one.tag === tag) one.depth += isEnd ? -1 : 1
    for (const { field, markup: inside } of open.filter(({ depth }) => depth === 0)) field.words = lineOf(inside)
    open = open.filter(({ depth }) => depth > 0)
    const [said = {}] = isEnd || !part.includes('data-ph') ? [] : tagsOf(part, tag)
    const key = said['data-ph']
    if (!key) continue
    const field: SiteField = tag === 'img' ? { key, picture: said.src ?? '' } : { key }
    found.push(field)
    if (!endless.has(tag) && open.length < deepest) open.push({ field, tag, depth: 1, markup: '' })
  }
  return found
}

type Built = { [member: string]: unknown }
const listIn = (value: unknown) => (Array.isArray(value) ? value.filter(isFields) : [])

const wordsIn = (part: Built): string =>
  typeof part.components === 'string'
    ? lineOf(part.components)
    : [typeof part.content === 'string' ? lineOf(part.content) : '', ...listIn(part.components).map(wordsIn)].join('')

/** The same of one that the builder has opened. */
function builtFields(part: unknown): SiteField[] {
  if (typeof part === 'string') return fieldsIn(part)
  if (!isFields(part)) return listIn(part).flatMap(builtFields)
  const attributes = isFields(part.attributes) ? part.attributes : {}
  const key = attributes['data-ph']
  const picture = part.type === 'image' || part.tagName === 'img'
  const own: SiteField[] =
    typeof key === 'string' && key
      ? [{ key, ...(picture ? { picture: jsonText(attributes.src ?? part.src) } : { words: wordsIn(part) }) }]
      : []
  return [
    ...own,
    ...(typeof part.components === 'string' ? fieldsIn(part.components) : listIn(part.components).flatMap(builtFields)),
  ]
}

/** `markup` is all of it, in which pictures are found again that are no fields any more. */
export type SitePage = { id: string; fields: SiteField[]; words: string; markup: string }

export const sitePage = (id: string, markup: string): SitePage => ({
  id,
  fields: fieldsIn(markup),
  words: lineOf(markup),
  markup,
})

/** The pages of a stored site as visitors see them, and as its editor opens them. */
export function storedSite(content: unknown): { shown: SitePage[]; built: SitePage[] } {
  const site = isFields(content) ? content : {}
  const project = isFields(site.gjsProject) ? site.gjsProject : {}
  const pages = listIn(site.pages)
  const shown = pages.length > 0 ? pages : [{ id: 'page-1', html: site.html }]
  return {
    shown: shown.map(({ id, html }) => sitePage(String(id), typeof html === 'string' ? html : '')),
    built: listIn(project.pages).map(({ id, component, frames }) => {
      const [frame] = listIn(frames)
      const part = component ?? frame?.component
      if (typeof part === 'string') return sitePage(String(id), part)
      const words = wordsIn(isFields(part) ? part : { components: part })
      return { id: String(id), fields: builtFields(part), words, markup: JSON.stringify(part ?? '') }
    }),
  }
}

const rulesText = text('rules:history', 'Rules')
const letters = (words = '') => words.replaceAll(/\s+/g, '')
const isSame = (one: SiteField, other: SiteField) =>
  letters(one.words) === letters(other.words) && saysSame(one.picture, other.picture)

type Part = { page?: SitePage; field?: SiteField }

/** Several parts may be one field: each is told by its place among them. */
function partsOf(pages: SitePage[]): Map<string, Part> {
  const parts = new Map<string, Part>()
  for (const page of pages) {
    parts.set(page.id, { page })
    for (const field of page.fields) {
      let place = 0
      while (parts.has(`${page.id} ${field.key} ${place}`)) place += 1
      parts.set(`${page.id} ${field.key} ${place}`, { page, field })
    }
  }
  return parts
}

/** How the rules of its template speak of a site. `former` are its pages before. While people write, words may not fit yet. */
export function siteKind(
  rules: SiteRules,
  former: SitePage[],
  next: SitePage[],
  isBeingWritten = false,
): RuledKind<SitePage[], Part> {
  const {
    template_permission: templatePermissions,
    defaultElementPermissions: defaultPermissions,
    elements = {},
  } = rules
  const left = new Map(next.map((page) => [page.id, page]))
  const may = ({ key, picture }: SiteField, operation: 'editContent' | 'delete') =>
    decidingRule({
      element: { id: key },
      atomicKey: `${picture === undefined ? 'text' : 'image'}_${operation}`,
      elementPermissions: elements,
      templatePermissions,
      defaultPermissions,
    }).isAllowed
  const refused = ({ key, words }: SiteField, why: Withheld['words']): Withheld => ({ words: why, name: words || key })

  /** Words that are new have to be what the template wants there. */
  function refuseWords(field: SiteField): Withheld | undefined {
    const own = elements[field.key]
    if (!own || isBeingWritten || field.words === undefined) return undefined
    const problem = textProblem(field.words, textConstraintsToPermissions(own))
    return problem && refused(field, problem)
  }

  function refuseGone(field: SiteField, page: SitePage): Withheld | undefined {
    const now = left.get(page.id)
    if (!now) return undefined
    // It is still there, only no field any more.
    const isFreed =
      (field.words && letters(now.words).includes(letters(field.words))) ||
      (field.picture && now.markup.includes(field.picture))
    if (isFreed && elements[field.key]) return refused(field, rulesText)
    // A page on which none of them is left has become another one.
    const isOther = !now.fields.some(({ key }) => page.fields.some((one) => one.key === key))
    return isOther || may(field, 'delete') ? undefined : refused(field, operationRules.delete.label)
  }

  function refuseNew(field: SiteField): Withheld | undefined {
    const isKnown = former.some(({ fields }) => fields.some((one) => one.key === field.key && isSame(one, field)))
    if (isKnown || !elements[field.key]) return undefined
    return may(field, 'editContent') ? refuseWords(field) : refused(field, operationRules.editContent.label)
  }

  return {
    partsOf,
    refuse(before, after) {
      const [field, now] = [before?.field, after?.field]
      if (before && !field) {
        // A lock keeps all that is in no field, too.
        const isRewritten = after?.page && letters(wordsBeside(before.page)) !== letters(wordsBeside(after.page))
        return templatePermissions?.locked && isRewritten ? { words: operationRules.editContent.label } : undefined
      }
      if (field && !now) return before?.page && refuseGone(field, before.page)
      if (!now) return undefined
      if (!field) return refuseNew(now)
      if (isSame(field, now)) return undefined
      return may(field, 'editContent') ? refuseWords(now) : refused(field, operationRules.editContent.label)
    },
  }

  function wordsBeside(page: SitePage | undefined): string {
    return (page?.fields ?? []).reduce(
      (words, { words: own }) => (own ? words.replace(own, '') : words),
      page?.words ?? '',
    )
  }
}
