import type { CanvasElement } from '~/shared/drawing/page/element'

const drawings = new Set(['shape', 'svg-path', 'icon', 'logo', 'image'])

/** Whether an element is a drawing with its own colours. One that is painted as a whole has no others. */
export const hasDrawnColors = ({ type, svgContent, svgPathData, fill }: CanvasElement): boolean =>
  drawings.has(type) && !!svgContent && !svgPathData && (!fill || fill === 'transparent')
