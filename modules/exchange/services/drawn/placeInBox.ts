import type { Box } from '~/shared/drawing/vectors/geometry'

type Size = { width: number; height: number }

/** A length of a style sheet: percent count from the room that there is. */
const lengthOf = (text: string, room: number) => (Number.parseFloat(text) || 0) * (text.endsWith('%') ? room / 100 : 1)

/** Where a picture lies in a box, by the words of a style sheet. */
export function placeInBox(natural: Size, box: Box, size: string, position: string): Box {
  const [across, down] = [box.width / natural.width, box.height / natural.height]
  let { width, height } = natural
  const scale = size === 'cover' ? Math.max(across, down) : size === 'contain' ? Math.min(across, down) : undefined
  if (scale !== undefined) [width, height] = [width * scale, height * scale]
  else if (size === 'scale-down') {
    const least = Math.min(1, across, down)
    ;[width, height] = [width * least, height * least]
  } else if (size !== 'auto') {
    const [wide = 'auto', high = 'auto'] = size.split(' ')
    const ratio = natural.height / natural.width
    width = wide === 'auto' ? lengthOf(high, box.height) / ratio : lengthOf(wide, box.width)
    height = high === 'auto' ? width * ratio : lengthOf(high, box.height)
  }
  const [left = '50%', top = '50%'] = position.split(' ')
  return {
    x: box.x + lengthOf(left, box.width - width),
    y: box.y + lengthOf(top, box.height - height),
    width,
    height,
  }
}
