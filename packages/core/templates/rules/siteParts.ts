import { tagsOf } from '~/packages/core/markup/elementsOf'
import { lineOf } from '~/packages/core/markup/textOf'
import { splitAtTags } from '~/packages/core/markup/replaceMarkup'
import { text } from '~/packages/core/text'
import { isObject } from '~/packages/db/isObject'
import { jsonText } from '~/packages/db/jsonObject'
import { type DecidedRules, decidingRule } from './decidingRule'
import { fileSources, isOffered } from './designParts'
import { operationRules } from './permissionCatalogue'
import { listIn } from './replacementSource'
import { saysSame } from './saysSame'
import type { Comparison } from './storedDesign'
import { textConstraintsToPermissions, textProblem } from './textRules'
import type { RuledKind, Withheld } from './withheld'

/** What a template says about the sites that are made from it. */
export type SiteRules = {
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
const wordsIn = (part: Built): string =>
  typeof part.components === 'string'
    ? lineOf(part.components)
    : [typeof part.content === 'string' ? lineOf(part.content) : '', ...listIn(part.components).map(wordsIn)].join('')

/** The same of one that the builder has opened. */
function builtFields(part: unknown): SiteField[] {
  if (typeof part === 'string') return fieldsIn(part)
  if (!isObject(part)) return listIn(part).flatMap(builtFields)
  const attributes = isObject(part.attributes) ? part.attributes : {}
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
export type SitePage = { id: string; slug?: string; fields: SiteField[]; words: string; markup: string }

export const sitePage = (id: string, markup: string): SitePage => ({
  id,
  fields: fieldsIn(markup),
  words: lineOf(markup),
  markup,
})

/** The pages of a stored site as visitors see them, and as its editor opens them. */
export function storedSite(content: unknown): { shown: SitePage[]; built: SitePage[] } {
  const site = isObject(content) ? content : {}
  const project = isObject(site.gjsProject) ? site.gjsProject : {}
  const pages = listIn(site.pages)
  const shown = pages.length > 0 ? pages : [{ id: 'page-1', html: site.html }]
  return {
    shown: shown.map(({ id, html, slug }) => ({
      ...sitePage(String(id), typeof html === 'string' ? html : ''),
      slug: typeof slug === 'string' ? slug : '',
    })),
    built: listIn(project.pages).map(({ id, component, frames }) => {
      const [frame] = listIn(frames)
      const part = component ?? frame?.component
      if (typeof part === 'string') return sitePage(String(id), part)
      const words = wordsIn(isObject(part) ? part : { components: part })
      return { id: String(id), fields: builtFields(part), words, markup: JSON.stringify(part ?? '') }
    }),
  }
}

const rulesText = text('rules:history', 'Rules')
const letters = (words = '') => words.replaceAll(/\s+/g, '')
const isSame = (one: SiteField, other: SiteField) =>
  letters(one.words) === letters(other.words) && saysSame(one.picture, other.picture)

type Site = ReturnType<typeof storedSite>

/** Fields with rules whose marks only the pages of visitors have kept, and no longer those that the editor opens. */
export const freedFields = (former: Site, { shown, built }: Site, { elements }: SiteRules): Withheld[] =>
  built.flatMap(({ id, fields }) => {
    const fieldsOf = (pages: SitePage[]) => pages.find((page) => page.id === id)?.fields ?? []
    const marked = fieldsOf(former.built).filter(({ key }) => elements?.[key] && !fields.some((one) => one.key === key))
    const freed = marked.filter(({ key }) => fieldsOf(shown).some((one) => one.key === key))
    return freed.map(({ key, words }) => ({ words: rulesText, name: words || key }))
  })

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

const closesFiles = (rules: DecidedRules | undefined) => fileSources.every((source) => rules?.[source] === 'deny')

/** How the parts of a page look by their marks, by which one is known again that is no field any more. */
function looksIn(markup: string): { key?: string; look: string }[] {
  return splitAtTags(markup).flatMap((part, place) => {
    const tag = place % 2 === 1 ? /^<([a-z][\w-]*)/i.exec(part)?.[1] : undefined
    const [said] = tag ? tagsOf(part, tag) : []
    const { class: classes = '', style = '' } = said ?? {}
    // The builder marks what is chosen.
    const look = [tag, ...classes.split(/\s+/).filter((name) => !name.startsWith('gjs-')), style].join(' ').trim()
    return said ? [{ key: said['data-ph'], look }] : []
  })
}

/** Whether there is one more part that looks as a field did, and is none. */
function isUnmarked({ key }: SiteField, page: SitePage, now: SitePage): boolean {
  const [former, next] = [looksIn(page.markup), looksIn(now.markup)]
  const own = former.find((one) => one.key === key)
  const countIn = (looks: typeof next) => looks.filter((one) => !one.key && one.look === own?.look).length
  return countIn(next) > countIn(former)
}

/** Whether a page has not become another one: most of what it says beside its fields is still there. */
function isStill(page: SitePage, now: SitePage): boolean {
  const own = letters(page.fields.map(({ words }) => words).join(' '))
  const lines = splitAtTags(page.markup).flatMap((part, place) => (place % 2 === 0 && letters(lineOf(part))) || [])
  const beside = lines.filter((line) => !own.includes(line))
  const there = letters(now.words)
  return beside.length > 0 && beside.filter((line) => there.includes(line)).length > beside.length * 0.6
}

/** `isSamePage` where somebody writes a part or a page anew, which does not become another one by that. */
type SiteComparison = Comparison & { isSamePage?: boolean }

/** How the rules of its template speak of a site. `former` are its pages before. */
export function siteKind(
  rules: SiteRules,
  former: SitePage[],
  next: SitePage[],
  { isSamePage = false, isBeingWritten = false, isOfBrand, problemOf }: SiteComparison = {},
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
    const wanted = textConstraintsToPermissions(own)
    const problem = textProblem(field.words, wanted) ?? problemOf?.(field.words, wanted)
    return problem && refused(field, problem)
  }

  /** Other words or another picture in a field. What is listed for it can always be chosen, and of pictures nothing else. */
  function refuseOther(field: SiteField): Withheld | undefined {
    const own = elements[field.key]
    const isPicture = field.picture !== undefined
    const shown = isPicture ? { type: 'image', src: field.picture } : { type: 'text', text: field.words }
    const offered = own && isOffered(shown, own, isOfBrand)
    if (offered) return undefined
    const isClosed = offered === false || (isPicture && [own, templatePermissions].some(closesFiles))
    return may(field, 'editContent') && !isClosed
      ? refuseWords(field)
      : refused(field, operationRules.editContent.label)
  }

  function refuseGone(field: SiteField, page: SitePage): Withheld | undefined {
    const now = left.get(page.id)
    if (!now) return undefined
    const isKept = isSamePage || isStill(page, now)
    // It is still there, only no field any more.
    const isFreed =
      (field.words && letters(now.words).includes(letters(field.words))) ||
      (field.picture && now.markup.includes(field.picture)) ||
      (isKept && isUnmarked(field, page, now))
    if (isFreed && elements[field.key]) return refused(field, rulesText)
    // A page on which none of them is left has become another one.
    const isOther = !isKept && !now.fields.some(({ key }) => page.fields.some((one) => one.key === key))
    return isOther || may(field, 'delete') ? undefined : refused(field, operationRules.delete.label)
  }

  function refuseNew(field: SiteField): Withheld | undefined {
    const isKnown = former.some(({ fields }) => fields.some((one) => one.key === field.key && isSame(one, field)))
    return isKnown || !elements[field.key] ? undefined : refuseOther(field)
  }

  /** Pictures that the site does not have yet, where none may come in. Other pages of a template bring their own. */
  function refusePictures(page: SitePage, now: SitePage): Withheld | undefined {
    if (!closesFiles(templatePermissions) || !isStill(page, now)) return undefined
    const picturesOf = ({ markup }: SitePage) => tagsOf(markup, 'img').map(({ src }) => src)
    const known = former.flatMap(picturesOf)
    const isKnown = (picture: string | undefined) => known.some((one) => saysSame(one, picture))
    return picturesOf(now).every(isKnown) ? undefined : { words: operationRules.add.label }
  }

  return {
    partsOf,
    refuse(before, after) {
      const [field, now] = [before?.field, after?.field]
      if (before && !field) {
        // A lock keeps all that is in no field, too.
        const isRewritten = after?.page && letters(wordsBeside(before.page)) !== letters(wordsBeside(after.page))
        if (templatePermissions?.locked && isRewritten) return { words: operationRules.editContent.label }
        return before.page && after?.page && refusePictures(before.page, after.page)
      }
      if (field && !now) return before?.page && refuseGone(field, before.page)
      if (!now) return undefined
      if (!field) return refuseNew(now)
      return isSame(field, now) ? undefined : refuseOther(now)
    },
  }

  function wordsBeside(page: SitePage | undefined): string {
    return (page?.fields ?? []).reduce(
      (words, { words: own }) => (own ? words.replace(own, '') : words),
      page?.words ?? '',
    )
  }
}
