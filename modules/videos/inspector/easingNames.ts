/*
 * Pairs each easing key with the words people read for it, so wording can change while code keeps
 * using the key.
 */
import { text } from '~/packages/core/text'

export const easingNames = {
  linear: text('videos:easing.linear', 'Even'),
  'ease-in': text('videos:easing.in', 'Slow start'),
  'ease-out': text('videos:easing.out', 'Slow end'),
  'ease-in-out': text('videos:easing.inOut', 'Slow start and end'),
  hold: text('videos:easing.hold', 'Jump'),
  spring: text('videos:easing.spring', 'Spring'),
  bounce: text('videos:easing.bounce', 'Bounce'),
}
