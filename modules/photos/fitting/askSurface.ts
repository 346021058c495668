import type { Quad } from '~/modules/photos/model/fitted'
import { downscaleForMockup } from '~/modules/photos/products/mockupReferences'
import { createAIGatewayClient } from '~/packages/core/ai/aiGatewayClient'
import { unlessNoProvider } from '~/packages/core/ai/unlessNoProvider'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { cornersOf, parseMockupSurfaceReply } from './surfaceReply'

const longest = 768

const task = `Find the surface in this product photo on which a design could be printed. Answer with JSON alone:
{"success": true, "object_type": "mug", "surfaces": [{"quad": {"topLeft": [x, y], "topRight": [x, y], "bottomRight": [x, y], "bottomLeft": [x, y]}, "surfaceType": "fabric | paper | ceramic | glass | metal | plastic | wood | screen | cardboard", "blendStrength": 0.2}]}
All corners are pixels of the picture.`

/** Where a provider that reads pictures sees the surface; nothing where it does not help. */
export async function askForSurface(
  photo: HTMLCanvasElement,
  photoWidth: number,
  bounds: Box,
): Promise<Quad | undefined> {
  const own = photo.width / photoWidth
  const margin = 0.1 * Math.max(bounds.width, bounds.height)
  const [x, y] = [Math.max(0, bounds.x - margin), Math.max(0, bounds.y - margin)]
  const wide = Math.min(photoWidth, bounds.x + bounds.width + margin) - x
  const high = Math.min(photo.height / own, bounds.y + bounds.height + margin) - y
  const scale = Math.min(own, longest / Math.max(wide, high))
  const canvas = document.createElement('canvas')
  const [width, height] = [Math.max(1, Math.round(wide * scale)), Math.max(1, Math.round(high * scale))]
  Object.assign(canvas, { width, height })
  canvas.getContext('2d')?.drawImage(photo, x * own, y * own, wide * own, high * own, 0, 0, width, height)
  const url = downscaleForMockup(canvas, longest, true)
  const content = [
    { type: 'text' as const, text: `${task}\nIt is ${width} × ${height} pixels large.` },
    { type: 'image_url' as const, image_url: { url } },
  ]
  const asked = createAIGatewayClient().complete({
    feature: 'read-picture',
    messages: [{ role: 'user', content }],
    max_tokens: 800,
  })
  const answer = await unlessNoProvider(asked)
  const found = answer && parseMockupSurfaceReply(answer.content, width, height)
  if (!found) return undefined
  const [a, b, c, d] = cornersOf(found.quad)
  const place = (at: { x: number; y: number }) => ({ x: x + at.x / scale, y: y + at.y / scale })
  return [place(a), place(b), place(c), place(d)]
}
