import { deflateSync } from 'node:zlib'
import { colors } from '~/backend/sample/create/designs/drawing'
import { halden, sampleId, type SampleFile } from '~/backend/server/samples/sample'
import { crc32 } from '~/packages/core/files/crc32'

/** 24 megapixels in 40 layers: how quick the photo editor is shows here. */
const [width, height] = [6000, 4000]
/** Of the copy that shows while nobody looks closer. */
const smallWidth = 1600

/** From pixel to pixel, in one of four colours of which the first is clear. */
type Span = [from: number, to: number, color: 0 | 1 | 2 | 3]
type Flat = { palette: [string, string, string]; spansAt: (y: number) => Span[] }

function part(name: string, content: Uint8Array): Uint8Array {
  const bytes = new Uint8Array(12 + content.length)
  const view = new DataView(bytes.buffer)
  view.setUint32(0, content.length)
  bytes.set(new TextEncoder().encode(name), 4)
  bytes.set(content, 8)
  view.setUint32(8 + content.length, crc32(bytes.subarray(4, 8 + content.length)))
  return bytes
}

const hexBytes = (color: string) => [1, 3, 5].map((at) => Number.parseInt(color.slice(at, at + 2), 16))

/** A large picture in few flat colours, which packs into some kilobytes. */
function flatPng({ palette, spansAt }: Flat, wide: number): Uint8Array<ArrayBuffer> {
  const scale = wide / width
  const high = Math.round(height * scale)
  // Four pixels share a byte, but in the small copy that would show.
  const together = wide < width ? 1 : 4
  const rowBytes = wide / together
  const header = new Uint8Array(13)
  const view = new DataView(header.buffer)
  view.setUint32(0, wide)
  view.setUint32(4, high)
  header.set([8 / together, 3], 8)
  const rows = new Uint8Array((rowBytes + 1) * high)
  for (let y = 0; y < high; y++)
    for (const [from, to, color] of spansAt(y / scale)) {
      const start = y * (rowBytes + 1) + 1
      const at = (x: number) => start + Math.round((x * scale) / together)
      rows.fill(together === 1 ? color : color * 0b01010101, at(from), at(to))
    }
  return Uint8Array.from(
    Buffer.concat([
      Uint8Array.from([137, 80, 78, 71, 13, 10, 26, 10]),
      part('IHDR', header),
      part('PLTE', Uint8Array.from([0, 0, 0, ...palette.flatMap(hexBytes)])),
      part('tRNS', Uint8Array.from([0, 255, 255, 255])),
      part('IDAT', deflateSync(rows, { level: 1 })),
      part('IEND', new Uint8Array()),
    ]),
  )
}

const { pine, terracotta, ochre, cobalt, celadon, sand, chalk } = colors
const glazes = [pine, terracotta, ochre, cobalt, celadon, sand]
const [columns, side, gap] = [8, 640, 80]

const tiles = 31
const radius = side * 0.36

const placeOf = (number: number) => ({
  left: 160 + (number % columns) * (side + gap),
  top: 500 + Math.floor(number / columns) * (side + gap),
  glaze: glazes[(number * 5 + Math.floor(number / columns)) % glazes.length] ?? pine,
})

/** A tile with a plate on it, half of it in the shade. */
function tile(number: number): Flat {
  const { left, top, glaze } = placeOf(number)
  const [middle, center] = [left + side / 2, top + side / 2]
  return {
    palette: [chalk, glaze, '#33483f'],
    spansAt(y) {
      if (y < top || y >= top + side) return []
      const chord = Math.sqrt(Math.max(0, radius ** 2 - (y - center) ** 2))
      return [
        [left, left + side, 1],
        [middle - chord, middle + chord, 2],
        [middle + chord * 0.55, middle + chord, 3],
      ]
    },
  }
}

/** A slanted band of light or shade over all tiles. */
const band = (number: number): Flat => ({
  palette: [number % 2 ? '#fff3d6' : '#8fa3b0', chalk, chalk],
  spansAt: (y) => {
    const from = number * 740 - 300 + y / 4
    return [[Math.max(0, Math.min(width, from)), Math.max(0, Math.min(width, from + 420)), 1]]
  },
})

const modes = ['soft-light', 'multiply', 'screen', 'overlay', 'soft-light', 'multiply', 'linear-light', 'color-burn']

const wall: Flat = { palette: ['#dfe3da', chalk, chalk], spansAt: () => [[0, width, 1]] }

/** From the top, as in the list of layers. */
const layers = [
  ...modes.map((blendMode, at) => ({ name: `Light ${at + 1}`, picture: band(at), more: { blendMode, opacity: 0.3 } })),
  ...Array.from({ length: tiles }, (_, at) => ({ name: `Tile ${at + 1}`, picture: tile(at), more: {} })),
  { name: 'Wall', picture: wall, more: {} },
]

const fileOf = (name: string, size = 'large.png') => `${halden}/photo-layers/${sampleId(`Fair wall, ${name}`)}.${size}`

/** The photo as its editor stores it. */
export const fairWall = {
  pages: [
    {
      _type: 'photo-editor-v1',
      width,
      height,
      dpi: 300,
      layers: layers.map(({ name, more }) => ({
        id: sampleId(`Fair wall, layer ${name}`),
        name,
        type: 'raster-layer',
        visible: true,
        opacity: 1,
        blendMode: 'normal',
        bounds: { x: 0, y: 0, width, height },
        src: `/storage/v1/object/public/photo-layers/${fileOf(name)}`,
        ...more,
      })),
    },
  ],
}

export const fairWallFiles = (): SampleFile[] =>
  layers.flatMap(({ name, picture }) =>
    [fileOf(name), fileOf(name, 'small')].map((file, isSmall) => ({
      bucket: 'photo-layers',
      name: file,
      type: 'image/png',
      content: flatPng(picture, isSmall ? smallWidth : width),
      by: sampleId('Freya Holm'),
    })),
  )

/** The same as lists show it. */
export const fairWallPicture = `data:image/svg+xml,${encodeURIComponent(
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}"><path fill="#dfe3da" d="M0 0h6000v4000H0z"/>${Array.from(
    { length: tiles },
    (_, at) => {
      const { left, top, glaze } = placeOf(at)
      const plate = `<circle cx="${left + side / 2}" cy="${top + side / 2}" r="${radius}" fill="${glaze}"/>`
      return `<path fill="${chalk}" d="M${left} ${top}h${side}v${side}h-${side}z"/>${plate}`
    },
  ).join('')}</svg>`,
)}`
