/** Where the typefaces of files lie, in parts by script. */
export const fontFolder = '/fonts/print'

export type FontPart = { name: string; ranges: [first: number, last: number][] }

export function readFontParts(text: string): FontPart[] {
  return text
    .trim()
    .split('\n')
    .map((line) => {
      const [name = '', ranges = ''] = line.split(' ')
      const pairs = ranges.split(',').map((range): [number, number] => {
        const [first = '', last = first] = range.split('-')
        return [Number.parseInt(first, 16), Number.parseInt(last, 16)]
      })
      return { name, ranges: pairs }
    })
}

/** Scripts of thousands of signs lie in numbered parts, in one weight. */
export const hasOneWeight = (part: string) => /-(?!400$|700$)\d+$/.test(part)

export const fileOfPart = (name: string, isBold: boolean) =>
  hasOneWeight(name) ? name : `${name}-${isBold ? 700 : 400}`
