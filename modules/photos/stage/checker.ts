const side = 12

/** Squares that show where a picture is transparent. */
export function drawTransparencyChecker(
  context: CanvasRenderingContext2D,
  x: number,
  y: number,
  width: number,
  height: number,
): void {
  const isDark = document.documentElement.classList.contains('dark')
  const [first, second] = isDark ? ['#2c2c2c', '#242424'] : ['#ffffff', '#f0f0f0']
  context.save()
  context.beginPath()
  context.rect(x, y, width, height)
  context.clip()
  context.fillStyle = second
  context.fillRect(x, y, width, height)
  context.fillStyle = first
  context.beginPath()
  for (let row = 0; row <= Math.ceil(height / side); row++)
    for (let column = row % 2; column <= Math.ceil(width / side); column += 2)
      context.rect(x + column * side, y + row * side, side, side)
  context.fill()
  context.restore()
}
