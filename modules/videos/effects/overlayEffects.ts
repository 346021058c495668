import type { Region } from './pixelEffects'
import type { RenderContext } from './renderCanvas'

/** As `#rrggbb` where it can be written so. */
function normalColor(color: string): string {
  const short = /^#([\da-f])([\da-f])([\da-f])$/i.exec(color.trim())
  return short
    ? `#${short
        .slice(1)
        .map((sign) => sign + sign)
        .join('')}`
    : color.trim()
}

function within(context: RenderContext, { x, y, width, height }: Region, draw: () => void): void {
  context.save()
  context.beginPath()
  context.rect(x, y, width, height)
  context.clip()
  draw()
  context.restore()
}

export function applyVignette(
  context: RenderContext,
  intensity: number,
  softness: number,
  size: number,
  region: Region,
): void {
  if (intensity <= 0) return
  const [halfWidth, halfHeight] = [region.width / 2, region.height / 2]
  const corner = Math.hypot(halfWidth, halfHeight)
  const outer = (size + ((100 - size) * softness) / 100) / 100
  within(context, region, () => {
    context.translate(region.x + halfWidth, region.y + halfHeight)
    if (halfWidth > 0 && halfHeight > 0) context.scale(1, halfHeight / halfWidth)
    const shade = context.createRadialGradient(0, 0, (corner * size) / 100, 0, 0, corner * outer)
    shade.addColorStop(0, 'rgba(0, 0, 0, 0)')
    shade.addColorStop(1, `rgba(0, 0, 0, ${(intensity / 100) * 0.8})`)
    context.fillStyle = shade
    const reach = 2 * Math.max(corner, region.width, region.height)
    context.fillRect(-reach, -reach, 2 * reach, 2 * reach)
  })
}

export const blendModes = ['normal', 'multiply', 'screen', 'overlay', 'soft-light', 'color'] as const

export function applyColorTint(
  context: RenderContext,
  intensity: number,
  color: string,
  blendMode: string,
  region: Region,
): void {
  if (intensity <= 0) return
  within(context, region, () => {
    const isKnown = blendModes.some((mode) => mode === blendMode) && blendMode !== 'normal'
    context.globalCompositeOperation = isKnown ? (blendMode as GlobalCompositeOperation) : 'source-over'
    context.globalAlpha = intensity / 100
    context.fillStyle = normalColor(color)
    context.fillRect(region.x, region.y, region.width, region.height)
  })
}

type Leak = { color: string; position: string; size: number }

export function applyLightLeak(context: RenderContext, intensity: number, leak: Leak, region: Region): void {
  const radius = ((Math.max(region.width, region.height) * leak.size) / 100) * 0.8
  if (intensity <= 0 || radius < 1) return
  const side = leak.position === 'left' ? 0.2 : leak.position === 'right' ? 0.8 : 0.5
  const [x, y] = [region.x + region.width * side, region.y + region.height * 0.4]
  const color = normalColor(leak.color)
  within(context, region, () => {
    context.globalCompositeOperation = 'screen'
    context.globalAlpha = intensity / 100
    const light = context.createRadialGradient(x, y, 0, x, y, radius)
    light.addColorStop(0, color)
    light.addColorStop(0.5, /^#[\da-f]{6}$/i.test(color) ? `${color}88` : color)
    light.addColorStop(1, 'transparent')
    context.fillStyle = light
    context.fillRect(region.x, region.y, region.width, region.height)
  })
}
