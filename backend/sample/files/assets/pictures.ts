/*
 * Draws square SVG pictures of ceramics and returns them as data URIs. Each picture lays its
 * content over a ground in a field of 400 by 400, and vessels take their outlines from the shared
 * designs. The SVG is percent-encoded as a whole, since the `#` of a colour would otherwise end
 * the data and begin a fragment.
 */
import { colors } from '~/backend/sample/create/designs/drawing'
import { vessels, type VesselKind } from '~/backend/sample/create/designs/vessels'

const { pine, terracotta, ember, ochre, cobalt, celadon, sand, chalk } = colors

/** A square picture in flat colours, small enough to stand in the row of its file. */
const picture = (ground: string, content: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 400"><path fill="${ground}" d="M0 0h400v400H0z"/>${content}</svg>`,
  )}`

/**
 * The position is in units of the picture and is not scaled; the scale applies to the vessel's own
 * outline.
 */
type Placed = [kind: VesselKind, color: string, x: number, y: number, scale: number]

function vessel([kind, color, x, y, scale]: Placed): string {
  const shape = vessels[kind]
  // Not every kind has a handle, and the `in` check also narrows the type. The handle comes before
  // the body, which covers its ends.
  const handle = 'handle' in shape ? `<path d="${shape.handle}" fill="none" stroke="${color}" stroke-width="11"/>` : ''
  const body = `<path d="${shape.body.path}" fill="${color}"/><path d="${shape.half}" fill="#1b1410" opacity=".16"/>`
  return `<g transform="translate(${x} ${y}) scale(${scale})">${handle}${body}</g>`
}

/** One piece in front of an arch. */
export const portrait = (kind: VesselKind, color: string, ground = '#c6d3dc', table = '#7d97a8') =>
  picture(
    ground,
    `<path d="M90 400V190a110 110 0 0 1 220 0v210z" fill="#eef1ee"/><path d="M0 344h400v56H0z" fill="${table}"/>` +
      vessel([kind, color, 86, 90, 1.12]),
  )

/** Five pieces on two boards. */
export const shelf = (kinds: [VesselKind, VesselKind, VesselKind, VesselKind, VesselKind], ground = '#dfe3da') =>
  picture(
    ground,
    '<path d="M0 186h400v12H0zM0 376h400v24H0z" fill="#8b9482"/>' +
      kinds
        .map((kind, index) => {
          const color = [ochre, chalk, terracotta, pine, celadon][index]!
          // Three vessels stand above at x 14, 138 and 262, two below at 20 and 190.
          const [x, y] = index < 3 ? [14 + index * 124, 16] : [20 + (index - 3) * 170, 206]
          return vessel([kind, color, x, y, 0.74])
        })
        .join(''),
  )

/** Plates from above. */
export const plates = (ground: string, rims: string[]) =>
  picture(
    ground,
    rims
      .map((rim, index) => {
        // There are four places, so a fifth rim would lie over the first.
        const [x, y, radius] = [
          [120, 128, 96],
          [300, 104, 74],
          [248, 292, 92],
          [76, 318, 62],
        ][index % 4]!
        // The inner circles follow the radius: 96 gives 67.2 and 32.64.
        return (
          `<g transform="translate(${x} ${y})"><circle r="${radius}" fill="${rim}"/>` +
          `<circle r="${radius! * 0.7}" fill="#1b1410" opacity=".1"/><circle r="${radius! * 0.34}" fill="${sand}"/></g>`
        )
      })
      .join(''),
  )

const swatches = [
  terracotta, ember, ochre, '#e2c27a', '#55624a', '#8ea27c', celadon, cobalt,
  '#1f3f6e', pine, '#7a5545', '#d9cbb3', '#a33f3a', '#c98a92', '#6b7b8c', '#2b2b2b',
] // prettier-ignore

/** Sixteen glazes; `first` turns the row of colours. */
export const glazes = (first = 0) =>
  picture(
    '#f3efe6',
    swatches
      .map((_, index) => {
        // With `first` at 14, the third square wraps round to colour 0. A negative `first` would
        // index before the list and find no colour.
        const color = swatches[(index + first) % swatches.length]
        return `<rect x="${28 + (index % 4) * 88}" y="${28 + Math.floor(index / 4) * 88}" width="80" height="80" rx="14" fill="${color}"/>`
      })
      .join(''),
  )

/** The sign of the house: a bowl above its name. */
export const logo = (ground: string, color: string) =>
  picture(
    ground,
    `<path d="M104 140h192c0 54-32 92-70 106v14h-52v-14c-38-14-70-52-70-106z" fill="${color}"/>` +
      `<path d="M128 300h144v14H128z" fill="${color}" opacity=".6"/>`,
  )
