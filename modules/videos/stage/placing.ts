/**
 * Reckons where a box ends up when it is moved or pulled, without touching the film or the screen.
 * Each function takes the place at the start and the whole way pulled since, and returns a new
 * place. Callers hold the limits: a pull far enough gives widths of zero or less, and a starting
 * height or width of zero can't be divided by.
 */
export type Handle = 'n' | 'ne' | 'e' | 'se' | 's' | 'sw' | 'w' | 'nw'
export type Place = { x: number; y: number; width: number; height: number }

/** A box that is pulled at a handle and keeps its shape. */
export function resizeLockedAspect(
  handle: Handle,
  dx: number,
  dy: number,
  startWidth: number,
  startHeight: number,
  startX: number,
  startY: number,
  aspect: number,
): Place {
  // Sides and corners follow the pointer across only, and the height results from it. The opposite
  // edge stays put: 'nw' pulled by 10 on 100 × 50 gives 90 × 45 at 10, 5. At 'e' and 'w' the upper
  // edge stays.
  const byWidth = (width: number): Place => {
    const height = width / aspect
    const isLeft = handle.includes('w')
    const isUpper = handle.startsWith('n')
    return {
      x: isLeft ? startX + (startWidth - width) : startX,
      y: isUpper ? startY + (startHeight - height) : startY,
      width,
      height,
    }
  }
  // The width results from the height and is spread evenly, so the middle stays where it was
  // across.
  const byHeight = (height: number): Place => {
    const width = height * aspect
    const y = handle === 'n' ? startY + (startHeight - height) : startY
    return { x: startX + (startWidth - width) / 2, y, width, height }
  }
  switch (handle) {
    case 'se':
    case 'e':
    case 'ne':
      return byWidth(startWidth + dx)
    case 'sw':
    case 'w':
    case 'nw':
      return byWidth(startWidth - dx)
    case 'n':
      return byHeight(startHeight - dy)
    case 's':
      return byHeight(startHeight + dy)
    default:
      return { x: startX, y: startY, width: startWidth, height: startHeight }
  }
}

/** A line that shows on what something caught. */
export type Guide = { position: number; axis: 'vertical' | 'horizontal'; type: 'center' | 'edge' }

/**
 * Tries the start, middle and end of the box against both edges and the middle of the picture.
 * `at` stays undefined if nothing is near enough.
 */
function catchAxis(start: number, size: number, threshold: number): { start: number; at?: number } {
  let best = { start, at: undefined as number | undefined }
  let distance = Infinity
  for (const target of [0, 50, 100]) {
    for (const part of [0, size / 2, size]) {
      const away = Math.abs(start + part - target)
      // Exactly at the threshold still catches. Of two equally near lines the first one tried
      // stays.
      if (away > threshold || away >= distance) continue
      distance = away
      // The start is moved so that the part lies on the line: a middle caught at 50 puts a box of
      // 20 at 40.
      best = { start: target - part, at: target }
    }
  }
  return best
}

/** Catches a box on the middle and the edges of the picture. All in percents. */
export function snapToGuides(x: number, y: number, width: number, height: number, threshold = 1.5) {
  const [across, down] = [catchAxis(x, width, threshold), catchAxis(y, height, threshold)]
  const guide = (at: number | undefined, axis: Guide['axis']): Guide[] =>
    at === undefined ? [] : [{ position: at, axis, type: at === 50 ? 'center' : 'edge' }]
  return {
    snappedX: across.start,
    snappedY: down.start,
    guides: [...guide(across.at, 'vertical'), ...guide(down.at, 'horizontal')],
  }
}

/** A text that is pulled at a side breaks its lines anew; at a corner its letters grow along. */
export function resizeText(handle: Handle, dx: number, dy: number, from: Place, fontSize: number) {
  const { x, y, width, height } = from
  if (handle === 'e') return { place: { ...from, width: width + dx }, fontSize }
  if (handle === 'w') return { place: { ...from, x: x + dx, width: width - dx }, fontSize }
  const place = resizeLockedAspect(handle, dx, dy, width, height, x, y, width / height)
  // The letters grow by the same factor as the width, rounded to hundredths: 48 pulled from a
  // width of 33 to 40 becomes 58.18.
  return { place, fontSize: Math.round((fontSize * place.width * 100) / width) / 100 }
}
