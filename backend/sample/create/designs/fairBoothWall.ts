import { circle, colors, type Drawn, type DrawnPage, storedPages, text } from './drawing'

/** One pixel is one millimetre: the wall is 3 × 2.5 m. */
const width = 3000
const height = 2500

const { ember, cobalt, celadon, ochre } = colors

type Plate = [x: number, y: number, radius: number, rim: string, well: string, middle: string]

const plates: Plate[] = [
  [500, 900, 430, '#efe6d4', '#e3d5ba', ochre],
  [2420, 640, 420, ember, '#c4613b', '#efe6d4'],
  [1560, 1520, 600, celadon, '#8aa7a0', '#efe6d4'],
  [2790, 1780, 390, '#efe6d4', '#dccfb4', cobalt],
  [210, 2080, 410, cobalt, '#27477a', celadon],
]

const plate = ([x, y, radius, rim, well, middle]: Plate): Drawn[] => [
  circle(x, y, radius, rim, { name: 'Plate' }),
  circle(x, y, radius * 0.7, well, { name: 'Well' }),
  circle(x, y, radius * 0.34, middle, { name: 'Middle' }),
]

const wall: DrawnPage & { guides: object[] } = {
  name: 'Back wall',
  width,
  height,
  background: { type: 'color', color: '#24453c' },
  guides: [
    { id: 'eyes', orientation: 'horizontal', position: 900 },
    { id: 'counter', orientation: 'horizontal', position: 2000 },
    { id: 'left-panel', orientation: 'vertical', position: 1000 },
    { id: 'right-panel', orientation: 'vertical', position: 2000 },
  ],
  elements: [
    ...plates.flatMap(plate),
    text(1010, 150, 980, 'Halden\nCeramics', {
      size: 190,
      fill: '#efe6d4',
      weight: '700',
      align: 'center',
      height: 400,
    }),
    text(1010, 2260, 980, 'Spring fair, Oslo · Stand 12', {
      size: 56,
      fill: '#efe6d4',
      weight: '500',
      align: 'center',
      height: 80,
    }),
  ],
}

/** The wall behind the stand, in three panels. */
export const fairBoothWall = storedPages('fair-booth-wall', [wall])
