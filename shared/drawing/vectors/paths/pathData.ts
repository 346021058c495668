/**
 * Splits path data into single commands and can write them back scaled and moved, leaving relative
 * letters relative. Reading finds each letter with its text, takes the numbers out and cuts them
 * into groups of the size that the letter needs. Placing then works on one group at a time.
 */
type Command = { letter: string; numbers: number[] }

const lengths: Record<string, number> = { M: 2, L: 2, T: 2, H: 1, V: 1, C: 6, S: 4, Q: 4, A: 7, Z: 0 }

/** The numbers of an arc may stand without any space between its two flags. */
function readNumbers(letter: string, text: string): number[] {
  // Signs and second dots also separate numbers: "10-5" is 10 and -5, "1.5.5" is 1.5 and .5.
  if (letter.toUpperCase() !== 'A') return (text.match(/[-+]?(?:\d+\.?\d*|\.\d+)(?:e[-+]?\d+)?/gi) ?? []).map(Number)
  const number = '([-+]?(?:\\d+\\.?\\d*|\\.\\d+)(?:e[-+]?\\d+)?)'
  // Each flag takes a single digit, so "5 5 0 0110 10" ends in the flags 0 and 1 and the point
  // (10, 10).
  const arc = new RegExp([number, number, number, '([01])', '([01])', number, number].join('[\\s,]*'), 'gi')
  return Array.from(text.matchAll(arc)).flatMap((found) => found.slice(1, 8).map(Number))
}

/** Path data as one command a piece, a repeated letter written out. */
export function readPath(data: string): Command[] {
  const commands: Command[] = []
  for (const [, letter = 'M', text = ''] of data.matchAll(/([mlhvcsqtaz])([^mlhvcsqtaz]*)/gi)) {
    const length = lengths[letter.toUpperCase()] ?? 0
    const numbers = readNumbers(letter, text)
    if (length === 0) commands.push({ letter, numbers: [] })
    // An incomplete group at the end is dropped: "L1 2 3" gives one line to (1, 2).
    for (let start = 0; length > 0 && start + length <= numbers.length; start += length) {
      // Further pairs after a move are lines, so "M0 0 10 10" becomes an M and an L.
      const next = start === 0 ? letter : letter.replace('M', 'L').replace('m', 'l')
      commands.push({ letter: next, numbers: numbers.slice(start, start + length) })
    }
  }
  return commands
}

const writePath = (commands: Command[]) =>
  commands.map(({ letter, numbers }) => `${letter}${numbers.join(',')}`).join('')

const tidy = (value: number) => Number(value.toFixed(4))

type Placing = { scaleX: number; scaleY: number; offsetX: number; offsetY: number }

/** The first move counts as absolute even where it is written as a relative one. */
function placedNumbers({ letter, numbers }: Command, index: number, placing: Placing): number[] {
  const kind = letter.toUpperCase()
  const isAbsolute = letter === kind || index === 0
  // Relative numbers are distances and take no offset. With a scale of 2 and an offset of 5, "L10"
  // goes to 25 but "l10" to 20.
  const toX = (x: number) => tidy(x * placing.scaleX + (isAbsolute ? placing.offsetX : 0))
  const toY = (y: number) => tidy(y * placing.scaleY + (isAbsolute ? placing.offsetY : 0))
  if (kind === 'H') return numbers.map(toX)
  if (kind === 'V') return numbers.map(toY)
  // In the remaining commands x and y alternate, beginning with x.
  if (kind !== 'A') return numbers.map((value, place) => (place % 2 ? toY(value) : toX(value)))
  const [radiusX = 0, radiusY = 0, turn = 0, large = 0, sweep = 0, x = 0, y = 0] = numbers
  return [tidy(radiusX * placing.scaleX), tidy(radiusY * placing.scaleY), turn, large, sweep, toX(x), toY(y)]
}

/** Scales a path about its origin, then moves it. */
export function placePathData(data: string, scaleX: number, scaleY: number, offsetX = 0, offsetY = 0): string {
  const placing = { scaleX, scaleY, offsetX, offsetY }
  return writePath(
    readPath(data).map((command, index) => ({ ...command, numbers: placedNumbers(command, index, placing) })),
  )
}
