/*
 * Measures an element, follows its size and reckons the largest canvas of a given shape that fits
 * into it.
 */
import { type RefObject, useLayoutEffect, useState } from 'react'

type Size = { width: number; height: number }

/** The largest size in a shape that fits, less a margin around it. */
export function fitCanvas(room: Size, aspect: number, margin = 16, maxWidth = Infinity, maxHeight = Infinity): Size {
  // A room smaller than its margins counts as zero, not as negative.
  const [roomWidth, roomHeight] = [Math.max(0, room.width - 2 * margin), Math.max(0, room.height - 2 * margin)]
  let width = Math.floor(Math.min(roomWidth, roomHeight * aspect))
  let height = width / aspect
  // Each limit only shrinks the canvas and reckons the other side anew, so the height can be
  // checked after the width.
  if (width > maxWidth) [width, height] = [maxWidth, Math.round(maxWidth / aspect)]
  if (height > maxHeight) [width, height] = [Math.round(maxHeight * aspect), maxHeight]
  return { width, height }
}

/** Follows the size of the element around it. */
export function useFittedCanvas(
  container: RefObject<HTMLElement | null>,
  aspect: number,
  margin?: number,
  maxWidth?: number,
  maxHeight?: number,
) {
  // Zero until measured, which keeps `isReady` false and leaves the style without a size.
  const [room, setRoom] = useState<Size>({ width: 0, height: 0 })
  useLayoutEffect(() => {
    const element = container.current
    if (!element) return
    const measure = () => setRoom({ width: element.clientWidth, height: element.clientHeight })
    // Measured at once in a layout effect, so the right size is there before the first paint.
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(element)
    return () => observer.disconnect()
  }, [container])
  const { width, height } = fitCanvas(room, aspect, margin, maxWidth, maxHeight)
  return {
    canvasWidth: width,
    canvasHeight: height,
    canvasStyle: { width: width || undefined, height: height || undefined },
    isReady: width > 0 && height > 0,
  }
}
