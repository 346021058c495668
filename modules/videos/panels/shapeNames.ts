/*
 * Gives each shape a translatable name with English words to fall back on, keyed by the shape
 * itself.
 */
import { text } from '~/packages/core/text'

export const shapeNames = {
  rectangle: text('videos:shape.rectangle', 'Rectangle'),
  circle: text('videos:shape.circle', 'Circle'),
  triangle: text('videos:shape.triangle', 'Triangle'),
  star: text('videos:shape.star', 'Star'),
  diamond: text('videos:shape.diamond', 'Diamond'),
}
