import type { CanvasElement } from '~/shared/drawing/page/element'

const kinds = new Set(['sticky', 'rectangle', 'circle', 'svg-path', 'shape'])

/** A note, or a shape with words in it. */
export const isLabelled = ({ type, text }: Pick<CanvasElement, 'type' | 'text'>): boolean =>
  kinds.has(type) && text !== undefined
