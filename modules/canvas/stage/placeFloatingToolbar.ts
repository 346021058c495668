export type Rect = { top: number; bottom: number; left: number; right: number; width?: number; height?: number }

export type ToolbarPlacement = { top: number; left: number; placement: 'above' | 'below' }

const toolbarHeight = 44
const gap = 12
/** Room for what stands on the upper edge of a selection. */
const clearance = 24
const margin = 8
const roomAbove = 80

/** Where a toolbar of the selection goes within its container; nothing where nothing can be seen of the selection. */
export function placeFloatingToolbar(
  container: Rect,
  elements: (Rect | undefined | null)[],
): ToolbarPlacement | undefined {
  const rects = elements.filter((rect) => rect !== undefined && rect !== null)
  if (!rects.length) return undefined
  const [top, bottom] = [Math.min(...rects.map((rect) => rect.top)), Math.max(...rects.map((rect) => rect.bottom))]
  const [left, right] = [Math.min(...rects.map((rect) => rect.left)), Math.max(...rects.map((rect) => rect.right))]
  const height = container.height || container.bottom - container.top
  const width = container.width || container.right - container.left
  const isAbove = top - container.top >= roomAbove
  const wanted = isAbove ? top - container.top - toolbarHeight - gap - clearance : bottom - container.top + gap
  return {
    top: Math.max(margin, Math.min(height - toolbarHeight - margin, wanted)),
    left: Math.max(margin, Math.min(width - margin, (left + right) / 2 - container.left)),
    placement: isAbove ? 'above' : 'below',
  }
}
