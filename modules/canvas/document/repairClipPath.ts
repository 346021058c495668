/*
 * Stretches a clip path away from the origin until its right and bottom edges meet the width and
 * height of the element, and takes the image offset along by the same factors. An element that
 * already fits, lacks a path or a size, or has a path that throws on the way comes back as the
 * same object.
 */
import { pathBounds } from '~/shared/drawing/vectors/paths/pathBoxes'
import { placePathData } from '~/shared/drawing/vectors/paths/pathData'
import type { CanvasElement } from '~/shared/drawing/page/element'

const tolerance = 0.5
const toTenth = (value: number) => Math.round(value * 10) / 10

/** Scales the clip path of a picture to its box where the two have drifted apart. */
export function repairClipPath(element: CanvasElement): CanvasElement {
  const { clipPath, clipPathImageOffset: offset, width, height } = element
  if (!clipPath?.d || !width || !height) return element
  try {
    const bounds = pathBounds(clipPath.d)
    if (!bounds) return element
    // The far edges count, not the size of the bounds, so the path's own distance from the origin
    // is scaled too: one that reaches 200 by 50 in a box of 100 by 100 gets the factors 0.5 and 2.
    const [right, bottom] = [bounds.x + bounds.width, bounds.y + bounds.height]
    const fits = Math.abs(right - width) <= tolerance && Math.abs(bottom - height) <= tolerance
    // A far edge at zero would make the factor infinite, and one below zero would mirror the path.
    if (fits || right <= 0 || bottom <= 0) return element
    const [scaleX, scaleY] = [width / right, height / bottom]
    return {
      ...element,
      clipPath: { ...clipPath, d: placePathData(clipPath.d, scaleX, scaleY) },
      ...(offset && {
        clipPathImageOffset: {
          x: toTenth(offset.x * scaleX),
          y: toTenth(offset.y * scaleY),
          width: toTenth(offset.width * scaleX),
          height: toTenth(offset.height * scaleY),
        },
      }),
    }
  } catch (error) {
    console.error('[clipPath repair] Failed to scale clipPath:', error)
    return element
  }
}
