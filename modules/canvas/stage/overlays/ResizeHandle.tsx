import { type Handle, handlePlace } from '~/modules/canvas/stage/resizeRules'

/** On the screen, at every zoom: what is seen of a handle, and what takes a press. */
export const handleSizes = { mouse: { mark: 8, target: 16 }, finger: { mark: 12, target: 36 } }
export type HandleSize = (typeof handleSizes)['mouse']

/**
 * A handle takes presses further out than in, so that there is room to take hold of a small element itself. Written as a
 * clip path, in the directions of the element's own box.
 */
export function handleReach(handle: Handle, wide: number, high: number, { mark, target }: HandleSize): string {
  const { x, y } = handlePlace(handle)
  const cut = (size: number) => target / 2 - Math.max(mark / 2 + 1, Math.min(target / 2, size / 4))
  const [across, down] = [cut(wide), cut(high)]
  const sides = { top: y === 1 && down, right: x === 0 && across, bottom: y === 0 && down, left: x === 1 && across }
  return `inset(${Object.values(sides)
    .map((length) => `${Number(length).toFixed(1)}px`)
    .join(' ')})`
}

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
