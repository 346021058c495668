import { colors } from '~/backend/sample/create/designs/drawing'
import { outlined } from '~/backend/sample/create/designs/outlined'
import { vessels } from '~/backend/sample/create/designs/vessels'

const { pine, terracotta, cobalt, sand, chalk } = colors
const faint = '#d5dbe1'

const drawing = (width: number, height: number, ground: string, content: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}"><path fill="${ground}" d="M0 0h${width}v${height}H0z"/>${content}</svg>`,
  )}`

const box = (x: number, y: number, width: number, height: number, fill: string) =>
  `<path d="M${x} ${y}h${width}v${height}h-${width}z" fill="${fill}"/>`

const words = (x: number, y: number, size: number, fill: string, text: string) => outlined(text, { x, y, size, fill })

const lines = (x: number, y: number, lengths: number[]) =>
  lengths.map((length, index) => box(x, y + index * 14, length, 5, faint)).join('')

export const letter = (title: string, ...paragraphs: number[][]) =>
  drawing(
    300,
    390,
    '#ffffff',
    words(32, 58, 21, pine, title) + paragraphs.map((lengths, index) => lines(32, 84 + index * 78, lengths)).join(''),
  )

export const table = drawing(
  400,
  300,
  '#ffffff',
  box(0, 0, 400, 30, '#dcefe4') +
    Array.from({ length: 9 }, (_, row) => box(0, 30 + row * 30, 400, 1, faint) + lines(16, 43 + row * 30, [90])).join(
      '',
    ) +
    [130, 220, 310].map((x) => box(x, 0, 1, 300, faint)).join('') +
    Array.from(
      { length: 9 },
      (_, row) => lines(150, 43 + row * 30, [40 + ((row * 7) % 20)]) + lines(240, 43 + row * 30, [46]),
    ).join(''),
)

const vase = (x: number, y: number, scale: number, color: string) =>
  `<path transform="translate(${x} ${y}) scale(${scale})" d="${vessels.vase.body.path}" fill="${color}"/>`

export const homepage = drawing(
  400,
  300,
  '#ffffff',
  box(0, 0, 400, 184, sand) +
    words(24, 84, 26, pine, 'Plates for') +
    words(24, 114, 26, pine, 'long evenings') +
    box(0, 166, 400, 18, terracotta) +
    vase(250, 22, 0.68, pine) +
    [24, 148, 272].map((x, index) => box(x, 204, 104, 72, ['#c6d3dc', '#dfe3da', '#e9b9a6'][index] ?? sand)).join(''),
)

const letterWith = (ground: string, color: string, title: string) =>
  drawing(
    300,
    390,
    sand,
    box(30, 30, 240, 330, '#ffffff') +
      box(30, 30, 240, 120, ground) +
      vase(112, 38, 0.48, color) +
      words(48, 184, 19, pine, title) +
      lines(48, 204, [190, 204, 168, 120]) +
      box(48, 284, 96, 28, pine),
  )

export const mail = letterWith(terracotta, chalk, 'See you at the fair')
export const kilnNews = letterWith('#dfe3da', cobalt, 'The kiln is open')
