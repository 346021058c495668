import type { VideoClip } from '~/modules/videos/model/film'
import { createRenderCanvas, type RenderContext } from '~/modules/videos/effects/renderCanvas'

const lineHeight = 1.2
/** As `text-shadow` has it, in parts of the letters' size. */
export const wordShadow = { down: 0.04, blur: 0.14, color: 'rgba(0, 0, 0, 0.65)' }

/** Words as a picture, and where its upper left corner stands in the box of the clip, in pixels of the film. */
export type DrawnWords = { bitmap: ImageBitmap; x: number; y: number; width: number; height: number }

function linesOf(context: RenderContext, text: string, widest: number): string[] {
  return text.split('\n').flatMap((paragraph) => {
    const lines = ['']
    for (const word of paragraph.split(/(?<=\s)/)) {
      const longer = lines.at(-1) + word
      if (lines.at(-1) && context.measureText(longer.trimEnd()).width > widest) lines.push(word)
      else lines[lines.length - 1] = longer
    }
    return lines
  })
}

/** Draws the words of a clip as the page shows them. Their typeface has to be there already. */
export function drawWords(clip: VideoClip, box: { width: number; height: number }, density: number): DrawnWords {
  const { text = '', fontSize = 48, fontWeight = '600', fontStyle = 'normal', fontFamily = 'sans-serif' } = clip
  const { textAlign = 'center', color = '#ffffff', backgroundColor = 'transparent', wordWrap, hasShadow } = clip
  const font = `${fontStyle} ${fontWeight} ${fontSize * density}px ${fontFamily}`
  const measured = createRenderCanvas(1, 1).ctx
  measured.font = font
  const lines = linesOf(measured, text, wordWrap ? box.width * density : Infinity)
  const wide = Math.max(1, ...lines.map((line) => measured.measureText(line).width))
  const high = lines.length * fontSize * lineHeight * density
  // Slanted letters and shadows reach over the edge.
  const edge = Math.ceil(fontSize * density * 0.4)
  const { canvas, ctx } = createRenderCanvas(Math.ceil(wide) + 2 * edge, Math.ceil(high) + 2 * edge)
  ctx.font = font
  if (backgroundColor !== 'transparent') {
    ctx.fillStyle = backgroundColor
    ctx.fillRect(edge, edge, wide, high)
  }
  if (hasShadow) {
    ctx.shadowColor = wordShadow.color
    ctx.shadowBlur = wordShadow.blur * fontSize * density
    ctx.shadowOffsetY = wordShadow.down * fontSize * density
  }
  ctx.fillStyle = color
  ctx.textAlign = textAlign
  const { fontBoundingBoxAscent: above, fontBoundingBoxDescent: below } = ctx.measureText('x')
  const at = { left: edge, center: edge + wide / 2, right: edge + wide }[textAlign]
  lines.forEach((line, index) => {
    const top = edge + index * fontSize * lineHeight * density
    ctx.fillText(line, at, top + (fontSize * lineHeight * density - above - below) / 2 + above)
  })
  const [width, height] = [canvas.width / density, canvas.height / density]
  const inner = { width: wide / density, height: high / density }
  const side = { left: 0, center: (box.width - inner.width) / 2, right: box.width - inner.width }[textAlign]
  const bitmap = canvas instanceof OffscreenCanvas ? canvas.transferToImageBitmap() : undefined
  if (!bitmap) throw new Error('This browser can’t draw words for films')
  return { bitmap, x: side - edge / density, y: (box.height - inner.height) / 2 - edge / density, width, height }
}
