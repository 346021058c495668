/**
 * Holds a table of named animations and works out the pose from which one starts and, for
 * `bounce`, the poses it passes through. Both functions look the name up in `animationPresets` and
 * bend the stored values, which stand for the usual direction, to the one asked for. They have to
 * agree: in each of the four directions the start pose of a bounce equals its first keyframe, so a
 * change to `bounces` needs the same change in the keyframes.
 */
export type PresetTransform = {
  opacity?: number
  x?: number
  y?: number
  scaleX?: number
  scaleY?: number
  rotation?: number
  skewX?: number
  skewY?: number
  blur?: number
  rotateX?: number
  rotateY?: number
}

export type PresetKeyframe = { progress: number; transform: PresetTransform }

export type Direction = 'up' | 'down' | 'left' | 'right'

type Preset = {
  initial: PresetTransform
  rest: PresetTransform
  /** Where it goes unless told otherwise; nothing where it takes no direction. */
  direction?: Direction
  keyframes?: PresetKeyframe[]
}

const still: PresetTransform = { opacity: 1 }

/** How things come; they leave the same way backwards. */
export const animationPresets: Record<string, Preset | undefined> = {
  fade: { initial: { opacity: 0 }, rest: still },
  slide: { initial: { opacity: 0, y: 100 }, rest: still, direction: 'up' },
  zoom: { initial: { opacity: 0, scaleX: 0.4, scaleY: 0.4 }, rest: still },
  blur: { initial: { opacity: 0, blur: 20 }, rest: still },
  rotate: { initial: { opacity: 0, rotation: -90 }, rest: still },
  bounce: {
    initial: { opacity: 0, y: -75 },
    rest: still,
    direction: 'up',
    keyframes: [
      { progress: 0, transform: { opacity: 0, y: -75 } },
      { progress: 0.5, transform: { opacity: 1, y: 12 } },
      { progress: 0.75, transform: { opacity: 1, y: -5 } },
      { progress: 1, transform: { opacity: 1, y: 0 } },
    ],
  },
  flip: { initial: { opacity: 0, rotateY: -90 }, rest: still, direction: 'right' },
  lightSpeed: { initial: { opacity: 0, x: 200, skewX: -30 }, rest: still, direction: 'right' },
  roll: { initial: { opacity: 0, x: -200, rotation: -360 }, rest: still, direction: 'left' },
}

/** From where something slides in, by where it goes. */
const slides: Record<Direction, PresetTransform> = {
  up: { x: 0, y: 100 },
  down: { x: 0, y: -100 },
  left: { x: 100, y: 0 },
  right: { x: -100, y: 0 },
}
const bounces: Record<Direction, PresetTransform> = {
  up: { y: -75 },
  down: { y: 75 },
  left: { x: -75, y: 0 },
  right: { x: 75, y: 0 },
}
const flips: Record<Direction, PresetTransform> = {
  left: { rotateY: 90 },
  right: { rotateY: -90 },
  up: { rotateX: -90, rotateY: 0 },
  down: { rotateX: 90, rotateY: 0 },
}

/**
 * An unknown name gives an empty transform, not an error. Without a direction, or for a preset
 * that takes none, the stored pose comes back as a copy, so a caller can alter it without touching
 * the table. `slide` with `left` keeps opacity 0 and starts at x 100, y 0.
 */
export function presetStartTransform(name: string, direction?: Direction): PresetTransform {
  const preset = animationPresets[name]
  if (!preset) return {}
  const { initial, direction: usual } = preset
  if (!usual || !direction) return { ...initial }
  const isLeft = direction === 'left'
  switch (name) {
    case 'slide':
      return { ...initial, ...slides[direction] }
    case 'bounce':
      return { ...initial, ...bounces[direction] }
    case 'flip':
      return { ...initial, ...(flips[direction] ?? flips.right) }
    case 'lightSpeed':
      // `up` and `down` have no values of their own here and start like `right`, at x 200 with a
      // skew of -30.
      return { ...initial, x: isLeft ? -200 : 200, skewX: isLeft ? 30 : -30 }
    case 'roll':
      return { ...initial, x: isLeft ? -200 : 200, rotation: isLeft ? -360 : 360 }
    default:
      return { ...initial }
  }
}

export function presetKeyframes(name: string, direction?: Direction): PresetKeyframe[] | undefined {
  const keyframes = animationPresets[name]?.keyframes
  // Here the array of the table itself is handed out, not a copy, so callers must not change it.
  if (name !== 'bounce' || !direction || direction === 'up') return keyframes
  return keyframes?.map(({ progress, transform }) => {
    const { y = 0 } = transform
    // Turns the upward course onto the asked axis: the y of 12 at half way becomes x 12 for
    // `left`, x -12 for `right` and y -12 for `down`. `|| 0` makes a plain 0 of the -0 that comes
    // from negating the last y.
    const turned = { left: { x: y, y: 0 }, right: { x: -y || 0, y: 0 }, down: { y: -y || 0 } }[direction]
    return { progress, transform: { ...transform, ...turned } }
  })
}
