import { classes } from './classes'

export type FieldSize = 'sm' | 'md' | 'lg'

const edge =
  'rounded-md border border-input/70 bg-card shadow-xs has-aria-invalid:border-destructive aria-invalid:border-destructive'
const insetGround = 'rounded-sm border border-transparent bg-muted hover:bg-pressed'
const focus =
  'focus-within:border-primary focus-within:outline-2 focus-within:outline-offset-0 focus-within:outline-primary/25'
/** Grows the touch area behind the field, so that a tap still places the caret. */
const touch = 'touch-target relative isolate pointer-coarse:after:-z-1'

const textSizes: Record<FieldSize, string> = {
  sm: 'text-sm pointer-coarse:text-lg',
  md: 'text-sm pointer-coarse:text-lg',
  lg: 'text-base pointer-coarse:text-lg',
}
const heights: Record<FieldSize, string> = { sm: 'h-7 px-2', md: 'h-8 px-2.5', lg: 'h-10 px-3' }

/** The edge and ground of everything that is filled in. `inset` is the quiet form of inspectors. */
export function fieldEdge(size: FieldSize = 'md', inset = false): string {
  return classes(inset ? insetGround : edge, focus, textSizes[size])
}

/** A field of one line. */
export function fieldBox(size: FieldSize = 'md', inset = false): string {
  return classes('group/field flex min-w-0 items-center gap-2', touch, fieldEdge(size, inset), heights[size])
}
