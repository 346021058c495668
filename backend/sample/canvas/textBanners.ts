import { sample, sampleId } from '~/backend/server/samples/sample'
import {
  circle,
  colors,
  type Drawn,
  type DrawnPage,
  group,
  line,
  rectangle,
  storedPages,
  text,
} from '~/backend/sample/create/designs/drawing'
import { drawingOf } from '~/backend/sample/create/designs/pictureOf'
import { vessel } from '~/backend/sample/create/designs/vessels'

const { pine, terracotta, ochre, cobalt, celadon, sand, chalk } = colors

const background: DrawnPage['background'] = { type: 'color', color: chalk }
const folder = '/storage/v1/object/public/home-assets/blocks'

type Block = Omit<DrawnPage, 'background'> & { tags: string[] }

/** The goods of the price block, each on a ground of its own. */
const goods = [
  { file: 'mug', ground: '#e9b9a6', drawn: vessel('mug', 170, 260, 190, '#f5eee2', terracotta) },
  { file: 'bottle', ground: '#c6d3dc', drawn: vessel('bottle', 160, 285, 250, cobalt) },
]
const drawingOfGoods = ({ file, ground, drawn }: (typeof goods)[number]) => {
  const page = { name: file, width: 320, height: 320, background: { type: 'color' as const, color: ground } }
  const [stored] = storedPages(`goods-${file}`, [{ ...page, elements: [drawn] }])
  return stored ? drawingOf(stored) : ''
}

/** A picture cut by a circle. Its group stands at this place among the elements of its block. */
const roundPicture = (file: string, x: number, y: number, side: number, id: string): Drawn => ({
  ...group('Picture', x, y, side, side, [
    { type: 'image', name: file, x: 0, y: 0, width: side, height: side, imageSrc: `${folder}/${file}.svg` },
    circle(side / 2, side / 2, side / 2, '#ffffff', { name: 'Mask' }),
  ]),
  mask: { nodeId: `${id}-2` },
})

const blocks: Block[] = [
  {
    name: 'Price',
    width: 640,
    height: 300,
    tags: ['price', 'shop', 'offer'],
    elements: [
      group('Price', 0, 0, 640, 300, [
        rectangle(0, 0, 640, 300, sand, { name: 'Ground', borderRadius: 20 }),
        roundPicture('mug', 28, 76, 148, 'block-price-1-1-2'),
        roundPicture('bottle', 190, 76, 148, 'block-price-1-1-3'),
        text(372, 66, 250, 'Set of two', { size: 26, fill: pine }),
        text(372, 104, 250, '€ 48', { size: 84, fill: terracotta, weight: '700' }),
        text(372, 206, 250, 'Until Sunday', { size: 22, fill: pine }),
      ]),
    ],
  },
  {
    name: 'Headline',
    width: 640,
    height: 230,
    tags: ['headline', 'title'],
    elements: [
      text(0, 0, 640, 'New this week', { size: 84, fill: pine, weight: '700' }),
      line(0, 112, 120, terracotta),
      text(0, 138, 560, 'Say in two short lines what it is about\nand for whom.', { size: 28, fill: pine }),
    ],
  },
  {
    name: 'Quote',
    width: 640,
    height: 300,
    tags: ['quote', 'customer', 'review'],
    elements: [
      group('Quote', 0, 0, 640, 300, [
        rectangle(0, 0, 640, 300, pine, { name: 'Ground', borderRadius: 20 }),
        text(36, 20, 80, '“', { size: 120, fill: ochre, weight: '700' }),
        text(36, 112, 568, 'The cup I reach for\nevery morning.', { size: 44, fill: chalk, weight: '600' }),
        text(36, 230, 568, 'Name, place', { size: 22, fill: celadon }),
      ]),
    ],
  },
  {
    name: 'Date and place',
    width: 560,
    height: 180,
    tags: ['event', 'date', 'invitation'],
    elements: [
      rectangle(0, 0, 180, 180, terracotta, { name: 'Ground', borderRadius: 16 }),
      text(0, 30, 180, '14', { size: 84, fill: chalk, weight: '700', align: 'center' }),
      text(0, 124, 180, 'March', { size: 24, fill: chalk, align: 'center' }),
      text(212, 40, 348, 'Open studio', { size: 44, fill: pine, weight: '700' }),
      text(212, 98, 348, '11 to 17\nStreet 1, Town', { size: 24, fill: pine }),
    ],
  },
  {
    name: 'Three figures',
    width: 640,
    height: 150,
    tags: ['figures', 'numbers', 'facts'],
    elements: [
      ['14', 'shops', 0],
      ['1 280°', 'in the kiln', 220],
      ['100 %', 'by hand', 440],
    ].flatMap(([figure = '', words = '', x = 0]) => [
      text(Number(x), 0, 200, String(figure), { size: 60, fill: cobalt, weight: '700' }),
      text(Number(x), 76, 200, String(words), { size: 24, fill: pine }),
    ]),
  },
  {
    name: 'Button',
    width: 360,
    height: 88,
    tags: ['button', 'call to action'],
    elements: [
      group('Button', 0, 0, 360, 88, [
        rectangle(0, 0, 360, 88, cobalt, { name: 'Ground', borderRadius: 44 }),
        text(0, 24, 360, 'Order now', { size: 30, fill: '#ffffff', weight: '600', align: 'center' }),
      ]),
    ],
  },
]

const rowOf = ({ tags, ...block }: Block, sort_order: number) => ({
  id: sampleId(`Ready-made block ${block.name}`),
  name: block.name,
  width: block.width,
  height: block.height,
  tags,
  sort_order,
  content: storedPages(`block-${block.name.toLowerCase()}`, [{ ...block, background }])[0]?.elements ?? [],
})

export default sample({
  rows: () => ({ stock_text_banners: blocks.map(rowOf) }),
  files: () =>
    goods.map((one) => ({
      bucket: 'home-assets',
      name: `blocks/${one.file}.svg`,
      type: 'image/svg+xml',
      content: drawingOfGoods(one),
      by: sampleId('Maya Okafor'),
    })),
})
