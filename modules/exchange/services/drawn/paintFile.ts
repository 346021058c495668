import { storedDrawing } from '~/shared/drawing/paint/storedSvg'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { isDrawable, paintSvg } from './paintSvg'
import type { LoadedPicture, Pictures } from './pictures'
import type { Surface } from './surface'

/** Heavier ones are mostly maps or traced photos, and a file would hold them once for each page. */
const heaviest = 200_000

/** A drawing that a browser has laid out where nobody looks, with styles that hold only for it. */
async function layOut({ file, width, height }: LoadedPicture, place: Box) {
  if (!file.type.includes('svg') || file.size > heaviest) return undefined
  const { markup, viewBox = `0 0 ${width} ${height}` } = storedDrawing(await file.text())
  const host = document.createElement('div')
  Object.assign(host.style, { position: 'fixed', top: '0', left: '-20000px' })
  const root = document.createElement('div')
  // Words in a file take no typeface of the page.
  root.innerHTML = `<svg viewBox="${viewBox}" width="${place.width}" height="${place.height}" style="display:block;color:#000">${markup}</svg>`
  host.attachShadow({ mode: 'open' }).append(root)
  document.body.append(host)
  const svg = root.querySelector('svg')
  if (svg && isDrawable(svg) && !svg.querySelector('text')) return { host, root, svg }
  host.remove()
  return undefined
}

/** A picture at its place. A drawing stays one where it can: as pixels its edges would be dark where light shows through. */
export async function paintFile(
  picture: LoadedPicture,
  place: Box,
  surface: Surface,
  pictures: Pictures,
): Promise<void> {
  const drawn = surface.isFile ? await layOut(picture, place) : undefined
  if (!drawn) return surface.picture(picture.file, place)
  const { host, root, svg } = drawn
  try {
    const { left, top } = svg.getBoundingClientRect()
    const placeOf = ({ x, y, width, height }: DOMRect) => ({
      x: x - left + place.x,
      y: y - top + place.y,
      width,
      height,
    })
    return await paintSvg(svg, { root, surface, pictures, placeOf })
  } finally {
    host.remove()
  }
}
