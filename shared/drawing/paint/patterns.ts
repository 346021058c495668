import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { cssUrl } from './cssUrl'

export type Pattern = {
  enabled?: boolean
  type?: string
  scale?: number
  rotation?: number
  color?: string
  secondaryColor?: string
  opacity?: number
  imageSrc?: string
}

export function patternBackgroundImage(pattern: Pattern | undefined): string {
  if (!pattern?.enabled) return ''
  const { type, scale = 20, rotation = 0, color = '#000000', secondaryColor = 'transparent', imageSrc } = pattern
  const half = scale / 2
  const hatch = (angle: number) =>
    `repeating-linear-gradient(${angle}deg, transparent, transparent ${half}px, ${color} ${half}px, ${color} ${half + 1}px)`
  const corner = (angle: number) => `linear-gradient(${angle}deg, ${color} 25%, transparent 25%)`
  const oppositeCorner = (angle: number) => `linear-gradient(${angle}deg, transparent 75%, ${color} 75%)`
  const images: Record<string, string> = {
    dots: `radial-gradient(${color} ${scale / 6}px, ${secondaryColor} ${scale / 6}px)`,
    stripes: `repeating-linear-gradient(${rotation}deg, ${color}, ${color} ${half}px, ${secondaryColor} ${half}px, ${secondaryColor} ${scale}px)`,
    grid: `linear-gradient(${color} 1px, transparent 1px), linear-gradient(90deg, ${color} 1px, transparent 1px)`,
    crosshatch: `${hatch(rotation)}, ${hatch(rotation + 90)}`,
    checkerboard: [corner(45), corner(-45), oppositeCorner(45), oppositeCorner(-45)].join(', '),
    diagonal: `repeating-linear-gradient(${rotation}deg, ${color}, ${color} 1px, ${secondaryColor} 1px, ${secondaryColor} ${scale}px)`,
    logo: imageSrc ? cssUrl(resolveMediaSrc(imageSrc)) : '',
    image: imageSrc ? cssUrl(resolveMediaSrc(imageSrc)) : '',
  }
  return images[type ?? ''] ?? ''
}
