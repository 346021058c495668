import type { CSSProperties } from 'react'
import type { BlurRegion, ZoomKeyframe } from './captions'

export type DrawContext = CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D
type Canvas = HTMLCanvasElement | OffscreenCanvas

/** The first glow belongs to the effect, the second one to the theme. */
const textLooks: Record<string, { color: string; glow: string; blur: number; around: string }> = {
  fire: { color: 'hsl(45, 100%, 60%)', glow: 'hsl(25, 100%, 50%)', blur: 4, around: 'var(--destructive)' },
  lightning: { color: 'hsl(200, 100%, 80%)', glow: 'hsl(210, 100%, 70%)', blur: 6, around: 'var(--primary)' },
  galaxy: { color: 'hsl(280, 100%, 85%)', glow: 'hsl(280, 80%, 70%)', blur: 6, around: 'var(--accent)' },
}

/** How a word looks on the page that has an effect; nothing for one without. */
export function effectTextStyle(effect: string | undefined): CSSProperties | undefined {
  const look = textLooks[effect ?? '']
  if (!look) return undefined
  const { color, glow, blur, around } = look
  return { color, textShadow: `0 0 ${blur}px ${glow}, 0 0 ${2 * blur}px hsl(${around})` }
}

/** The same on a canvas, where no theme reaches. */
export const effectInk = (effect: string) => textLooks[effect]

type Particle = { fill: (index: number) => string; glow: string; blur: number }
const particles: Record<string, Particle> = {
  fire: { fill: (index) => `hsl(${30 + 8 * index}, 100%, ${55 + 5 * index}%)`, glow: 'hsl(25, 100%, 50%)', blur: 4 },
  lightning: {
    fill: (index) => `hsl(${200 + 5 * index}, 100%, ${70 + 5 * index}%)`,
    glow: 'hsl(210, 100%, 70%)',
    blur: 3,
  },
  galaxy: { fill: () => 'white', glow: 'hsl(280, 100%, 80%)', blur: 5 },
}

/** Lets three sparks play around a word. */
export function drawEffectParticles(
  context: DrawContext,
  centerX: number,
  centerY: number,
  width: number,
  height: number,
  effect: string,
  time: number,
  size: number,
): void {
  const look = particles[effect]
  if (!look) return
  for (let index = 0; index < 3; index++) {
    const turn = 2 * time + 2.1 * index
    const x = centerX + Math.sin(turn + index) * width * 0.4
    const y = centerY + Math.cos(0.7 * turn + 1.5 * index) * height * 0.5 - 0.3 * height
    context.save()
    context.globalAlpha = 0.3 + 0.4 * Math.abs(Math.sin(0.5 * turn))
    context.fillStyle = look.fill(index)
    context.shadowColor = look.glow
    context.shadowBlur = look.blur * size
    context.beginPath()
    context.arc(x, y, (2 + index) * size, 0, 2 * Math.PI)
    context.fill()
    context.restore()
  }
}

/** So few pixels remain of the shorter side at most: large letters could be read in an eighth of their size. */
const mostPixels = 8

function blurPart(context: DrawContext, canvas: Canvas, x: number, y: number, width: number, height: number): void {
  const scale = Math.min(1 / 8, mostPixels / Math.min(width, height))
  const [small, low] = [Math.max(1, Math.round(width * scale)), Math.max(1, Math.round(height * scale))]
  const reduced = new OffscreenCanvas(small, low)
  const pen = reduced.getContext('2d')
  if (!pen) throw new Error('No canvas to blur with')
  pen.imageSmoothingQuality = 'high'
  pen.drawImage(canvas, x, y, width, height, 0, 0, small, low)
  context.imageSmoothingEnabled = true
  context.imageSmoothingQuality = 'high'
  context.drawImage(reduced, 0, 0, small, low, x, y, width, height)
  context.fillStyle = 'rgba(0, 0, 0, 0.2)'
  context.fillRect(x, y, width, height)
}

/** Makes parts of a frame that was drawn unrecognisable. */
export function drawBlurRegions(context: DrawContext, canvas: Canvas, regions: BlurRegion[], time: number): void {
  for (const region of regions) {
    if (time < region.startTime || time > region.endTime) continue
    const [x, y] = [region.x * canvas.width, region.y * canvas.height]
    const [width, height] = [region.width * canvas.width, region.height * canvas.height]
    context.save()
    context.beginPath()
    context.rect(x, y, width, height)
    context.clip()
    try {
      blurPart(context, canvas, x, y, width, height)
    } catch {
      // The pixels of a foreign film can't be read. They are never shown for that.
      context.fillStyle = 'rgba(50, 50, 50, 0.8)'
      context.fillRect(x, y, width, height)
    }
    context.restore()
  }
}

/** In seconds, on the way there and back. */
const approach = 0.4

/** How close the picture is at a moment. */
export function zoomAt(keyframes: ZoomKeyframe[], time: number): number {
  return keyframes.reduce((most, { startTime, endTime, scale }) => {
    const part = Math.min(1, Math.max(0, Math.min(time - startTime, endTime + approach - time) / approach))
    return Math.max(most, 1 + (scale - 1) * part * part * (3 - 2 * part))
  }, 1)
}

/** Faces are a little above the middle. */
const focus = { x: 0.5, y: 0.4 }

/** Where the picture comes closer it does so with its blurred fields. */
export function drawZoomed(context: DrawContext, canvas: Canvas, scale: number): void {
  if (scale <= 1) return
  const [width, height] = [canvas.width / scale, canvas.height / scale]
  const [x, y] = [(canvas.width - width) * focus.x, (canvas.height - height) * focus.y]
  context.drawImage(canvas, x, y, width, height, 0, 0, canvas.width, canvas.height)
}
