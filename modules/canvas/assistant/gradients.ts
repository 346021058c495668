export type GradientFill = {
  type: 'linear' | 'radial'
  /** Degrees. */
  angle: number
  /** Positions from 0 to 1. */
  stops: { color: string; position: number }[]
}

/** Sizes of letters on a page whose shorter side has 1080 pixels. */
export const namedSizes: Record<string, number> = { xs: 12, sm: 18, md: 28, lg: 42, xl: 64, xxl: 96 }

const colorToken = /#[\da-f]{3,6}|rgba?\(/gi

/** Where the bracket closes that opens first. */
function endOfCall(text: string): number {
  let depth = 0
  for (let at = text.indexOf('('); at < text.length; at++) {
    if (text[at] === '(') depth += 1
    if (text[at] === ')') depth -= 1
    if (depth === 0) return at
  }
  return -1
}

/** One CSS gradient with nothing behind or within it that the page would fetch from elsewhere; null for anything else. */
export function validateCssGradient(text: string | null | undefined): string | null {
  const gradient = text?.trim() ?? ''
  if (!/^(?:linear|radial)-gradient\([\w\s#%.,()+/-]+\)$/i.test(gradient) || /url/i.test(gradient)) return null
  const isOne = endOfCall(gradient) === gradient.length - 1 && gradient.includes(',')
  return isOne && (gradient.match(colorToken)?.length ?? 0) >= 2 ? gradient : null
}

/** Numbers alone stand in its brackets: anything else would be written into a style. */
const wholeColor = /#[\da-f]{3,8}|(?:rgb|hsl)a?\([\d\s.,%/+-]*\)/i

/** The gradient that an answer holds, as CSS or as JSON. */
export function parseGradientAnswer(answer: string): GradientFill | null {
  const inner = /(?:linear|radial)-gradient\(([^)]*)\)/i.exec(answer)?.[1]
  const type = /radial/i.test(answer) ? 'radial' : 'linear'
  const parts = inner?.split(',').map((part) => part.trim()) ?? []
  let angle = 180
  const stops = parts.flatMap((part, at) => {
    if (part.includes('deg')) {
      const degrees = Number.parseInt(part, 10)
      angle = Number.isNaN(degrees) ? 180 : degrees
    }
    const color = wholeColor.exec(part)?.[0]
    const percent = /(-?[\d.]+)%/.exec(part)?.[1]
    return color ? [{ color, position: percent ? Number(percent) / 100 : at / Math.max(1, parts.length - 1) }] : []
  })
  if (stops.length >= 2) return { type, angle, stops }
  const json = answer.includes('"stops"') ? answer.slice(answer.indexOf('{'), answer.lastIndexOf('}') + 1) : ''
  if (!json) return null
  try {
    return readFill(JSON.parse(json), type)
  } catch (error) {
    console.warn('Could not parse gradient:', error)
    return null
  }
}

/** Only stops with a colour and a place count: the rest would be written into a style. */
function readFill(found: Partial<GradientFill>, type: GradientFill['type']): GradientFill | null {
  if (!Array.isArray(found.stops)) return null
  const stops = found.stops.flatMap(({ color, position }, at, all) => {
    const whole = typeof color === 'string' ? wholeColor.exec(color)?.[0] : undefined
    if (!whole) return []
    const place = typeof position === 'number' ? position : at / Math.max(1, all.length - 1)
    return [{ color: whole, position: place > 1 ? place / 100 : place }]
  })
  if (stops.length < 2) return null
  const angle = typeof found.angle === 'number' ? found.angle : 180
  return { type: found.type === 'radial' ? 'radial' : type, angle, stops }
}

export function gradientToCss({ type, angle, stops }: GradientFill): string {
  const written = stops.map(({ color, position }) => `${color} ${Math.round(position * 100)}%`).join(', ')
  return type === 'radial' ? `radial-gradient(circle, ${written})` : `linear-gradient(${angle || 180}deg, ${written})`
}
