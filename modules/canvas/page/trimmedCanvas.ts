import type { Box } from '~/shared/drawing/page/element'

/** Around all that is not wholly transparent; nothing where all of it is. */
export function paintedArea({ data, width, height }: Pick<ImageData, 'data' | 'width' | 'height'>): Box | undefined {
  const isPainted = (x: number, y: number) => data[(y * width + x) * 4 + 3] !== 0
  const isRowPainted = (y: number) => {
    for (let x = 0; x < width; x++) if (isPainted(x, y)) return true
    return false
  }
  let [top, bottom] = [0, height - 1]
  while (top < height && !isRowPainted(top)) top++
  if (top === height) return undefined
  while (!isRowPainted(bottom)) bottom--
  let [left, right] = [width, 0]
  for (let y = top; y <= bottom; y++) {
    for (let x = 0; x < left; x++) if (isPainted(x, y)) left = x
    for (let x = width - 1; x > right; x--) if (isPainted(x, y)) right = x
  }
  right = Math.max(left, right)
  return { x: left, y: top, width: right - left + 1, height: bottom - top + 1 }
}

/** A drawing without the transparent edges around it; without any size where nothing is to be seen. */
export function trimmedCanvas(canvas: HTMLCanvasElement): HTMLCanvasElement {
  const trimmed = document.createElement('canvas')
  const pixels = canvas.getContext('2d')?.getImageData(0, 0, canvas.width, canvas.height)
  const { x = 0, y = 0, width = 0, height = 0 } = (pixels && paintedArea(pixels)) ?? {}
  Object.assign(trimmed, { width, height })
  if (width && height) trimmed.getContext('2d')?.drawImage(canvas, -x, -y)
  return trimmed
}
