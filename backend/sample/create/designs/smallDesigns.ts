import { colors, type DrawnPage, rectangle, storedPages, text } from './drawing'
import { vessel } from './vessels'

const { pine, terracotta, ember, ochre, cobalt, celadon, chalk } = colors
const square = { width: 1080, height: 1080 }
const ground = (color: string): DrawnPage['background'] => ({ type: 'color', color })

const bottle: DrawnPage = {
  ...square,
  name: 'Post',
  background: ground('#c6d3dc'),
  elements: [
    {
      type: 'svg-path',
      name: 'Arch',
      x: 243,
      y: 216,
      width: 594,
      height: 864,
      svgPathData: 'M0 400V110a110 110 0 0 1 220 0v290z',
      svgViewBox: '0 0 220 320',
      fill: '#eef1ee',
    },
    rectangle(0, 929, 1080, 151, '#7d97a8', { name: 'Table' }),
    vessel('bottle', 540, 939, 665, '#1f3f6e'),
    text(60, 70, 960, 'Cobalt is back', { size: 84, fill: '#1f3f6e', weight: '700', align: 'center' }),
  ],
}

const cups: DrawnPage = {
  ...square,
  name: 'Post',
  background: ground('#e9b9a6'),
  elements: [
    rectangle(0, 810, 1080, 270, '#d8927a', { name: 'Table' }),
    vessel('mug', 400, 868, 312, '#f5eee2', '#d8572f'),
    vessel('bowl', 760, 890, 211, '#55624a'),
    text(70, 80, 940, 'Two cups,\none Sunday', { size: 110, fill: '#7a3524', weight: '700' }),
  ],
}

const swatches = [
  [terracotta, ember, ochre, '#e2c27a'],
  ['#55624a', '#8ea27c', celadon, cobalt],
  ['#1f3f6e', pine, '#7a5545', '#d9cbb3'],
  ['#a33f3a', '#c98a92', '#6b7b8c', '#2b2b2b'],
]

const chart: DrawnPage = {
  ...square,
  name: 'Chart',
  background: ground('#f3efe6'),
  elements: swatches.flatMap((row, line) =>
    row.map((fill, column) =>
      rectangle(76 + column * 238, 76 + line * 238, 216, 216, fill, {
        name: `Glaze ${line * 4 + column + 1}`,
        borderRadius: 38,
      }),
    ),
  ),
}

const label: DrawnPage = {
  width: 600,
  height: 360,
  name: 'Label',
  background: ground(pine),
  elements: [
    text(40, 110, 520, 'Halden', { size: 96, fill: chalk, weight: '700', align: 'center' }),
    text(40, 230, 520, 'Made by hand in Oslo', { size: 24, fill: celadon, align: 'center' }),
  ],
}

export const cobaltBottle = storedPages('cobalt-bottle', [bottle])
export const twoCups = storedPages('two-cups', [cups])
export const glazeChart = storedPages('glaze-chart', [chart])
export const boxLabel = storedPages('box-label', [label])
