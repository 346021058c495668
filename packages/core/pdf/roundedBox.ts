/** The outline of a box with round corners, as a drawing path that begins at its top left. */
export function roundedBox(width: number, height: number, radius: number): string {
  const r = Math.min(radius, width / 2, height / 2)
  const corner = (x: number, y: number) => `A${r} ${r} 0 0 1 ${x} ${y}`
  return `M${r} 0H${width - r}${corner(width, r)}V${height - r}${corner(width - r, height)}H${r}${corner(0, height - r)}V${r}${corner(r, 0)}Z`
}
