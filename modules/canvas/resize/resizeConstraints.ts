import type { CanvasElement } from '~/shared/drawing/page/element'

/** What covers so much of a side spans it. */
const fillShare = 0.95
/** So far from the middle nobody sees it. */
const middleShare = 0.02

type Size = { width: number; height: number }
type Constraint<Span, Start, End> = Span | Start | 'center' | End | 'scale'
type SizeMode = 'fill' | 'scale'

/** Which of its sides an element keeps to when the page gets another size. */
export type ResizeConstraints = {
  horizontal: Constraint<'left-right', 'left', 'right'>
  vertical: Constraint<'top-bottom', 'top', 'bottom'>
  sizeModeX: SizeMode
  sizeModeY: SizeMode
}

function sideOf(start: number, size: number, whole: number): 'span' | 'start' | 'center' | 'end' {
  if (size / whole >= fillShare) return 'span'
  const [before, after] = [start, whole - start - size]
  if (Math.abs(before - after) <= whole * middleShare * 2) return 'center'
  return before < after ? 'start' : 'end'
}

const across = { span: 'left-right', start: 'left', center: 'center', end: 'right' } as const
const down = { span: 'top-bottom', start: 'top', center: 'center', end: 'bottom' } as const

export function inferResizeConstraints(element: CanvasElement, page: Size): ResizeConstraints {
  const { x = 0, y = 0, width = 0, height = 0 } = element
  if (!page.width || !page.height || !width || !height)
    return { horizontal: 'scale', vertical: 'scale', sizeModeX: 'scale', sizeModeY: 'scale' }
  const [horizontal, vertical] = [across[sideOf(x, width, page.width)], down[sideOf(y, height, page.height)]]
  return {
    horizontal,
    vertical,
    sizeModeX: horizontal === 'left-right' ? 'fill' : 'scale',
    sizeModeY: vertical === 'top-bottom' ? 'fill' : 'scale',
  }
}
