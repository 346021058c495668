/*
 * Turns the text of a saved design into pages, or into undefined where it holds none. The list of
 * pages is looked for first; then each page is checked, its elements, fonts and background are
 * filtered, and the result goes through pagesOf. Faulty elements and fonts are merely dropped,
 * while a single faulty page rejects the whole text.
 */
import type { DesignPage, PageBackground, PageFont } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { pagesOf } from '~/shared/drawing/stored/pagesOf'
import { readJson } from '~/packages/db/textStore'

type Data = Record<string, unknown>

const isData = (value: unknown): value is Data => typeof value === 'object' && value !== null && !Array.isArray(value)

/** Pages wherever such files keep them. */
function findPages(data: unknown, depth = 0): unknown[] | undefined {
  if (Array.isArray(data)) return data
  // Objects are searched at depths 0 to 3 only, which ends the search; an array one level deeper
  // still counts.
  if (!isData(data) || depth > 3) return undefined
  if (Array.isArray(data.pages)) return data.pages
  // Only the first of these that is neither null nor missing is followed.
  return findPages(data.content ?? data.pages_json ?? data.design, depth + 1)
}

const isLength = (value: unknown): value is number => typeof value === 'number' && value >= 1 && value <= 20_000

const isElement = (value: unknown): value is CanvasElement => isData(value) && typeof value.type === 'string'

const isBackground = (value: unknown): value is PageBackground => isData(value)

const isFont = (value: unknown): value is PageFont =>
  isData(value) && ['family', 'weight', 'style', 'storageKey'].every((name) => typeof value[name] === 'string')

/** Pictures and films are shown from our own address or from the file itself, as others would learn who looks at them. */
function withoutOthers<Shown extends object>(record: Shown): Shown {
  const outside = Object.entries(record).flatMap(([name, value]) =>
    name.endsWith('Src') && /^\s*(https?:)?\/\//i.test(String(value)) ? [[name, undefined]] : [],
  )
  return outside.length > 0 ? { ...record, ...Object.fromEntries(outside) } : record
}

/** The pages of a design that was saved as data; undefined for data of another kind. */
export function readDesignData(text: string): DesignPage[] | undefined {
  const found = findPages(readJson<unknown>(text)) ?? []
  const pages = found.flatMap((page, index): DesignPage[] => {
    if (!isData(page) || !isLength(page.width) || !isLength(page.height)) return []
    const elements = Array.isArray(page.elements) ? page.elements.filter(isElement).map(withoutOthers) : []
    // Background and fonts are taken out here, so that unchecked ones can't come back with the
    // other fields.
    const { width, height, background, fonts, ...others } = page
    const look = {
      ...(isBackground(background) && { background: withoutOthers(background) }),
      ...(Array.isArray(fonts) && { fonts: fonts.filter(isFont) }),
    }
    const name = typeof page.name === 'string' ? page.name : String(index + 1)
    // The stored fields come first, so that the new id and the filtered elements replace theirs.
    return [{ ...others, ...look, id: crypto.randomUUID(), name, width, height, elements }]
  })
  // Three pages found and two kept gives undefined, not a design that lacks a page.
  if (!pages.length || pages.length < found.length) return undefined
  return pagesOf({ id: '', name: '', workspace_id: '', updated_at: '', content: { pages } })
}
