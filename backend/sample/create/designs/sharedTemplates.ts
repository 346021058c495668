import type { CatalogueTemplate, Layout, Looks, Sheet } from './catalogue'
import { circle, colors, type Drawn, line, rectangle, text } from './drawing'

const { pine, terracotta, ember, ochre, cobalt, celadon, sand, chalk } = colors
const night = '#1f3f6e'

const looks = {
  sea: { ground: '#c6d3dc', ink: night, table: night, first: '#7d97a8', second: '#eef1ee' },
  autumn: { ground: sand, ink: pine, table: pine, first: terracotta, second: ember },
  forest: { ground: '#26453b', ink: chalk, table: '#1b342c', first: ochre, second: '#5f7f6c' },
  rose: { ground: '#f0cfc0', ink: '#7a3524', table: '#7a3524', first: '#d8927a', second: '#f5eee2' },
  moss: { ground: '#e0e4da', ink: pine, table: pine, first: '#8b9482', second: ochre },
  clay: { ground: terracotta, ink: chalk, table: '#8a3d28', first: '#d98a6f', second: sand },
  paper: { ground: '#f3efe6', ink: '#2b2b2b', table: '#2b2b2b', first: cobalt, second: '#d9cbb3' },
  plain: { ground: '#ffffff', ink: '#1f2a37', table: '#1f2a37', first: cobalt, second: '#dbe4f0' },
  night: { ground: '#16243a', ink: '#f4f6f8', table: '#0e1828', first: celadon, second: '#33507a' },
} satisfies Record<string, Looks>

/** What people say before they begin, by the words that stand there until then. */
const asks = (name: string, mergeTag: string) => ({ name, mergeTag, mergeField: 'text' })
/** What follows the company says itself. */
const follows = (companyField: string, words: string) => ({ companyField, brandAssetSnapshot: words })

/** Who sends it, in a band below. */
function sender({ width, height }: Sheet, { table }: Looks): Drawn[] {
  const high = Math.round(Math.min(height * 0.075, width * 0.13))
  const size = Math.max(9, Math.round(high * 0.3))
  const [left, top] = [Math.round(width * 0.08), Math.round(height - high / 2 - size * 0.7)]
  const look = { size: Math.min(size, 39), fill: '#ffffff' }
  return [
    rectangle(0, height - high, width, high, table, { name: 'Band' }),
    text(left, top, width * 0.5, 'Your company', { ...look, weight: '600', ...follows('legal_name', 'Your company') }),
    text(width * 0.5, top, width * 0.42, 'your-company.com', {
      ...look,
      align: 'right',
      ...follows('website', 'your-company.com'),
    }),
  ]
}

const headlineSize = ({ width, height }: Sheet) => Math.round(Math.min(width * 0.118, height * 0.1))

function headline(sheet: Sheet, { title, line: small }: Parameters<Layout>[1], ink: string, top = 0.08): Drawn[] {
  const { width, height } = sheet
  const size = headlineSize(sheet)
  const left = Math.round(width * 0.08)
  const under = Math.round(height * top + size * 1.04 * title.split('\n').length + size * 0.35)
  return [
    text(left, Math.round(height * top), width - 2 * left, title, {
      size,
      fill: ink,
      weight: '700',
      ...asks('Headline', 'headline'),
    }),
    ...(small
      ? [
          text(left, under, width - 2 * left, small, {
            size: Math.max(12, Math.round(size * 0.34)),
            fill: ink,
            ...asks('When and where', 'details'),
          }),
        ]
      : []),
  ]
}

type Box = Pick<Drawn, 'x' | 'y' | 'width' | 'height'>

const path = (name: string, svgPathData: string, fill: string, box: Box, svgViewBox = '0 0 100 100'): Drawn => ({
  type: 'svg-path',
  name,
  ...box,
  svgPathData,
  svgViewBox,
  fill,
})

/** A large sun that goes down behind two hills. */
const hills: Layout = (sheet, words, look) => {
  const { width, height } = sheet
  const box = { x: 0, width }
  return [
    circle(width * 0.66, height * 0.66, Math.min(width, height) * 0.26, look.second, { name: 'Sun' }),
    path('Hill', 'M0 100V46C18 20 36 18 56 40S88 62 100 44V100z', look.first, {
      ...box,
      y: height * 0.58,
      height: height * 0.42,
    }),
    path('Nearer hill', 'M0 100V70C22 40 46 44 66 66S90 84 100 78V100z', look.table, {
      ...box,
      y: height * 0.62,
      height: height * 0.38,
    }),
    ...headline(sheet, words, look.ink),
    ...sender(sheet, look),
  ]
}

/** Tiles with quarters of circles, which turn from one to the next. */
const tiles: Layout = (sheet, words, look) => {
  const { width, height } = sheet
  const inRow = width > height ? 6 : 4
  const side = width / inRow
  const rows = Math.max(1, Math.floor((height * 0.42) / side))
  const top = height * 0.925 - rows * side
  const quarters = ['M0 0H100A100 100 0 0 1 0 100z', 'M100 0V100A100 100 0 0 1 0 0z', 'M100 100H0A100 100 0 0 1 100 0z']
  const paints = [look.first, look.second, look.table]
  return [
    ...Array.from({ length: rows * inRow }, (_, index) => {
      const box = { x: (index % inRow) * side, y: top + Math.floor(index / inRow) * side, width: side, height: side }
      const turn = index + Math.floor(index / inRow)
      return path(`Tile ${index + 1}`, quarters[turn % 3] ?? '', paints[(turn * 2) % 3] ?? look.first, box)
    }),
    ...headline(sheet, words, look.ink),
    ...sender(sheet, look),
  ]
}

/** One arch within the other, as a door. */
const door: Layout = (sheet, words, look) => {
  const { width, height } = sheet
  const arch = (share: number, fill: string, name: string) => {
    const wide = Math.min(width * 0.64, height * 0.52) * share
    const high = Math.min(height * 0.5, wide * 1.35)
    const box = { x: width / 2 - wide / 2, y: height * 0.93 - high, width: wide, height: high }
    return path(name, 'M0 100V37A50 37 0 0 1 100 37V100z', fill, box)
  }
  return [
    arch(1, look.first, 'Arch'),
    arch(0.7, look.second, 'Inner arch'),
    arch(0.4, look.table, 'Door'),
    ...headline(sheet, words, look.ink),
    ...sender(sheet, look),
  ]
}

/** A figure that is read from across the street. */
const figure: Layout = (sheet, { title, line: small = '' }, look) => {
  const { width, height } = sheet
  // "50 %" stays in one line.
  const size = Math.round(Math.min(width * 0.34, height * 0.3))
  const middle = height * 0.42
  return [
    circle(width / 2, middle, Math.min(width * 0.42, height * 0.3), look.first, { name: 'Circle' }),
    text(width * 0.08, middle - size * 0.56, width * 0.84, title, {
      size,
      fill: look.ink,
      weight: '700',
      align: 'center',
      ...asks('How much off', 'figure'),
    }),
    text(width * 0.08, middle + Math.min(width * 0.42, height * 0.3) + height * 0.04, width * 0.84, small, {
      size: Math.max(14, Math.round(size * 0.17)),
      fill: look.ink,
      align: 'center',
      ...asks('On what, and until when', 'details'),
    }),
    ...sender(sheet, look),
  ]
}

/** Stripes that become narrower, for what is short-lived. */
const stripes: Layout = (sheet, words, look) => {
  const { width, height } = sheet
  const paints = [look.first, look.second, look.table]
  return [
    ...Array.from({ length: 7 }, (_, index) => {
      const y = height * (0.5 + index * 0.062)
      return rectangle(0, y, width * (1 - index * 0.11), height * 0.05, paints[index % 3] ?? look.first, {
        name: `Stripe ${index + 1}`,
      })
    }),
    ...headline(sheet, words, look.ink),
    ...sender(sheet, look),
  ]
}

const offers = [
  ['Soup of the day, bread', '95'],
  ['Large salad, nuts, cheese', '145'],
  ['Pasta, tomato, basil', '165'],
  ['Homemade cake', '75'],
  ['Coffee or tea', '42'],
]
const services = [
  ['First meeting, half an hour', 'Free of charge'],
  ['Consultation, one hour', '950'],
  ['Half a day', '3 600'],
  ['A whole day', '6 900'],
  ['Service agreement, a month', '2 400'],
]

/** Names and prices, each of which somebody fills in. */
const priceList =
  (rows: string[][]): Layout =>
  (sheet, words, look) => {
    const { width, height } = sheet
    const size = Math.min(39, Math.round(Math.min(width * 0.036, height * 0.026)))
    return [
      ...headline(sheet, words, look.ink, 0.06),
      ...rows.flatMap(([name = '', price = ''], index) => {
        const y = height * (0.36 + index * 0.1)
        const number = index + 1
        return [
          text(width * 0.08, y, width * 0.64, name, {
            size,
            fill: look.ink,
            ...asks(`Line ${number}`, `line_${number}`),
          }),
          text(width * 0.74, y, width * 0.18, price, {
            size,
            fill: look.ink,
            weight: '600',
            align: 'right',
            ...asks(`Price ${number}`, `price_${number}`),
          }),
          line(width * 0.08, y + size * 2.1, width * 0.84, look.first),
        ]
      }),
      ...sender(sheet, look),
    ]
  }

const hours = [
  ['10:00', 'Doors open, coffee'],
  ['11:00', 'A look behind the scenes'],
  ['13:00', 'Questions and answers'],
  ['15:00', 'Cake for everybody'],
]

const programme: Layout = (sheet, words, look) => {
  const { width, height } = sheet
  const size = Math.min(39, Math.round(width * 0.038))
  return [
    ...headline(sheet, words, look.ink).slice(0, 1),
    ...hours.flatMap(([hour = '', what = ''], index) => {
      const y = height * (0.32 + index * 0.11)
      const number = index + 1
      return [
        text(width * 0.08, y, width * 0.18, hour, {
          size,
          fill: look.ink,
          weight: '600',
          ...asks(`Time ${number}`, `time_${number}`),
        }),
        text(width * 0.28, y, width * 0.64, what, {
          size,
          fill: look.ink,
          ...asks(`Point ${number}`, `point_${number}`),
        }),
        line(width * 0.08, y + size * 2, width * 0.84, look.first),
      ]
    }),
    ...sender(sheet, look),
  ]
}

const label: Layout = ({ width, height }, { title, line: small = '' }, { ground, ink, first }) => {
  const size = Math.round(Math.min(width * 0.15, height * 0.24))
  const [edge, top] = [Math.min(width, height) * 0.06, height / 2 - size * 0.95]
  const frame = (inset: number, fill: string, name: string) =>
    rectangle(inset, inset, width - 2 * inset, height - 2 * inset, fill, { name })
  const centred = { align: 'center' }
  return [
    frame(edge, first, 'Frame'),
    frame(edge * 1.2, ground, 'Paper'),
    text(width * 0.1, top, width * 0.8, title, {
      ...centred,
      size,
      fill: ink,
      weight: '700',
      family: 'Funnel Display',
      // A "Name" would be that of the person who fills it in.
      ...asks('Text on the label', 'title'),
    }),
    text(width * 0.1, top + size * 1.35, width * 0.8, small, {
      ...centred,
      size: Math.max(9, Math.round(size * 0.3)),
      fill: ink,
      ...asks('Details', 'details'),
    }),
    text(width * 0.1, height - edge * 2.6, width * 0.8, 'Your company', {
      ...centred,
      size: Math.max(8, Math.round(size * 0.24)),
      fill: ink,
      ...follows('legal_name', 'Your company'),
    }),
  ]
}

const slideNote = { size: 38, lineHeight: 1.4 }
/** What stands on every page of a presentation but the first and the last. */
const slideFoot = ({ ink, first }: Looks): Drawn[] => [
  rectangle(120, 1000, 64, 6, first, { name: 'Mark' }),
  text(210, 984, 900, 'Your company', { size: 26, fill: ink, ...follows('legal_name', 'Your company') }),
]
const slideTitle = (words: string, { ink }: Looks, width = 1680) =>
  text(120, 120, width, words, { size: 84, fill: ink, weight: '700' })

const cover: Layout = (_sheet, { title, line: small = '' }, look) => [
  circle(1560, 300, 420, look.first, { name: 'Circle' }),
  circle(1780, 820, 300, look.second, { name: 'Smaller circle' }),
  text(120, 340, 1180, title, { size: 132, fill: look.ink, weight: '700', ...asks('Title', 'title') }),
  text(120, 680, 1000, small, { ...slideNote, fill: look.ink, ...asks('Below the title', 'details') }),
  text(120, 960, 600, 'Your name', { size: 32, fill: look.ink, ...asks('Your name', 'full_name') }),
  text(760, 960, 540, 'Your company', { size: 32, fill: look.ink, ...follows('legal_name', 'Your company') }),
]

const chapter: Layout = (_sheet, { title, line: small = '' }, look) => [
  rectangle(0, 0, 640, 1080, look.first, { name: 'Side' }),
  text(120, 380, 420, '1', { size: 320, fill: look.ground, weight: '700' }),
  text(760, 420, 1040, title, { size: 104, fill: look.ink, weight: '700' }),
  text(760, 660, 1000, small, { ...slideNote, fill: look.ink }),
]

const points: Layout = (_sheet, { title }, look) => [
  slideTitle(title, look),
  ...['What it is about', 'Why it matters now', 'What we propose'].flatMap((words, index) => {
    const y = 340 + index * 200
    return [
      circle(150, y + 36, 30, look.first, { name: `Point ${index + 1}` }),
      text(230, y, 1500, words, { size: 46, fill: look.ink, weight: '600' }),
      text(230, y + 68, 1500, 'One sentence in plain words.', { size: 34, fill: look.ink }),
    ]
  }),
  ...slideFoot(look),
]

const beside: Layout = (_sheet, { title, line: small = '' }, look) => [
  {
    type: 'clip-frame',
    x: 1020,
    y: 0,
    width: 900,
    height: 1080,
    clipFrameConfig: { shape: 'rectangle', imageObjectFit: 'cover', placeholderFill: look.second },
    name: 'Image',
    mergeTag: 'picture',
    mergeField: 'imageSrc',
  },
  slideTitle(title, look, 820),
  text(120, 420, 780, small, { ...slideNote, fill: look.ink }),
  ...slideFoot(look),
]

const figures: Layout = (_sheet, { title }, look) => [
  slideTitle(title, look),
  ...[
    ['48 %', 'more customers than last year'],
    ['3 days', 'from the order to the door'],
    ['9 of 10', 'come back within a year'],
  ].flatMap(([value = '', what = ''], index) => {
    const x = 120 + index * 580
    return [
      rectangle(x, 380, 500, 8, look.first, { name: `Line ${index + 1}` }),
      text(x, 430, 520, value, { size: 128, fill: look.ink, weight: '700' }),
      text(x, 610, 480, what, { size: 36, fill: look.ink }),
    ]
  }),
  ...slideFoot(look),
]

const end: Layout = (_sheet, { title }, look) => [
  circle(360, 900, 420, look.first, { name: 'Circle' }),
  text(820, 340, 980, title, { size: 132, fill: look.ink, weight: '700' }),
  text(820, 620, 900, 'Your company', { ...slideNote, fill: look.ink, ...follows('legal_name', 'Your company') }),
  text(820, 690, 900, 'hello@your-company.com', {
    ...slideNote,
    fill: look.ink,
    ...follows('email', 'hello@your-company.com'),
  }),
  text(820, 760, 900, 'your-company.com', { ...slideNote, fill: look.ink, ...follows('website', 'your-company.com') }),
]

const presentation = (name: string, look: Looks): CatalogueTemplate => ({
  name,
  category: 'presentation',
  paper: 'slides',
  tags: ['presentation', 'slides', 'deck', 'pitch'],
  title: 'Title of your\npresentation',
  line: 'Who it is for, and the date',
  layout: cover,
  looks: look,
  more: [
    { title: 'The first part', line: 'What it is about, in one sentence.', layout: chapter, looks: look },
    { title: 'Three points', layout: points, looks: look },
    {
      title: 'Let a photo\nspeak',
      line: 'Say what people see here, and what it means for them.',
      layout: beside,
      looks: look,
    },
    { title: 'In figures', layout: figures, looks: look },
    { title: 'Thank you', layout: end, looks: look },
  ],
})

const theDay = { title: 'The day', layout: programme, looks: looks.night }

/** What everybody finds: for any shop, café or office. */
export const catalogue: CatalogueTemplate[] = [
  ...(
    [
      ['Open day', 'events', 'a3', 'Come and\nsee us', 'Saturday 6 June, 10 to 16', door, looks.sea, [theDay]],
      ['Summer party', 'events', 'poster', 'Summer\nparty', 'Friday 19 June, from six', hills, looks.forest],
      ['New season', 'openings', 'a4', 'Autumn\nis here', 'New with us from 1 September', hills, looks.autumn],
      ['We open', 'openings', 'a4', 'We open\non Friday', 'Coffee is on us until noon', tiles, looks.paper],
      ['Evening course', 'courses', 'letter', 'Evening\ncourse', 'Tuesdays, 18 to 20', stripes, looks.moss, [theDay]],
      ['For children', 'courses', 'a4', 'For\nchildren', 'Every Saturday at eleven', tiles, looks.rose],
      ['Sale', 'sales', 'a3', '20 %', 'off everything, until Sunday', figure, looks.clay],
      ['Last days', 'sales', 'poster', '50 %', 'off what is left, only this week', figure, looks.night],
      ['We are hiring', 'openings', 'a4', 'We are\nhiring', 'Ask us, or write to us', door, looks.plain],
    ] as const
  ).map(([name, below, paper, title, words, layout, look, more]) => {
    return { name, category: 'poster', below, paper, title, line: words, layout, looks: look, more: more && [...more] }
  }),
  ...(
    [
      [
        'Open on the weekend',
        'posts',
        'square',
        'Open all\nweekend',
        'Saturday and Sunday from ten',
        hills,
        looks.rose,
      ],
      ['New with us', 'posts', 'portrait', 'New\nwith us', 'Come and have a look', door, looks.autumn],
      ['What customers say', 'posts', 'square', '“We come\nback each time”', 'A customer', tiles, looks.paper],
      ['Thank you for this year', 'posts', 'wide', 'Thank you\nfor this year', 'See you in January', hills, looks.sea],
      ['A day with us', 'stories', 'story', 'A day\nwith us', 'From the first coffee on', stripes, looks.moss],
      ['Question of the day', 'stories', 'story', 'Ask us\nanything', 'We answer tonight', tiles, looks.night],
      ['Sale story', 'stories', 'story', '30 %', 'today only', figure, looks.clay],
    ] as const
  ).map(([name, below, paper, title, words, layout, look]) => {
    return { name, category: 'social', below, paper, title, line: words, layout, looks: look }
  }),
  ...(
    [
      ['Menu of the day', 'a4', 'Today', 'Served from eleven to three', priceList(offers), looks.paper],
      ['Lunch card', 'slim', 'Lunch', 'Monday to Friday', priceList(offers), looks.moss],
      ['Price list', 'letter', 'Prices', 'Without tax', priceList(services), looks.plain],
      ['Evening menu', 'a3', 'This\nevening', 'Served at seven', priceList(offers), looks.forest],
    ] as const
  ).map(([name, paper, title, words, layout, look]) => {
    return { name, category: 'menu', below: 'Shops and cafés', paper, title, line: words, layout, looks: look }
  }),
  ...(
    [
      ['Jar label', 'label', 'Honey', 'Summer flowers, 350 g', looks.autumn],
      ['Parcel label', 'label', 'Fragile', 'This side up', looks.rose],
      ['Price tag', 'tag', '290', 'Small cup', looks.paper],
      ['Thank-you tag', 'tag', 'Thank you', 'See you soon', looks.sea],
      ['Old seal', 'square', 'Since 1984', 'Made by hand', looks.moss],
    ] as const
  ).map(([name, paper, title, words, look]) => {
    const isDrawing = name === 'Old seal'
    return { name, category: 'label', paper, title, line: words, layout: label, looks: look, isDrawing }
  }),
  presentation('Plain presentation', looks.plain),
  presentation('Warm presentation', looks.autumn),
  presentation('Dark presentation', looks.night),
]
