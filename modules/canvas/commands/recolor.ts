import { readAlphaColor, writeAlphaColor } from '~/modules/canvas/editor/inspector/alphaColor'
import { changeOf, type CanvasAction } from '~/modules/canvas/document/canvasAction'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { Change } from '~/modules/canvas/document/designStore'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { recoloredWords } from '~/modules/canvas/text/textPatch'
import { text } from '~/packages/core/text'

type Replace = (color: unknown) => string | undefined

function replacing(colors: Record<string, string>): Replace {
  const byOld = new Map(Object.entries(colors).map(([old, next]) => [old.toLowerCase(), next]))
  return (paint) => {
    if (typeof paint !== 'string' || !/^(#|rgb)/i.test(paint)) return undefined
    const { color, opacity } = readAlphaColor(paint)
    const next = opacity > 0 && byOld.get(color)
    return next ? writeAlphaColor({ color: next, opacity }) : undefined
  }
}

/** A drawing changes its colours with the design where it has one plain colour of its own. */
function recoloredSvg({ svgContent, fill }: CanvasElement, replace: Replace): string | undefined {
  if (!svgContent || typeof fill !== 'string' || /url\(|gradient\(/.test(fill)) return undefined
  const next = svgContent.replace(/#[0-9a-f]{6}\b/gi, (color) => replace(color) ?? color)
  return next === svgContent ? undefined : next
}

function recoloredElement(element: CanvasElement, replace: Replace): ElementPatch | undefined {
  const { tableConfig: table } = element
  const patch: ElementPatch = element.type === 'text' ? recoloredWords(element, replace) : {}
  const [fill, stroke, svgContent] = [replace(element.fill), replace(element.stroke), recoloredSvg(element, replace)]
  if (fill) patch.fill = fill
  if (stroke) patch.stroke = stroke
  if (svgContent) patch.svgContent = svgContent
  if (table?.cells.some((row) => row.some((cell) => replace(cell.textColor)))) {
    const cells = table.cells.map((row) =>
      row.map((cell) => ({ ...cell, textColor: replace(cell.textColor) ?? cell.textColor })),
    )
    patch.tableConfig = { ...table, cells }
  }
  return Object.keys(patch).length ? patch : undefined
}

/** Replaces colours wherever the design uses them, on all pages. */
export function recolorDesign(pages: DesignPage[], colors: Record<string, string>): Change {
  const replace = replacing(colors)
  const actions = pages.flatMap((page): CanvasAction[] => {
    const changes = page.elements.flatMap((element) => {
      const patch = recoloredElement(element, replace)
      return patch ? changeOf(element, patch) : []
    })
    const color = replace(page.background?.color)
    const ground: CanvasAction[] = color
      ? [{ type: 'UPDATE_PAGE', pageId: page.id, next: { background: { ...page.background, color } } }]
      : []
    return changes.length ? [...ground, { type: 'BULK_UPDATE_ELEMENT', pageId: page.id, changes }] : ground
  })
  return { label: text('editor:history.recolor', 'Change project color'), actions }
}
