import { changeOf, type CanvasAction, type PagePatch } from '~/modules/canvas/document/canvasAction'
import type { Change } from '~/modules/canvas/document/designStore'
import { plainColor, repainted, repaintedElement, type Replace } from '~/modules/canvas/colors/elementColors'
import { readAlphaColor, writeAlphaColor } from '~/modules/canvas/editor/inspector/alphaColor'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { text } from '~/packages/core/text'

function replacing(colors: Record<string, string>): Replace {
  const byOld = new Map(Object.entries(colors).map(([old, next]) => [old.toUpperCase(), next]))
  const known = new Map<unknown, string | undefined>([[undefined, undefined]])
  return (paint) => {
    if (known.has(paint)) return known.get(paint)
    const next = byOld.get(plainColor(paint) ?? '')
    const color = next && writeAlphaColor({ color: next.toLowerCase(), opacity: readAlphaColor(paint).opacity })
    known.set(paint, color)
    return color
  }
}

function repaintedPage({ background, headerColor }: DesignPage, replace: Replace): PagePatch | undefined {
  const [color, gradient] = [replace(background?.color), repainted(background?.gradient, replace)]
  const ofHeader = replace(headerColor)
  const patch: PagePatch = {
    ...((color || gradient) && {
      background: { ...background, ...(color && { color }), ...(typeof gradient === 'string' && { gradient }) },
    }),
    ...(ofHeader && { headerColor: ofHeader }),
  }
  return Object.keys(patch).length > 0 ? patch : undefined
}

/** Replaces colours wherever the design uses them, on all pages. */
export function recolorDesign(pages: DesignPage[], colors: Record<string, string>): Change {
  const replace = replacing(colors)
  const actions = pages.flatMap((page): CanvasAction[] => {
    const changes = page.elements.flatMap((element) => {
      const patch = repaintedElement(element, replace)
      return patch ? changeOf(element, patch) : []
    })
    const next = repaintedPage(page, replace)
    return [
      ...(next ? [{ type: 'UPDATE_PAGE' as const, pageId: page.id, next }] : []),
      ...(changes.length > 0 ? [{ type: 'BULK_UPDATE_ELEMENT' as const, pageId: page.id, changes }] : []),
    ]
  })
  return { label: text('editor:history.recolor', 'Change project color'), actions }
}
