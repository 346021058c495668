import type { NewElement } from '~/shared/drawing/page/element'
import { fullyRound } from './pieces'

type BoxLook = Omit<NewElement, 'type'>

const softShadow = (color: string, blur: number, offsetY: number) => ({
  enabled: true,
  offsetX: 0,
  offsetY,
  blur,
  color,
})

/** The box behind a text, and how far it goes beyond the words, upright and across. */
export function textBackdropStyle(
  style: string | undefined,
  color: string,
): { beyond: [upright: number, across: number]; look: BoxLook } {
  switch (style) {
    case 'outline':
      return { beyond: [12, 32], look: { fill: 'transparent', stroke: color, strokeWidth: 3, borderRadius: 8 } }
    case 'pill':
      return {
        beyond: [14, 40],
        look: { fill: color, borderRadius: fullyRound, shadow: softShadow(`${color}40`, 20, 4) },
      }
    case 'rounded':
      return { beyond: [14, 36], look: { fill: color, borderRadius: 16, shadow: softShadow('#00000026', 16, 4) } }
    case 'shadow':
      return { beyond: [14, 36], look: { fill: color, borderRadius: 12, shadow: softShadow('#00000059', 32, 8) } }
    default:
      return { beyond: [12, 32], look: { fill: color, borderRadius: 8 } }
  }
}

type Frame = {
  /** How wide it is on each side of the picture. */
  edge: number
  bottom?: number
  look?: BoxLook
  /** Of the picture itself. */
  radius?: number
}

/** What lies around a picture; nothing for a style that nobody knows. */
export function imageFrameStyle(style: string | undefined): Frame | undefined {
  switch (style) {
    case 'thin-line':
      return { edge: 1, look: { fill: '#ffffff4d' } }
    case 'thick-border':
      return { edge: 8, look: { fill: '#ffffffe6' } }
    case 'rounded-corners':
      return { edge: 0, radius: 24 }
    case 'polaroid':
      return { edge: 12, bottom: 48, look: { fill: '#ffffff', shadow: softShadow('#00000033', 20, 4) } }
    case 'gradient-border':
      return { edge: 4, look: { fill: 'linear-gradient(135deg, #667eea 0%, #764ba2 100%)' } }
    default:
      return undefined
  }
}
