import { havnMenuCard } from '~/backend/sample/create/designs/havnMenuCard'
import { pictureOf } from '~/backend/sample/create/designs/pictureOf'
import { halden, sampleId, type SampleFile } from '~/backend/server/samples/sample'

const [width, height] = [3000, 2400]
const mug = { x: 950, y: 820, width: 1000, height: 960 }
/** How far rim and foot bend, as the mug is seen from a little above. */
const bend = 90
const [left, right, foot] = [mug.x, mug.x + mug.width, mug.y + mug.height]

const card = { name: 'Havn menu card', width: 1240, height: 1754 }
const cardDrawing = decodeURIComponent((pictureOf(havnMenuCard[0]) ?? '').replace(/^[^,]*,/, ''))
const cardLines = cardDrawing.replace(/^<svg[^>]*>/, '').replace(/<\/svg>$/, '')

/** Where a share of the way around the mug is seen: aside, and how near it is. */
function aroundMug(share: number) {
  const [half, angle] = [75, (2 * share - 1) * 75].map((degrees) => (degrees * Math.PI) / 180)
  const near = (Math.cos(angle ?? 0) - Math.cos(half ?? 0)) / (1 - Math.cos(half ?? 0))
  const aside = (Math.sin(angle ?? 0) / Math.sin(half ?? 1)) * (1 + near / 4)
  return { x: mug.x + (mug.width / 2) * (1 + aside), near }
}

/** The card keeps off rim and foot. */
const print = { y: mug.y + 67, height: mug.height - 134 }
const strips = 48
const overlap = 8
/** The part of the way around that the card takes, in its proportions. */
const taken = (card.width / card.height / 1.69) * (print.height / mug.width)

/** The card as it lies on the mug, in strips. Each is drawn as a whole, or what lies below would shine through its edges. */
const wrapped = Array.from({ length: strips }, (_, at) => {
  const [from, to] = [at, at + 1].map((edge) => aroundMug(0.5 + (edge / strips - 0.5) * taken))
  if (!from || !to) return ''
  const high = (print.height * (1 + from.near * 0.12)) / 1.12
  const y = print.y + (print.height - high) / 2 + bend * from.near
  const wide = to.x - from.x
  // Each lies a little over the next one, or lines would be seen between them.
  const more = at < strips - 1 ? overlap : 0
  const part = `${((at * card.width) / strips).toFixed(1)} 0 ${((card.width / strips) * (1 + more / wide)).toFixed(1)} ${card.height}`
  return `<svg x="${from.x.toFixed(1)}" y="${y.toFixed(1)}" width="${(wide + more).toFixed(1)}" height="${high.toFixed(1)}" viewBox="${part}" preserveAspectRatio="none"><use href="#card" opacity=".999"/></svg>`
}).join('')

const [first, last] = [aroundMug(0.5 - taken / 2), aroundMug(0.5 + taken / 2)]
const label = {
  x: Math.floor(first.x),
  y: print.y,
  width: Math.ceil(last.x - first.x) + 2,
  height: print.height + bend + 2,
}

const shade = (id: string, ...stops: string[]) =>
  `<linearGradient id="${id}">${stops.map((color, at) => `<stop offset="${at / (stops.length - 1)}" stop-color="${color}"/>`).join('')}</linearGradient>`

type Drawn = { name: string; x: number; y: number; width: number; height: number; drawing: string; more?: object }

const fileOf = (name: string) => `${halden}/photo-layers/${sampleId(`Mug for Havn, ${name}`)}.svg`
const addressOf = (name: string) => `/storage/v1/object/public/photo-layers/${fileOf(name)}`

const share = (x: number, y: number) => ({ x: (x - label.x) / label.width, y: (y - label.y) / label.height })

/** From the top, as in the list of layers. */
const layers: Drawn[] = [
  {
    name: card.name,
    ...label,
    drawing: `<defs><svg id="card" width="${card.width}" height="${card.height}" viewBox="0 0 ${card.width} ${card.height}">${cardLines}</svg></defs>${wrapped}`,
    more: {
      fitted: {
        projection: 'tube',
        bulge: Math.round((bend / mug.width / 0.35) * 100),
        rounding: 0,
        light: 42,
        box: { turn: 35, tilt: 20, depth: 100 },
        faces: {},
        corners: [
          share(left, print.y),
          share(right, print.y),
          share(right, print.y + print.height),
          share(left, print.y + print.height),
        ],
        artwork: { ...card, src: addressOf('card'), design: { id: sampleId(card.name), version: null } },
      },
    },
  },
  {
    name: 'Mug',
    x: 940,
    y: 720,
    width: 1420,
    height: 1170,
    drawing: `<defs>${shade('mug', '#e3d8c6', '#f4ede1', '#efe7d9', '#d8ccb8')}${shade('in', '#a99c87', '#cdc1ad')}</defs><path d="M1930 1020h150a190 190 0 0 1 190 190v140a190 190 0 0 1-190 190h-150" fill="none" stroke="#ddd2bf" stroke-width="110"/><path d="M${left} ${mug.y}V${foot}a500 ${bend} 0 0 0 1000 0V${mug.y}z" fill="url(#mug)"/><ellipse cx="1450" cy="${mug.y}" rx="500" ry="${bend}" fill="#f7f1e7"/><ellipse cx="1450" cy="${mug.y + 6}" rx="466" ry="${bend - 18}" fill="url(#in)"/>`,
  },
  {
    name: 'Shadow',
    x: 760,
    y: 1700,
    width: 1700,
    height: 300,
    drawing: '<ellipse cx="1560" cy="1850" rx="720" ry="95" fill="#5b4636"/>',
    more: { blendMode: 'multiply', opacity: 0.45, effects: { blur: { enabled: true, radius: 20 } } },
  },
  {
    name: 'Table',
    x: 0,
    y: 1560,
    width,
    height: 840,
    drawing: '<path d="M0 1560h3000v840H0z" fill="#b98a5e"/><path d="M0 1560h3000v26H0z" fill="#cfa176"/>',
  },
  {
    name: 'Wall',
    x: 0,
    y: 0,
    width,
    height,
    drawing: `<defs>${shade('wall', '#8fa79f', '#a9beb6')}</defs><path d="M0 0h3000v2400H0z" fill="url(#wall)"/>`,
  },
]

const svgOf = ({ x, y, width: wide, height: high, drawing }: Omit<Drawn, 'name'>) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${wide}" height="${high}" viewBox="${x} ${y} ${wide} ${high}">${drawing}</svg>`

/** A photo with a design that lies on a mug, as its editor stores it. */
export const mugForHavn = {
  pages: [
    {
      _type: 'photo-editor-v1',
      width,
      height,
      dpi: 300,
      layers: layers.map(({ name, x, y, width: wide, height: high, more }) => ({
        id: sampleId(`Mug for Havn, layer ${name}`),
        name,
        type: 'raster-layer',
        visible: true,
        opacity: 1,
        blendMode: 'normal',
        bounds: { x, y, width: wide, height: high },
        src: addressOf(name),
        ...more,
      })),
    },
  ],
}

const file = (name: string, content: string): SampleFile => ({
  bucket: 'photo-layers',
  name: fileOf(name),
  type: 'image/svg+xml',
  content,
  by: sampleId('Freya Holm'),
})

export const mugForHavnFiles: SampleFile[] = [
  ...layers.map((layer) => file(layer.name, svgOf(layer))),
  file('card', svgOf({ x: 0, y: 0, width: card.width, height: card.height, drawing: cardLines })),
]

/** The same as lists show it. */
export const mugForHavnPicture = `data:image/svg+xml,${encodeURIComponent(
  svgOf({
    x: 0,
    y: 0,
    width,
    height,
    drawing: layers
      .toReversed()
      .map(({ drawing, more }) => `<g opacity="${more && 'opacity' in more ? 0.4 : 1}">${drawing}</g>`)
      .join(''),
  }),
)}`
