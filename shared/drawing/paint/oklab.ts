/** A colour of six digits as people see it: lightness, green to red, blue to yellow. */
export function oklabOf(color: string): [lightness: number, greenRed: number, blueYellow: number] {
  const [red = 0, green = 0, blue = 0] = [1, 3, 5]
    .map((at) => Number.parseInt(color.slice(at, at + 2), 16) / 255)
    .map((part) => (part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4))
  const long = Math.cbrt(0.4122214708 * red + 0.5363325363 * green + 0.0514459929 * blue)
  const middle = Math.cbrt(0.2119034982 * red + 0.6806995451 * green + 0.1073969566 * blue)
  const short = Math.cbrt(0.0883024619 * red + 0.2817188376 * green + 0.6299787005 * blue)
  return [
    0.2104542553 * long + 0.793617785 * middle - 0.0040720468 * short,
    1.9779984951 * long - 2.428592205 * middle + 0.4505937099 * short,
    0.0259040371 * long + 0.7827717662 * middle - 0.808675766 * short,
  ]
}

/** How different two colours look: 0 for the same one, 1 between black and white. */
export function colorDistance(one: string, other: string): number {
  const [first, second] = [oklabOf(one), oklabOf(other)]
  return Math.hypot(first[0] - second[0], first[1] - second[1], first[2] - second[2])
}
