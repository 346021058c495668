import { type Text, text } from '~/packages/core/text'
import type { AnimationKind } from '~/shared/drawing/motion/animationState'

/** The movements that designs have. */
export const movementKinds: Record<AnimationKind | 'none', Text> = {
  none: text('editor:motion.none', 'None'),
  fade: text('editor:motion.fade', 'Fade in'),
  slide: text('editor:motion.slide', 'Slide in'),
  rise: text('editor:motion.rise', 'Rise'),
  zoom: text('editor:motion.zoom', 'Grow'),
  wipe: text('editor:motion.wipe', 'Wipe'),
  bounce: text('editor:motion.bounce', 'Drop in'),
  flip: text('editor:motion.flip', 'Flip'),
  rotate: text('editor:motion.rotate', 'Turn'),
  roll: text('editor:motion.roll', 'Roll in'),
  lightSpeed: text('editor:motion.lightSpeed', 'Rush in'),
  blur: text('editor:motion.blur', 'Sharpen'),
}
