import { type Drawn, group } from './drawing'

type Shape = { x: number; y: number; width: number; height: number; path: string }
type Vessel = { body: Shape; half: string; band?: string; handle?: string }

export const vessels = {
  vase: {
    body: {
      x: 60,
      y: 0,
      width: 80,
      height: 230,
      path: 'M72 0h56c6 0 8 6 6 12-8 24-10 44-6 70 6 40 12 60 12 92 0 36-14 56-40 56s-40-20-40-56c0-32 6-52 12-92 4-26 2-46-6-70-2-6 0-12 6-12z',
    },
    half: 'M100 0h28c6 0 8 6 6 12-8 24-10 44-6 70 6 40 12 60 12 92 0 36-14 56-40 56z',
  },
  jar: {
    body: {
      x: 28,
      y: 60,
      width: 144,
      height: 170,
      path: 'M62 60h76c4 0 6 4 4 8l-6 10c24 18 36 44 36 74 0 46-26 78-72 78s-72-32-72-78c0-30 12-56 36-74l-6-10c-2-4 0-8 4-8z',
    },
    half: 'M100 60h38c4 0 6 4 4 8l-6 10c24 18 36 44 36 74 0 46-26 78-72 78z',
    band: 'M33.1 120H166.9C170.3 130 172 140.7 172 152C172 156.8 171.7 161.5 171.1 166H28.9C28.3 161.5 28 156.8 28 152C28 140.7 29.7 130 33.1 120Z',
  },
  bowl: {
    body: {
      x: 14,
      y: 130,
      width: 172,
      height: 100,
      path: 'M14 130h172c0 46-28 78-62 90v10H76v-10c-34-12-62-44-62-90z',
    },
    half: 'M100 130h86c0 46-28 78-62 90v10h-24z',
  },
  bottle: {
    body: {
      x: 46,
      y: 10,
      width: 108,
      height: 220,
      path: 'M84 10h32c-1 34-5 46 6 66 20 34 32 58 32 88 0 40-22 66-54 66s-54-26-54-66c0-30 12-54 32-88 11-20 7-32 6-66z',
    },
    half: 'M100 10h16c-1 34-5 46 6 66 20 34 32 58 32 88 0 40-22 66-54 66z',
  },
  mug: {
    body: { x: 46, y: 120, width: 92, height: 110, path: 'M46 120h92v64c0 28-16 46-46 46s-46-18-46-46z' },
    half: 'M92 120h46v64c0 28-16 46-46 46z',
    band: 'M46 120h92v46h-92z',
    handle: 'M138 136c34-8 40 46 0 44',
  },
} satisfies Record<string, Vessel>

export type VesselKind = keyof typeof vessels

const shade = '#1b1410'

/** A vessel in flat colours, half in the shade, standing at the foot of a place given by its middle and its height. */
export function vessel(
  kind: VesselKind,
  middle: number,
  foot: number,
  height: number,
  fill: string,
  band?: string,
): Drawn {
  const shape: Vessel = vessels[kind]
  const { body } = shape
  const scale = height / body.height
  const width = body.width * scale
  const part = (name: string, path: string, paint: object): Drawn => ({
    type: 'svg-path',
    name,
    x: 0,
    y: 0,
    width,
    height,
    svgPathData: path,
    svgViewBox: `${body.x} ${body.y} ${body.width} ${body.height}`,
    ...paint,
  })
  const name = kind.charAt(0).toUpperCase() + kind.slice(1)
  return group(name, middle - width / 2, foot - height, width, height, [
    ...(shape.handle ? [part('Handle', shape.handle, { stroke: fill, strokeWidth: 11 * scale })] : []),
    part('Body', body.path, { fill }),
    ...(shape.band && band ? [part('Glaze', shape.band, { fill: band })] : []),
    part('Shade', shape.half, { fill: shade, opacity: 0.16 }),
  ])
}
