import { beginsRight } from '~/packages/core/languages/beginsRight'
import { type VideoClip, type VideoProject, wholePicture } from '~/modules/videos/model/film'
import { drawAsBitmap } from '~/shared/fonts/asOnPage'
import { fontOfWords, lineHeight, linesOfWords } from './wordLines'

/** As `text-shadow` has it, in parts of the letters' size. */
export const wordShadow = { down: 0.04, blur: 0.14, color: 'rgba(0, 0, 0, 0.65)' }

/** From which side the words of a clip are read, whoever looks at them. */
export const directionOfWords = ({ text = '' }: VideoClip): 'rtl' | 'ltr' => (beginsRight(text) ? 'rtl' : 'ltr')

/** Words as a picture, and where its upper left corner stands in the box of the clip, in pixels of the film. */
export type DrawnWords = { bitmap: ImageBitmap; x: number; y: number; width: number; height: number }

/** Draws the words of a clip as the page shows them. Their typeface has to be there already. */
export function drawWords(clip: VideoClip, resolution: VideoProject['resolution'], density: number): DrawnWords {
  const { textAlign = 'center', color = '#ffffff', backgroundColor = 'transparent', hasShadow } = clip
  const place = clip.transform ?? wholePicture
  const box = { width: (place.width / 100) * resolution.width, height: (place.height / 100) * resolution.height }
  const { lines, fontSize, ...room } = linesOfWords(clip, resolution)
  const [wide, high] = [Math.max(1 / density, room.width), room.height]
  // Slanted letters and shadows reach over the edge.
  const edge = Math.ceil(fontSize * density * 0.4) / density
  const pixelsOf = (length: number) => Math.ceil((length + 2 * edge) * density)
  const [across, down] = [pixelsOf(wide), pixelsOf(high)]
  const bitmap = drawAsBitmap(across, down, (ctx) => {
    ctx.scale(density, density)
    Object.assign(ctx, { font: fontOfWords(clip, fontSize), textRendering: 'geometricPrecision' })
    if (backgroundColor !== 'transparent') {
      ctx.fillStyle = backgroundColor
      ctx.fillRect(edge, edge, wide, high)
    }
    if (hasShadow) {
      // Shadows count the pixels of the picture.
      ctx.shadowColor = wordShadow.color
      ctx.shadowBlur = wordShadow.blur * fontSize * density
      ctx.shadowOffsetY = wordShadow.down * fontSize * density
    }
    ctx.fillStyle = color
    ctx.textAlign = textAlign
    ctx.direction = directionOfWords(clip)
    const { fontBoundingBoxAscent: above, fontBoundingBoxDescent: below } = ctx.measureText('x')
    const at = { left: edge, center: edge + wide / 2, right: edge + wide }[textAlign]
    lines.forEach((line, index) => {
      const top = edge + index * fontSize * lineHeight
      ctx.fillText(line, at, top + (fontSize * lineHeight - above - below) / 2 + above)
    })
  })
  const side = { left: 0, center: (box.width - wide) / 2, right: box.width - wide }[textAlign]
  return {
    bitmap,
    x: side - edge,
    y: (box.height - high) / 2 - edge,
    width: across / density,
    height: down / density,
  }
}
