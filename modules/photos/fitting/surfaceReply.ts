import { isObject } from '~/packages/db/isObject'
import type { Point } from '~/shared/drawing/vectors/geometry'
import type { Quad } from '~/modules/photos/model/fitted'
import { quadArea } from './quads'

const surfaceTypes = ['fabric', 'paper', 'ceramic', 'glass', 'metal', 'plastic', 'wood', 'screen', 'cardboard'] as const

/** What a provider that reads pictures has found. Corners count in whole pixels of the picture that it was shown. */
export type MockupSurface = {
  quad: Record<'topLeft' | 'topRight' | 'bottomRight' | 'bottomLeft', [number, number]>
  surfaceType: (typeof surfaceTypes)[number]
  blendStrength: number
  productType: string
}

const word = (value: unknown) => (typeof value === 'string' && value ? value : undefined)

function objectIn(text: string): Record<string, unknown> | undefined {
  const bare = text
    .trim()
    .replace(/^```\w*\s*/, '')
    .replace(/\s*```$/, '')
    .replaceAll(/^`+|`+$/g, '')
  const [from, to] = [bare.indexOf('{'), bare.lastIndexOf('}')]
  if (from === -1 || to < from) return undefined
  try {
    const value: unknown = JSON.parse(bare.slice(from, to + 1))
    return isObject(value) ? value : undefined
  } catch {
    return undefined
  }
}

/** Reads what a provider says of a surface. Whatever can't be one gives nothing. */
export function parseMockupSurfaceReply(text: string, width: number, height: number): MockupSurface | undefined {
  const reply = objectIn(text)
  if (!reply || reply.success === false) return undefined
  const [first] = Array.isArray(reply.surfaces) ? (reply.surfaces as unknown[]) : []
  const surface = isObject(first) ? first : reply
  const { quad, surfaceType, blendStrength } = surface
  if (!isObject(quad)) return undefined
  const corner = (name: string): [number, number] | undefined => {
    const at: unknown = quad[name]
    const [x, y]: unknown[] = Array.isArray(at) ? at : []
    if (typeof x !== 'number' || typeof y !== 'number' || !Number.isFinite(x + y)) return undefined
    if (x < -0.05 * width || y < -0.05 * height || x > 1.05 * width || y > 1.05 * height) return undefined
    return [Math.min(width, Math.max(0, Math.round(x))), Math.min(height, Math.max(0, Math.round(y)))]
  }
  const [topLeft, topRight] = [corner('topLeft'), corner('topRight')]
  const [bottomRight, bottomLeft] = [corner('bottomRight'), corner('bottomLeft')]
  if (!topLeft || !topRight || !bottomRight || !bottomLeft) return undefined
  const found = { topLeft, topRight, bottomRight, bottomLeft }
  if (Math.abs(quadArea(cornersOf(found))) < 0.005 * width * height) return undefined
  const isShare = typeof blendStrength === 'number' && blendStrength >= 0 && blendStrength <= 1
  return {
    quad: found,
    surfaceType: surfaceTypes.find((type) => type === surfaceType) ?? 'fabric',
    blendStrength: isShare ? Math.min(0.5, blendStrength) : 0.2,
    productType: word(surface === reply ? reply.productType : undefined) ?? word(reply.object_type) ?? 'unknown',
  }
}

export function cornersOf({ topLeft, topRight, bottomRight, bottomLeft }: MockupSurface['quad']): Quad {
  const point = ([x, y]: [number, number]): Point => ({ x, y })
  return [point(topLeft), point(topRight), point(bottomRight), point(bottomLeft)]
}
