import type { StageView } from '~/modules/canvas/stage/stageView'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { rangeOf, type TextSpan } from '~/shared/drawing/elements/text/textPlaces'

export type Found = TextSpan & { pageId: string; elementId: string }

/** Every place of some words in the texts of a design, page by page. */
export function findInDesign(pages: DesignPage[], term: string, isCaseSensitive = false): Found[] {
  if (!term.trim()) return []
  const pattern = new RegExp(term.replace(/[\\^$.*+?()[\]{}|/-]/g, String.raw`\$&`), isCaseSensitive ? 'gu' : 'giu')
  return pages.flatMap(({ id: pageId, elements }) =>
    elements
      .filter(({ type, visible }) => type === 'text' && visible !== false)
      .flatMap(({ id, text = '' }) =>
        Array.from(text.matchAll(pattern), ({ index, 0: words }) => {
          return { pageId, elementId: id, start: index, end: index + words.length }
        }),
      ),
  )
}

const names = { all: 'canvas-found', current: 'canvas-found-current' }

export function clearSearchMarks(): void {
  for (const name of Object.values(names)) globalThis.CSS?.highlights?.delete(name)
}

/** Marks what was found where it stands on the page, without touching the texts. */
export function highlightSearchMatches(view: StageView, found: Found[], current: Found | undefined): void {
  if (!globalThis.CSS?.highlights) return
  const rangesOf = (matches: Found[]) =>
    matches.flatMap((match) => {
      const root = view.preview.nodeOf(match.elementId)?.querySelector('[data-rich-text-root]')
      return root ? [rangeOf(root, match)] : []
    })
  CSS.highlights.set(names.all, new Highlight(...rangesOf(found.filter((match) => match !== current))))
  CSS.highlights.set(names.current, new Highlight(...rangesOf(current ? [current] : [])))
}
