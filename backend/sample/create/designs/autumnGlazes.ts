import { circle, colors, type DrawnPage, line, rectangle, storedPages, text } from './drawing'
import { vessel } from './vessels'

const { pine, terracotta, ember, ochre, cobalt, celadon, sand, chalk } = colors
const size = { width: 1080, height: 1350 }
const ground = (color: string): DrawnPage['background'] => ({ type: 'color', color })

const foot = (fill: string, right = 'Autumn 2026') => [
  text(80, 1236, 460, 'Halden Ceramics', { size: 32, fill, weight: '500' }),
  text(540, 1236, 460, right, { size: 32, fill, weight: '500', align: 'right' }),
]

const cover: DrawnPage = {
  ...size,
  name: 'Poster',
  background: ground(sand),
  elements: [
    circle(720, 720, 300, ember, { name: 'Sun' }),
    rectangle(0, 1090, 1080, 260, terracotta, { name: 'Table' }),
    vessel('vase', 330, 1137, 667, pine),
    vessel('jar', 582, 1140, 428, chalk, ochre),
    vessel('bowl', 842, 1155, 202, cobalt),
    text(80, 96, 760, 'Glazes for the\nlong evenings', { size: 112, fill: pine, weight: '700', height: 248 }),
    ...foot(sand),
  ],
}

const glazes: [name: string, note: string, color: string, rim: string][] = [
  ['Pine', 'Cone 6, matt', pine, '#55624a'],
  ['Ember', 'Cone 6, glossy', ember, '#c4613b'],
  ['Ochre', 'Cone 5, satin', ochre, '#e2c27a'],
  ['Cobalt', 'Cone 6, glossy', cobalt, '#1f3f6e'],
  ['Celadon', 'Cone 9, clear', celadon, '#8aa7a0'],
  ['Chalk', 'Cone 6, matt', chalk, '#dccfb4'],
]

const chart: DrawnPage = {
  ...size,
  name: 'Glaze chart',
  background: ground('#24453c'),
  elements: [
    text(80, 96, 920, 'Six colours,\nthree firings', { size: 88, fill: sand, weight: '700' }),
    ...glazes.flatMap(([name, note, color, rim], index) => {
      const [x, y] = [230 + (index % 3) * 310, 510 + Math.floor(index / 3) * 380]
      return [
        circle(x, y, 130, color, { name: `${name}, plate` }),
        circle(x, y, 92, rim, { name: `${name}, well` }),
        circle(x, y, 44, sand, { name: `${name}, middle` }),
        text(x - 140, y + 148, 280, name, { size: 30, fill: sand, weight: '600', align: 'center' }),
        text(x - 140, y + 190, 280, note, { size: 22, fill: celadon, align: 'center' }),
      ]
    }),
    ...foot(sand, 'Glaze chart 2026'),
  ],
}

const shelf: DrawnPage = {
  ...size,
  name: 'Studio shelf',
  background: ground('#dfe3da'),
  elements: [
    text(80, 96, 920, 'On the shelf\nfrom 1 October', { size: 88, fill: pine, weight: '700' }),
    rectangle(0, 760, 1080, 26, '#8b9482', { name: 'Upper board' }),
    rectangle(0, 1150, 1080, 200, '#8b9482', { name: 'Lower board' }),
    vessel('jar', 230, 760, 330, ochre, terracotta),
    vessel('mug', 540, 760, 220, chalk),
    vessel('vase', 840, 760, 400, terracotta),
    vessel('bowl', 250, 1150, 190, pine),
    vessel('bottle', 570, 1150, 320, celadon),
    vessel('mug', 850, 1150, 210, chalk, ember),
    ...foot('#24453c', 'Oslo'),
  ],
}

const evenings: [day: string, name: string, hour: string][] = [
  ['Thu 1 October', 'Opening, first firing', '18:00'],
  ['Thu 8 October', 'Glazing with Aiko', '17:30'],
  ['Thu 15 October', 'Bowls for soup', '18:00'],
  ['Thu 22 October', 'Kiln opening', '19:00'],
]

const programme: DrawnPage = {
  ...size,
  name: 'Programme',
  background: ground(chalk),
  elements: [
    rectangle(0, 0, 1080, 430, cobalt, { name: 'Sky' }),
    circle(540, 430, 210, chalk, { name: 'Plate' }),
    circle(540, 430, 148, '#e3d5ba', { name: 'Well' }),
    circle(540, 430, 72, ember, { name: 'Middle' }),
    text(80, 700, 920, 'Four evenings', { size: 72, fill: pine, weight: '700', align: 'center' }),
    ...evenings.flatMap(([day, name, hour], index) => {
      const y = 830 + index * 88
      return [
        line(140, y, 800, '#dccfb4'),
        text(140, y + 24, 240, day, { size: 28, fill: terracotta, weight: '500' }),
        text(400, y + 24, 400, name, { size: 28, fill: pine, weight: '600' }),
        text(800, y + 24, 140, hour, { size: 28, fill: pine, align: 'right' }),
      ]
    }),
    ...foot(pine),
  ],
}

const changed = (page: DrawnPage, leftOut: string[], added: DrawnPage['elements'] = []): DrawnPage => ({
  ...page,
  elements: [...page.elements.filter(({ name }) => !leftOut.some((left) => left === name)), ...added],
})
const oldHeadline = text(80, 96, 920, 'Autumn glazes', { size: 112, fill: pine, weight: '700' })
const smallJar = vessel('jar', 582, 1140, 389, chalk, ochre)
const firstCover = changed(cover, ['Glazes for the', 'Sun', 'Jar', 'Bowl'], [oldHeadline])
const secondCover = changed(cover, ['Glazes for the', 'Jar'], [smallJar, oldHeadline])
const thirdCover = changed(cover, ['Jar', 'Bowl'], [smallJar, vessel('bowl', 842, 1155, 202, cobalt)])

/** The poster of the season as it grew: the last version has four pages. */
export const glazeVersions = [
  [firstCover],
  [firstCover, chart],
  [secondCover, chart],
  [secondCover, chart, shelf],
  [thirdCover, chart, shelf, programme],
  [cover, chart, shelf, programme],
].map((pages) => storedPages('autumn-glazes', pages))

export const autumnGlazes = glazeVersions.at(-1) ?? []
