import { outlined } from '~/backend/sample/create/designs/outlined'
import { vessels } from '~/backend/sample/create/designs/vessels'
import { halden, sampleId, type SampleFile } from '~/backend/server/samples/sample'

type Box = { x: number; y: number; width: number; height: number }

/** A layer in flat colours, drawn in the measures of the photo, and where it lies there. */
type Drawn = Box & { name: string; drawing: string; more?: object }

const [width, height] = [6000, 4000]
const foot = 3750
const scale = 14
const { bottle } = vessels
/** Where the bottle stands, and its middle. */
const body = { x: 3560, y: foot - 220 * scale, width: 108 * scale, height: 220 * scale }
const inBottle = (path: string, fill: string) =>
  `<path transform="translate(${body.x} ${body.y}) scale(${scale}) translate(-46 -10)" fill="${fill}" d="${path}"/>`

const waves = Array.from({ length: 30 }, (_, at) => {
  const [x, y] = [(at % 15) * 400 + (at < 15 ? 0 : 200), at < 15 ? 3700 : 3980]
  return `<path d="M${x} ${y}a180 180 0 0 1 360 0M${x + 60} ${y}a120 120 0 0 1 240 0" fill="none" stroke="#a9bac4" stroke-width="26"/>`
}).join('')

const box = (x: number, y: number, wide: number, high: number): Box => ({ x, y, width: wide, height: high })
const whole = box(0, 0, width, height)

/** A little more contrast. */
const curve = [
  [0, 0],
  [68, 53],
  [182, 204],
  [255, 255],
]

const words = (text: string, y: number) =>
  outlined(text, { x: 480, y, family: 'Funnel Display', size: 620, fill: '#1f3f6e' })

/** From the top, as in the list of layers. */
const layers: (Drawn | { name: string; members: Drawn[] })[] = [
  {
    name: 'Cobalt, cone 6',
    ...box(476, 717.5, 2135, 1400),
    drawing: words('Cobalt,', 1300) + words('cone 6', 2000),
    more: {
      type: 'text',
      src: undefined,
      textData: {
        content: 'Cobalt,\ncone 6',
        fontFamily: 'Funnel Display',
        fontSize: 620,
        lineHeight: 1.129,
        color: '#1f3f6e',
        alignment: 'left',
        bold: true,
        autoWidth: true,
      },
    },
  },
  {
    name: 'Rule',
    ...box(480, 2340, 700, 40),
    drawing: '<path d="M480 2340h700v40H480z" fill="#b9563a"/>',
  },
  {
    name: 'Highlight',
    ...box(3660, 1900, 360, 900),
    drawing:
      '<path d="M3930 1980c-130 210-190 380-190 720" fill="none" stroke="#7ea2d8" stroke-width="84" stroke-linecap="round"/>',
    more: { blendMode: 'screen', clippingMask: true },
  },
  {
    name: 'Half in the shade',
    ...body,
    drawing: inBottle(bottle.half, '#12264a'),
    more: { opacity: 0.45, clippingMask: true },
  },
  {
    name: 'Curves',
    ...whole,
    drawing: '',
    more: {
      type: 'adjustment-layer',
      src: undefined,
      clippingMask: true,
      adjustmentType: 'curves',
      adjustments: [{ type: 'curves', enabled: true, config: { rgb: curve } }],
    },
  },
  { name: 'Bottle', ...body, drawing: inBottle(bottle.body.path, '#1f4a8e') },
  {
    name: 'Shadow',
    ...box(3300, 3560, 2000, 400),
    drawing: '<ellipse cx="4300" cy="3760" rx="860" ry="110" fill="#33485a"/>',
    more: { blendMode: 'multiply', opacity: 0.5, effects: { blur: { enabled: true, radius: 18 } } },
  },
  {
    name: 'Table',
    members: [
      { name: 'Tile pattern', ...box(0, 3400, width, 600), drawing: waves, more: { opacity: 0.7 } },
      { name: 'Top', ...box(0, 3320, width, 680), drawing: '<path d="M0 3320h6000v680H0z" fill="#7d97a8"/>' },
    ],
  },
  {
    name: 'Arch',
    ...box(3000, 400, 2640, 2920),
    drawing: '<path d="M3000 3320V1720a1320 1320 0 0 1 2640 0v1600z" fill="#eef1ee"/>',
  },
  {
    name: 'Light',
    ...whole,
    drawing:
      '<defs><linearGradient id="l" x2="1" y2="1"><stop stop-color="#fff" stop-opacity=".5"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></linearGradient></defs><path d="M0 0h6000v4000H0z" fill="url(#l)"/>',
    more: { blendMode: 'soft-light' },
  },
  { name: 'Background', ...whole, drawing: '<path d="M0 0h6000v4000H0z" fill="#c6d3dc"/>' },
]

const fileOf = (name: string) => `${halden}/photo-layers/${sampleId(`Cobalt bottle, ${name}`)}.svg`

const boundsOf = ({ x, y, width: wide, height: high }: Box): Box => ({ x, y, width: wide, height: high })

const common = { visible: true, opacity: 1, blendMode: 'normal' }

const layerOf = (drawn: Drawn) => ({
  id: sampleId(`Cobalt bottle, layer ${drawn.name}`),
  name: drawn.name,
  type: 'raster-layer',
  ...common,
  bounds: boundsOf(drawn),
  src: `/storage/v1/object/public/photo-layers/${fileOf(drawn.name)}`,
  ...drawn.more,
})

/** The photo as its editor stores it. */
export const cobaltBottle = {
  pages: [
    {
      _type: 'photo-editor-v1',
      width,
      height,
      dpi: 300,
      layers: layers.map((layer) =>
        'members' in layer
          ? {
              id: sampleId(`Cobalt bottle, layer ${layer.name}`),
              name: layer.name,
              type: 'group',
              ...common,
              bounds: box(0, 3320, width, 680),
              children: layer.members.map(layerOf),
            }
          : layerOf(layer),
      ),
    },
  ],
}

export const cobaltBottleFiles: SampleFile[] = layers
  .flatMap((layer) => ('members' in layer ? layer.members : [layer]))
  // Texts and adjustments have no pixels of their own.
  .filter(({ more }) => !more || !('src' in more))
  .map(({ name, x, y, width: wide, height: high, drawing }) => ({
    bucket: 'photo-layers',
    name: fileOf(name),
    type: 'image/svg+xml',
    content: `<svg xmlns="http://www.w3.org/2000/svg" width="${wide}" height="${high}" viewBox="${x} ${y} ${wide} ${high}">${drawing}</svg>`,
    by: sampleId('Freya Holm'),
  }))

/** The same as lists show it. */
export const cobaltBottlePicture = `data:image/svg+xml,${encodeURIComponent(
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}">${layers
    .flatMap((layer) => ('members' in layer ? layer.members : [layer]))
    .toReversed()
    .map(({ drawing, more }) => {
      const { opacity = 1 } = (more ?? {}) as { opacity?: number }
      return `<g opacity="${opacity}">${drawing}</g>`
    })
    .join('')}</svg>`,
)}`
