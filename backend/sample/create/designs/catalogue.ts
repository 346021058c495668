import { circle, colors, type Drawn, type DrawnPage, line, rectangle, text } from './drawing'
import { vessel, type VesselKind } from './vessels'

const { pine, terracotta, ember, ochre, cobalt, celadon, sand, chalk } = colors
const night = '#1f3f6e'

type Paper = { size: [width: number, height: number]; unit: 'px' | 'mm' | 'in' }
export type Looks = { ground: string; ink: string; table: string; first: string; second: string }
type Words = { title: string; line?: string }
export type Sheet = { width: number; height: number }
export type Layout = (sheet: Sheet, words: Words, looks: Looks) => Drawn[]

const papers = {
  a3: { size: [297, 420], unit: 'mm' },
  a4: { size: [210, 297], unit: 'mm' },
  letter: { size: [8.5, 11], unit: 'in' },
  poster: { size: [18, 24], unit: 'in' },
  portrait: { size: [1080, 1350], unit: 'px' },
  square: { size: [1080, 1080], unit: 'px' },
  story: { size: [1080, 1920], unit: 'px' },
  wide: { size: [1200, 900], unit: 'px' },
  banner: { size: [1200, 628], unit: 'px' },
  label: { size: [100, 60], unit: 'mm' },
  tag: { size: [50, 90], unit: 'mm' },
  slim: { size: [99, 210], unit: 'mm' },
  slides: { size: [1920, 1080], unit: 'px' },
} satisfies Record<string, Paper>

const looks = {
  sea: { ground: '#c6d3dc', ink: night, table: '#7d97a8', first: night, second: '#eef1ee' },
  autumn: { ground: sand, ink: pine, table: terracotta, first: pine, second: ember },
  forest: { ground: '#26453b', ink: chalk, table: '#1b342c', first: ochre, second: terracotta },
  rose: { ground: '#e9b9a6', ink: '#7a3524', table: '#d8927a', first: '#55624a', second: '#f5eee2' },
  moss: { ground: '#e0e4da', ink: pine, table: '#8b9482', first: ochre, second: pine },
  clay: { ground: terracotta, ink: chalk, table: '#a34a31', first: sand, second: celadon },
  lagoon: { ground: celadon, ink: '#2c4a44', table: '#2c4a44', first: chalk, second: ember },
  paper: { ground: '#f3efe6', ink: '#2b2b2b', table: '#d9cbb3', first: cobalt, second: terracotta },
} satisfies Record<string, Looks>

/** The words at the top, as wide as the page lets them be. */
function headline({ width, height }: Sheet, { title, line: small }: Words, ink: string, top = 0.07): Drawn[] {
  const size = Math.round(Math.min(width * 0.115, height * 0.105))
  const [left, lines] = [Math.round(width * 0.08), title.split('\n').length]
  const under = Math.round(height * top + size * 1.04 * lines + size * 0.3)
  return [
    text(left, Math.round(height * top), width - 2 * left, title, { size, fill: ink, weight: '700' }),
    ...(small
      ? [text(left, under, width - 2 * left, small, { size: Math.max(12, Math.round(size * 0.32)), fill: ink })]
      : []),
  ]
}

const arch: Layout = ({ width, height }, words, { ink, table, first, second }) => [
  {
    type: 'svg-path',
    name: 'Arch',
    x: width * 0.22,
    y: height * 0.36,
    width: width * 0.56,
    height: height * 0.5,
    svgPathData: 'M0 320V110a110 110 0 0 1 220 0v210z',
    svgViewBox: '0 0 220 320',
    fill: second,
  },
  rectangle(0, height * 0.86, width, height * 0.14, table, { name: 'Table' }),
  vessel('bottle', width / 2, height * 0.88, height * 0.44, first),
  ...headline({ width, height }, words, ink),
]

const sun: Layout = ({ width, height }, words, { ink, table, first, second }) => [
  circle(width * 0.64, height * 0.58, Math.min(width, height) * 0.23, second, { name: 'Sun' }),
  rectangle(0, height * 0.84, width, height * 0.16, table, { name: 'Table' }),
  vessel('vase', width * 0.3, height * 0.88, height * 0.44, first),
  vessel('bowl', width * 0.68, height * 0.89, height * 0.15, cobalt),
  ...headline({ width, height }, words, ink),
]

const plates: Layout = ({ width, height }, words, { ink, first, second }) => {
  const unit = Math.min(width, height)
  const plate = (x: number, y: number, size: number, fill: string) => [
    circle(width * x, height * y, unit * size, chalk, { name: 'Plate' }),
    circle(width * x, height * y, unit * size * 0.66, fill, { name: 'Glaze' }),
    circle(width * x, height * y, unit * size * 0.24, chalk, { name: 'Well' }),
  ]
  return [
    ...plate(0.27, 0.5, 0.18, first),
    ...plate(0.74, 0.42, 0.15, second),
    ...plate(0.66, 0.76, 0.22, celadon),
    ...plate(0.16, 0.86, 0.13, cobalt),
    ...headline({ width, height }, words, ink),
  ]
}

const morning: Layout = ({ width, height }, words, { ink, first, second }) => [
  rectangle(0, 0, width, height * 0.45, first, { name: 'Sky' }),
  circle(width / 2, height * 0.45, width * 0.28, chalk, { name: 'Plate' }),
  circle(width / 2, height * 0.45, width * 0.17, sand, { name: 'Rim' }),
  circle(width / 2, height * 0.45, width * 0.08, second, { name: 'Glaze' }),
  ...headline({ width, height }, words, ink, 0.72),
]

const sale: Layout = ({ width, height }, { title, line: small = '' }, { ink, first, second }) => {
  const size = Math.round(Math.min(width * 0.34, height * 0.26))
  return [
    text(width * 0.08, height * 0.06, width * 0.84, title, { size, fill: ink, weight: '700' }),
    text(width * 0.09, height * 0.06 + size * 1.1, width * 0.82, small, { size: Math.round(size * 0.2), fill: ink }),
    vessel('bowl', width * 0.42, height * 0.93, height * 0.22, first),
    vessel('mug', width * 0.78, height * 0.93, height * 0.2, second),
  ]
}

const row: Layout = ({ width, height }, words, { ink, table, first, second }) => {
  const kinds: VesselKind[] = ['bottle', 'jar', 'vase']
  return [
    rectangle(0, height * 0.84, width, height * 0.16, table, { name: 'Table' }),
    ...kinds.map((kind, index) =>
      vessel(
        kind,
        width * (0.25 + index * 0.25),
        height * 0.86,
        height * 0.36,
        [first, second, terracotta][index] ?? first,
      ),
    ),
    ...headline({ width, height }, words, ink),
  ]
}

const chart: Layout = ({ width, height }, words, { ink }) => {
  const glazes = [
    terracotta,
    ember,
    ochre,
    '#e2c27a',
    '#55624a',
    '#8ea27c',
    celadon,
    cobalt,
    night,
    pine,
    '#7a5545',
    '#d9cbb3',
  ]
  const side = Math.min(width * 0.19, height * 0.16)
  return [
    ...glazes.map((fill, index) =>
      rectangle(
        width * 0.08 + (index % 4) * side * 1.14,
        height * 0.4 + Math.floor(index / 4) * side * 1.14,
        side,
        side,
        fill,
        {
          name: `Glaze ${index + 1}`,
          borderRadius: Math.round(side * 0.16),
        },
      ),
    ),
    ...headline({ width, height }, words, ink),
  ]
}

const dishes = [
  ['Beetroot, goat’s cheese, hazelnut', '145'],
  ['Cod, brown butter, leek', '265'],
  ['Lamb shoulder, barley, kale', '285'],
  ['Celeriac, truffle, egg yolk', '225'],
  ['Cardamom bun, burnt cream', '115'],
]

const menu: Layout = ({ width, height }, words, { ink, first }) => {
  const size = Math.round(width * 0.034)
  return [
    ...headline({ width, height }, words, ink),
    ...dishes.flatMap(([dish = '', price = ''], index) => {
      const y = height * (0.34 + index * 0.095)
      return [
        text(width * 0.08, y, width * 0.7, dish, { size, fill: ink }),
        text(width * 0.78, y, width * 0.14, price, { size, fill: first, align: 'right' }),
        line(width * 0.08, y + size * 2, width * 0.84, first),
      ]
    }),
    vessel('bowl', width / 2, height * 0.95, height * 0.09, first),
  ]
}

const label: Layout = ({ width, height }, { title, line: small = '' }, { ground, ink, first }) => {
  const size = Math.round(Math.min(width * 0.16, height * 0.26))
  const top = height / 2 - size * 0.8
  return [
    rectangle(width * 0.05, width * 0.05, width * 0.9, height - width * 0.1, first, { name: 'Frame' }),
    rectangle(width * 0.06, width * 0.06, width * 0.88, height - width * 0.12, ground, { name: 'Paper' }),
    text(width * 0.08, top, width * 0.84, title, {
      size,
      fill: ink,
      weight: '700',
      align: 'center',
      family: 'Funnel Display',
    }),
    text(width * 0.08, top + size * 1.35, width * 0.84, small, {
      size: Math.round(size * 0.3),
      fill: first,
      align: 'center',
    }),
  ]
}

const hours = [
  ['11:00', 'Doors open, coffee'],
  ['12:30', 'Throwing on the wheel'],
  ['14:00', 'The kiln is opened'],
  ['16:00', 'Questions and cake'],
]

const programme: Layout = (sheet, words, { ink, second }) => {
  const { width, height } = sheet
  const size = Math.round(width * 0.04)
  return [
    ...headline(sheet, words, ink),
    ...hours.flatMap(([hour = '', what = ''], index) => {
      const y = height * (0.3 + index * 0.11)
      return [
        text(width * 0.08, y, width * 0.18, hour, { size, fill: second }),
        text(width * 0.28, y, width * 0.64, what, { size, fill: ink }),
      ]
    }),
  ]
}

export type CatalogueTemplate = Words & {
  name: string
  category: string
  below?: string
  paper: keyof typeof papers
  layout: Layout
  looks: Looks
  /** What follows the first page. */
  more?: (Words & { layout: Layout; looks: Looks })[]
  isDrawing?: boolean
  /** Other words by which it is found. */
  tags?: string[]
}

/** What a workspace has drawn for itself: the name, the collection, the paper, what it says, and its tags. */
const drawnInHouse = [
  ['Bottle label, blue', 'Labels', 'label', 'Cobalt', 'Bottle, 0.7 l', looks.sea, ['English']],
  ['Bottle label, green', 'Labels', 'label', 'Celadon', 'Bottle, 0.7 l', looks.lagoon, ['English']],
  ['Mug label', 'Labels', 'label', 'Ember', 'Mug, 0.3 l', looks.autumn, []],
  ['Plate label', 'Labels', 'label', 'Pine', 'Plate, 27 cm', looks.moss, []],
  ['Bowl label', 'Labels', 'label', 'Ochre', 'Bowl, 16 cm', looks.clay, []],
  ['Vase label', 'Labels', 'label', 'Sand', 'Vase, 24 cm', looks.rose, []],
  ['Fjord seconds', 'Labels', 'label', 'Seconds', 'With small marks', looks.forest, []],
  ['Christmas tag', 'Labels', 'tag', 'God jul', 'Fra oss i Oslo', looks.forest, ['Winter', 'Norsk']],
  ['Gift tag', 'Labels', 'tag', 'For you', 'From Halden', looks.rose, ['English']],
  ['Vaskelapp', 'Labels', 'tag', 'Takk', 'Tåler oppvaskmaskin', looks.paper, ['Norsk']],
  ['Care label', 'Labels', 'tag', 'Thanks', 'Safe in dishwashers', looks.paper, ['English']],
  ['Fair poster', 'Spring fair', 'a3', 'Spring\nfair', 'Booth B12', arch, looks.sea, []],
  ['Fair opening hours', 'Spring fair', 'a4', 'Open\n10 to 18', 'Booth B12', morning, looks.paper, []],
  ['Fair offer', 'Spring fair', 'a4', '15', 'per cent at the fair', sale, looks.clay, []],
  ['Fair story', 'Spring fair', 'story', 'See you\nat B12', 'Until Sunday', row, looks.sea, []],
  ['Fair programme', 'Spring fair', 'a4', 'At our\nbooth', '', programme, looks.moss, []],
  ['Retailer price list', 'Wholesale', 'a4', 'Prices\nfor shops', 'Without tax', chart, looks.paper, []],
  ['Retailer shelf card', 'Wholesale', 'slim', 'Halden', 'Made by hand in Oslo', plates, looks.moss, []],
  ['Lunch menu', 'Menus', 'slim', 'Lunch', 'Monday to Friday', menu, looks.moss, []],
  ['Sunday post', 'Posts', 'square', 'Slow\nSunday', 'The shop opens at noon', sun, looks.rose, []],
  ['Fair thank-you card', 'Labels', 'slim', 'Thank\nyou', 'It was a good spring fair', plates, looks.rose, []],
  ['Autumn sale', 'Autumn sale', 'square', 'Autumn\nsale', 'Glazes for the long evenings', sun, looks.autumn, []],
  ['Autumn sale, story', 'Autumn sale', 'story', 'Autumn\nsale', 'Glazes for the long evenings', sun, looks.autumn, []],
  [
    'Autumn sale, banner',
    'Autumn sale',
    'banner',
    'Autumn sale',
    'Glazes for the long evenings',
    sun,
    looks.autumn,
    [],
  ],
  ['Kiln notice', null, 'a4', 'The kiln\nis hot', 'Until Thursday', morning, looks.clay, []],
] as const

export const houseTemplates = drawnInHouse.map((drawn) => {
  const [name, collection, paper, title, words, ...others] = drawn
  const [layout, look, tags] = others.length === 3 ? others : ([label, ...others] as const)
  return { name, category: collection, paper, title, line: words, layout, looks: look, tags: [...tags] }
})

const pixels = { px: 1, mm: 96 / 25.4, in: 96 }

/** The pages of a template, and the size of the first one as its maker chose it. */
export function drawTemplate({ paper, more = [], ...first }: Omit<CatalogueTemplate, 'category'>) {
  const { size, unit } = papers[paper]
  const [width, height] = [Math.round(size[0] * pixels[unit]), Math.round(size[1] * pixels[unit])]
  const pages = [first, ...more].map(({ title, line: small, layout, looks: look }, index): DrawnPage => {
    const ground = { type: 'color', color: look.ground } as const
    const elements = layout({ width, height }, { title, line: small }, look)
    return { name: `Page ${index + 1}`, width, height, background: ground, elements }
  })
  return { pages, width: size[0], height: size[1], unit }
}
