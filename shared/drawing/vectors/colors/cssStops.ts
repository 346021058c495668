/** Splits at the commas that stand outside of brackets. */
export function splitArguments(text: string): string[] {
  const parts: string[] = []
  let depth = 0
  let part = ''
  for (const sign of text) {
    if (sign === '(') depth += 1
    if (sign === ')') depth -= 1
    if (sign === ',' && depth === 0) {
      parts.push(part.trim())
      part = ''
    } else part += sign
  }
  return [...parts, part.trim()]
}

type Stop = { color: string; offset?: number }

export type PlacedStop = Required<Stop>

function readStop(text: string): Stop {
  const place = /\s+(-?[\d.]+)%(?:\s+-?[\d.]+%)?$/.exec(text)
  return place ? { color: text.slice(0, place.index), offset: Number(place[1]) / 100 } : { color: text }
}

/** Stops without a place of their own lie evenly between their neighbours. */
function withOffsets(stops: Stop[]): PlacedStop[] {
  const known = stops.map(({ offset }, index) => {
    if (offset !== undefined) return offset
    if (index === 0) return 0
    return index === stops.length - 1 ? 1 : undefined
  })
  return stops.map(({ color }, index) => {
    const own = known[index]
    if (own !== undefined) return { color, offset: own }
    const before = known.findLastIndex((offset, place) => place < index && offset !== undefined)
    const after = known.findIndex((offset, place) => place > index && offset !== undefined)
    const start = known[before] ?? 0
    return { color, offset: start + (((known[after] ?? 1) - start) * (index - before)) / (after - before) }
  })
}

/** The stops of a CSS gradient, each written as a colour and perhaps its place. */
export const readStops = (texts: string[]): PlacedStop[] => withOffsets(texts.map(readStop))
