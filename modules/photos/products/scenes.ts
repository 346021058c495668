import { seededRandom } from '~/packages/core/seededRandom'
import { canvasOf } from '~/modules/photos/results/smartRemove'
import type { SceneStyle } from './mockupPrompt'

const palettes: Record<SceneStyle, [string, string, string]> = {
  studio: ['#111827', '#1e293b', '#334155'],
  lifestyle: ['#2d1b1b', '#5b3a29', '#c08a52'],
  editorial: ['#ede7df', '#d8cdc0', '#8f7f72'],
  minimal: ['#f3f4f6', '#e5e7eb', '#d1d5db'],
}

/** A backdrop with a little grain and light. The same seed gives the same one. */
export function paintSceneBackground(
  context: CanvasRenderingContext2D,
  width: number,
  height: number,
  style: SceneStyle,
  seed: number,
): void {
  const random = seededRandom(seed)
  const [first, second, third] = palettes[style]
  const ground = context.createLinearGradient(0, 0, width, height)
  ground.addColorStop(0, first)
  ground.addColorStop(0.45, second)
  ground.addColorStop(1, third)
  context.fillStyle = ground
  context.fillRect(0, 0, width, height)
  for (let grain = 0; grain < 2400; grain++) {
    context.fillStyle = `rgba(255, 255, 255, ${random() * 0.04})`
    context.fillRect(random() * width, random() * height, 1, 1)
  }
  for (let glow = 0; glow < 5; glow++) {
    const radius = width * (0.08 + random() * 0.1)
    const [x, y] = [random() * width, random() * height]
    const light = context.createRadialGradient(x, y, 0, x, y, radius)
    light.addColorStop(0, 'rgba(255, 255, 255, 0.1)')
    light.addColorStop(1, 'rgba(255, 255, 255, 0)')
    context.fillStyle = light
    context.beginPath()
    context.arc(x, y, radius, 0, 2 * Math.PI)
    context.fill()
  }
}

export type Framing = 'whole' | 'hero' | 'close-up'

const factors: Record<Framing, number> = { whole: 0.94, hero: 1.08, 'close-up': 1.18 }

/** A picture that fills a frame, as near as is wanted. */
export function frameProductImage(
  image: HTMLCanvasElement | ImageBitmap,
  width: number,
  height: number,
  framing: Framing,
): HTMLCanvasElement {
  const canvas = canvasOf(width, height)
  const scale = Math.max(canvas.width / image.width, canvas.height / image.height) * factors[framing]
  const [wide, high] = [image.width * scale, image.height * scale]
  const context = canvas.getContext('2d')
  if (context) context.imageSmoothingQuality = 'high'
  context?.drawImage(image, (canvas.width - wide) / 2, (canvas.height - high) / 2, wide, high)
  return canvas
}
