import { type Text, text } from '~/packages/core/text'

export type NamedShape = [shape: string, label: Text]

/** To which pictures are cut, too. */
export const plainShapes: NamedShape[] = [
  ['rectangle', text('editor:shape.rectangle', 'Rectangle')],
  ['ellipse', text('editor:shape.ellipse', 'Circle')],
  ['triangle', text('editor:shape.triangle', 'Triangle')],
  ['diamond', text('editor:shape.diamond', 'Diamond')],
  ['pentagon', text('editor:shape.pentagon', 'Pentagon')],
  ['hexagon', text('editor:shape.hexagon', 'Hexagon')],
  ['star', text('editor:shape.star', 'Star')],
  ['heart', text('editor:shape.heart', 'Heart')],
]

const blob: NamedShape = ['blob', text('editor:shape.blob', 'Blob')]
const arch: NamedShape = ['arch', text('editor:shape.arch', 'Arch')]

export const moreShapes: NamedShape[] = [
  ['heptagon', text('editor:shape.heptagon', 'Heptagon')],
  ['four-point-star', text('editor:shape.fourPointStar', 'Star with four points')],
  ['burst', text('editor:shape.burst', 'Burst')],
  ['arrow-right', text('editor:shape.arrowRight', 'Arrow to the right')],
  ['arrow-left', text('editor:shape.arrowLeft', 'Arrow to the left')],
  ['arrow-up', text('editor:shape.arrowUp', 'Arrow up')],
  ['arrow-down', text('editor:shape.arrowDown', 'Arrow down')],
  ['wave', text('editor:shape.wave', 'Wave')],
  arch,
  blob,
  ['mountain', text('editor:shape.mountain', 'Mountain')],
  ['cross', text('editor:shape.cross', 'Cross')],
]

/** Of frames for pictures. */
export const frameShapes: NamedShape[] = [
  ['rounded-rect', text('editor:shape.rounded', 'Rounded rectangle')],
  ...plainShapes.filter(([shape]) => !['rectangle', 'triangle', 'pentagon'].includes(shape)),
  arch,
  blob,
]
