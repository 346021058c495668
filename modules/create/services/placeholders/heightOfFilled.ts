import { fittedHeight } from '~/shared/drawing/elements/text/fittedHeight'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'

let drawing: CanvasRenderingContext2D | null | undefined

/** Whether a text surely stays on the one line that its box has. */
function keepsItsLine(element: CanvasElement): boolean {
  const { text = '', width = 0, height = 0, fontSize = 16, lineHeight = 1.2, letterSpacing = 0 } = element
  if (text.includes('\n') || height > 1.5 * fontSize * lineHeight) return false
  drawing ??= document.createElement('canvas').getContext('2d')
  if (!drawing) return false
  drawing.font = `${element.fontWeight ?? 400} ${fontSize}px "${element.fontFamily ?? 'sans-serif'}"`
  const length = drawing.measureText(text).width + Math.max(0, letterSpacing) * fontSize * text.length
  return length < width * 0.9
}

/** The height that a text needs with its new words. To lay it out takes long, so only those that may break are. */
export const heightOfFilled = (element: CanvasElement): number | undefined =>
  element.type !== 'text' || keepsItsLine(element) ? undefined : fittedHeight(element, undefined)

/** Texts whose words have changed are as high as their lines. */
export function fitChangedTexts(
  before: DesignPage[],
  after: DesignPage[],
  heightOf: (element: CanvasElement) => number | undefined = heightOfFilled,
): DesignPage[] {
  return after.map((page, index) => {
    const former = before[index]
    if (page === former) return page
    const elements = page.elements.map((element, place) => {
      const height = element === former?.elements[place] ? undefined : heightOf(element)
      return height ? { ...element, height } : element
    })
    return { ...page, elements }
  })
}
