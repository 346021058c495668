import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { fontRulesFor } from '~/shared/fonts/pictureFonts'

/** Twice as fine as on the screen, so that it stays sharp on paper. */
const fineness = 2

/** A picture of its own knows no typeface of the page, so they go along. */
const withFonts = async (svg: string) =>
  svg.replace('>', `><style>${escapeMarkup((await fontRulesFor(svg)) ?? '')}</style>`)

/** A drawing as a PNG data URL; nothing where the browser cannot draw it. */
export async function rasterizeChartSvg(svg: string, width: number, height: number): Promise<string | undefined> {
  let address = ''
  try {
    address = URL.createObjectURL(new Blob([await withFonts(svg)], { type: 'image/svg+xml;charset=utf-8' }))
    const picture = new Image()
    picture.src = address
    await picture.decode()
    const canvas = document.createElement('canvas')
    canvas.width = Math.max(1, Math.round(width * fineness))
    canvas.height = Math.max(1, Math.round(height * fineness))
    const pencil = canvas.getContext('2d')
    if (!pencil) return undefined
    pencil.scale(fineness, fineness)
    pencil.drawImage(picture, 0, 0, width, height)
    return canvas.toDataURL('image/png')
  } catch (error) {
    console.error('[export] chart rasterize failed:', error)
    return undefined
  } finally {
    if (address) URL.revokeObjectURL(address)
  }
}
