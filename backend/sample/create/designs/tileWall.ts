import { colors, type Drawn, type DrawnPage, rectangle, storedPages, text } from './drawing'

const columns = 50
const rows = 40
const side = 120
const gap = 4
const pitch = side + gap

/** From the air above the pool to its floor. */
const depths = [
  '#e7efec',
  '#cfdfdb',
  '#b4cdc8',
  colors.celadon,
  '#7fa3a4',
  '#5f8a97',
  '#44708c',
  colors.cobalt,
  '#27477a',
  '#1f3f6e',
]
const arcs = {
  quarter: 'M0 0H120A120 120 0 0 1 0 120Z',
  scale: 'M0 0H120V60A60 60 0 0 1 0 60Z',
  leaf: 'M0 0H60A60 60 0 0 1 120 60V120H60A60 60 0 0 1 0 60Z',
  wave: 'M0 60C20 30 40 30 60 60S100 90 120 60V120H0Z',
}
type Motif = keyof typeof arcs
const motifs: Motif[] = ['quarter', 'scale', 'leaf', 'wave']

/** Where the water's surface lies in a column, counted in rows. */
const surface = (column: number) => 11 + 2.6 * Math.sin(column / 5) + 1.4 * Math.sin(column / 2.3 + 1)

/** Always the same for a tile, and without a pattern for the eye. */
const chance = (index: number, many: number) => Math.floor(Math.abs(Math.sin(index * 12.9898) * 43758.5453) % many)

const isSun = (column: number, row: number) => Math.hypot(column - 37, row - 6) < 4.4

function depthColor(column: number, row: number, shift = 0): string {
  if (isSun(column, row)) return [colors.ochre, colors.ember, colors.terracotta][1 + Math.sign(shift)] ?? colors.ember
  const depth = (row - surface(column)) / (rows - 12)
  const step = Math.round(Math.max(0, depth) * (depths.length - 3)) + (depth > 0 ? 2 : 0) + shift
  return depths[Math.min(depths.length - 1, Math.max(0, step))] ?? colors.cobalt
}

const richText = (code: string, kiln: string) =>
  `<div><span style="font-weight:700">${code}</span></div><div><span style="font-size:15px">${kiln}</span></div>`

function motifTile(column: number, row: number, x: number, y: number, index: number): Drawn {
  const motif = motifs[chance(index + 0.5, motifs.length)] ?? 'scale'
  return {
    type: 'svg-path',
    name: `Tile, ${motif}`,
    x,
    y,
    width: side,
    height: side,
    rotation: motif === 'quarter' ? (index % 4) * 90 : 0,
    svgPathData: arcs[motif],
    svgViewBox: '0 0 120 120',
    fill: depthColor(column, row, index % 3),
    stroke: depthColor(column, row, -1),
    strokeWidth: 3,
  }
}

function tile(index: number): Drawn {
  const [column, row] = [index % columns, Math.floor(index / columns)]
  const [x, y] = [gap + column * pitch, gap + row * pitch]
  const kind = chance(index, 10)
  const fill = depthColor(column, row)
  const plain = rectangle(x, y, side, side, fill, { name: 'Tile', borderRadius: 3 })
  if (kind < 3) return motifTile(column, row, x, y, index)
  if (kind === 3) {
    const gradient = `linear-gradient(160deg, ${depthColor(column, row, -1)}, ${depthColor(column, row, 1)})`
    return { ...plain, name: 'Tile, glazed', fill: gradient }
  }
  if (kind === 4) {
    const shadow = { enabled: true, offsetX: 0, offsetY: 3, blur: 6, spread: 0, color: 'rgba(18, 26, 43, 0.35)' }
    return { ...plain, name: 'Tile, raised', shadow }
  }
  if (kind === 5) {
    return { ...plain, type: 'circle', name: 'Tile, round', fill: depthColor(column, row, 1) }
  }
  if (kind === 6) {
    const code = `${String.fromCharCode(65 + (row % 26))}${column + 1}`
    const words = { size: 26, fill: '#27477a', align: 'center', height: 58 }
    const kiln = `Kiln ${(index % 3) + 1}`
    return text(x, y + 31, side, `${code}\n${kiln}`, { ...words, richText: richText(code, kiln), name: `Mark ${code}` })
  }
  return plain
}

const wall: DrawnPage = {
  name: 'North wall',
  width: columns * pitch + gap,
  height: rows * pitch + gap,
  background: { type: 'color', color: '#f3efe6' },
  elements: Array.from({ length: columns * rows }, (_, index) => tile(index)),
}

/** The wall of a bath, tile by tile: 2,000 elements, by which the editor's speed is measured. */
export const tileWall = storedPages('tile-wall', [wall])
