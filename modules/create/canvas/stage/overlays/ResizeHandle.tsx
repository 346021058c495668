import type { Handle } from '~/modules/create/canvas/stage/resizeRules'

/** On the screen, at every zoom. */
export const handleSize = 8

/** One corner or edge of the selection. The stage reads from its marks what a press on it begins. */
export function ResizeHandle({ handle }: { handle: Handle }) {
  return (
    <span
      data-handle="resize"
      data-direction={handle}
      className="pointer-events-auto absolute top-0 left-0 flex size-4 items-center justify-center pointer-coarse:size-9"
    >
      <span className="size-2 rounded-[2px] border-[1.5px] border-primary bg-white shadow-xs pointer-coarse:size-3" />
    </span>
  )
}
