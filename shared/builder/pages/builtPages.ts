import { plainLetters } from '~/packages/core/languages/plainLetters'
import type { Json } from '~/packages/db/database.types'
import { isJsonObject, jsonText } from '~/packages/db/jsonObject'
import { styleSheetOf } from './styleSheetOf'
import { cleanBuiltMarkup, cleanComponent } from '~/shared/builder/cleanBuilt'

type JsonObject = { [key: string]: Json | undefined }

/** One page, as the builder opens it and as browsers show it. */
export type BuiltPage = {
  id: string
  name: string
  /** Its address below that of the site; empty for the first page. */
  slug: string
  /** The parts of the page; markup where no builder has opened it yet. */
  component: Json
  /** The rules that belong to its parts alone. */
  styles: Json[]
  html: string
}

/** Several pages with what they have in common. */
export type BuiltPages = {
  pages: BuiltPage[]
  /** The rules that hold on every page, or a style sheet that no builder has read yet. */
  styles: Json[] | string
}

/** What lies in a content file, in the form of the builder and as markup. */
export type StoredPages = {
  gjsProject?: Json
  html?: string
  css?: string
  pages?: Json
}

const listOf = (value: Json | undefined): Json[] => (Array.isArray(value) ? value : [])

/** The ids of all parts of a page. */
export function idsIn(component: Json | undefined, found = new Set<string>()): Set<string> {
  if (Array.isArray(component)) for (const part of component) idsIn(part, found)
  else if (isJsonObject(component)) {
    const id = isJsonObject(component.attributes) ? component.attributes.id : undefined
    if (typeof id === 'string') found.add(id)
    if (component.components) idsIn(component.components, found)
  }
  return found
}

const idsOfRule = (rule: Json): string[] =>
  (isJsonObject(rule) ? listOf(rule.selectors) : []).flatMap((selector) => {
    if (typeof selector === 'string') return selector.startsWith('#') ? [selector.slice(1)] : []
    return isJsonObject(selector) && selector.type === 2 ? [jsonText(selector.name)] : []
  })

/** Whether a rule is that of one part, whichever it is. */
export const isOfPart = (rule: Json): boolean => idsOfRule(rule).length > 0

/** Whether a rule speaks of one of these parts. */
export const belongsTo = (rule: Json, ids: ReadonlySet<string>): boolean => idsOfRule(rule).some((id) => ids.has(id))

/** An address that people can read aloud, and that no other page has. */
export function slugFor(name: string, taken: string[]): string {
  const plain = plainLetters(name)
    .normalize('NFC')
    .replace(/[^\p{L}\p{M}\p{N}]+/gu, '-')
    .replace(/^-+|-+$/g, '')
  const base = plain || 'page'
  let slug = base
  for (let number = 2; taken.includes(slug); number += 1) slug = `${base}-${number}`
  return slug
}

const componentOf = (page: JsonObject): Json | undefined => {
  const [frame] = listOf(page.frames)
  return page.component ?? (isJsonObject(frame) ? frame.component : undefined)
}

/** Reads a content file of any age. Nothing in it runs afterwards. */
export function readPages(stored: StoredPages, nameOf: (number: number) => string): BuiltPages {
  const { gjsProject, html = '', css = '' } = stored
  const project = isJsonObject(gjsProject) ? gjsProject : {}
  const shown = listOf(stored.pages).filter(isJsonObject)
  const built = listOf(project.pages).flatMap((page) =>
    isJsonObject(page) && componentOf(page) !== undefined ? [page] : [],
  )
  const pages: BuiltPage[] = []
  const taken = () => pages.map(({ slug }) => slug)
  const place = (page: JsonObject, index: number, component: Json, styles: Json[]) => {
    const name = jsonText(page.name) || nameOf(index + 1)
    const known = page.html === undefined ? shown.find(({ id }) => id === page.id) : page
    const slug = index === 0 ? '' : jsonText(page.slug) || slugFor(name, taken())
    pages.push({
      id: jsonText(page.id) || `page-${index + 1}`,
      name,
      slug,
      component,
      styles,
      html: cleanBuiltMarkup(jsonText(known?.html) || (index === 0 ? html : '')),
    })
  }
  if (built.length > 0) {
    let common = listOf(project.styles)
    built.forEach((page, index) => {
      const component = cleanComponent(componentOf(page))
      const ids = idsIn(component)
      const own = common.filter((rule) => belongsTo(rule, ids))
      common = common.filter((rule) => !own.includes(rule))
      place(page, index, component, [...listOf(page.styles), ...own])
    })
    return { pages, styles: common }
  }
  const written = shown.length > 0 ? shown : [{ html, css }]
  written.forEach((page, index) => place(page, index, cleanBuiltMarkup(jsonText(page.html)), []))
  return { pages, styles: css || [...new Set(written.map((page) => jsonText(page.css)))].filter(Boolean).join('\n') }
}

/** The whole style sheet of a page: what all have in common, and its own. A change of the former shows on every page at once. */
export const cssOfPage = ({ styles }: BuiltPages, { styles: own }: BuiltPage): string =>
  typeof styles === 'string' ? styles : styleSheetOf([...styles, ...own])

/** The same as it is stored. */
export function writePages(state: BuiltPages): Required<StoredPages> & { needsHydration?: true } {
  const { pages, styles } = state
  const shown = pages.map((page) => {
    const { id, name, slug, html } = page
    return { id, name, slug, html, css: cssOfPage(state, page) }
  })
  const [first] = pages
  // Style sheets that no builder has read stay as they are.
  if (typeof styles === 'string')
    return { gjsProject: {}, html: first?.html ?? '', css: styles, pages: shown, needsHydration: true }
  const built = pages.map(({ id, name, slug, component, styles: own }) => ({ id, name, slug, component, styles: own }))
  return {
    gjsProject: { pages: built, styles, assets: [] },
    html: first?.html ?? '',
    css: shown[0]?.css ?? '',
    pages: shown,
  }
}

const inOrder = (_: string, value: unknown) =>
  typeof value === 'object' && value !== null && !Array.isArray(value)
    ? Object.fromEntries(Object.entries(value).toSorted(([one], [other]) => (one < other ? -1 : 1)))
    : value

/** Whether both say the same, in whatever order. */
export const isSame = (one: unknown, other: unknown): boolean =>
  one === other || JSON.stringify(one, inOrder) === JSON.stringify(other, inOrder)

/** What the builder makes out of it again each time says nothing of who changed a page. */
const sourceOf = (value: unknown): unknown =>
  typeof value === 'object' && value !== null && 'component' in value ? { ...value, html: '' } : value

/** Whether a page was left as it was. */
export const isSamePage = (one: unknown, other: unknown): boolean => isSame(sourceOf(one), sourceOf(other))

export const findPage = ({ pages }: BuiltPages, id: string): BuiltPage | undefined =>
  pages.find((page) => page.id === id)

/** Of two who changed the same value only one can be right. */
function joined<T>(base: T, own: T, theirs: T): { value: T } | undefined {
  if (isSamePage(own, theirs) || isSamePage(own, base)) return { value: theirs }
  return isSamePage(theirs, base) ? { value: own } : undefined
}

/**
 * Brings together what two people did since the same version: each page as the one left it who has changed it. Nothing where
 * both have changed the same page.
 */
export function joinPages(base: BuiltPages, own: BuiltPages, theirs: BuiltPages): BuiltPages | undefined {
  const styles = joined(base.styles, own.styles, theirs.styles)
  if (!styles) return undefined
  const order = joined(
    base.pages.map(({ id }) => id),
    own.pages.map(({ id }) => id),
    theirs.pages.map(({ id }) => id),
  )?.value
  const all = [...new Set([...(order ?? own.pages.map(({ id }) => id)), ...theirs.pages.map(({ id }) => id)])]
  const pages: BuiltPage[] = []
  for (const id of all) {
    const page = joined(findPage(base, id), findPage(own, id), findPage(theirs, id))
    if (!page) return undefined
    if (page.value) pages.push(page.value)
  }
  return { pages, styles: styles.value }
}
