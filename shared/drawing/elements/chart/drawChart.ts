/*
 * Turns the texts of a chart into SVG markup, as one group that the caller has to put into an
 * `svg` with a view of the same width and height. The letter size comes first, since margins,
 * legend and line widths are multiples of it. Title and legend take their height, and `round` or
 * `withAxes` fills the `room` between them. These inner functions share the numbers, names and
 * colours that are read once at the start. Widths of texts are estimates, so places depend on the
 * count of letters and not on the font.
 */
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { readNumber } from '~/packages/core/readNumber'
import { type ChartConfig, colorOfPart, isRound, partsOf } from './chartConfig'

type Box = { left: number; top: number; width: number; height: number }

/**
 * Two decimals keep the markup small, and `Number` drops trailing noughts: 12.50 becomes 12.5.
 */
const short = (value: number) => Number(value.toFixed(2))
/** About how wide a text is, as nothing can be measured here. */
const widthOf = (text: string, size: number) => text.length * size * 0.6
/**
 * The 0 is for an empty list, of which `Math.max` would make -Infinity.
 */
const longestOf = (texts: string[], size: number) => Math.max(0, ...texts.map((text) => widthOf(text, size)))
/**
 * The ellipsis counts as a letter: "January" with room for 4 becomes "Jan…". At least one letter
 * stays, even where `most` is 0.
 */
const cut = (text: string, most: number) => (text.length > most ? `${text.slice(0, Math.max(1, most - 1))}…` : text)
const usualInk = '#334155'
const faint = 'stroke="#cbd5e1"'

/** Round steps from one end to the other, about four of them. */
export function axisSteps(lowest: number, highest: number): number[] {
  // Nought is within the axis even if all values lie on one side of it, as bars and areas start
  // from there.
  const [from, to] = [Math.min(0, lowest), Math.max(0, highest)]
  // Where all is nought the span counts as 1, because the logarithm of 0 would be -Infinity.
  const rough = (to - from || 1) / 4
  // The power of ten at or below the rough step. From 0 to 19 that step is 4.75, the power 1, and
  // 5 the first factor that reaches it.
  const power = 10 ** Math.floor(Math.log10(rough))
  const step = ([1, 2, 2.5, 5, 10].find((factor) => factor * power >= rough) ?? 10) * power
  const first = Math.floor(from / step)
  // At least one step, so that the highest and the lowest mark differ: `reach` divides by their
  // distance.
  const last = Math.max(first + 1, Math.ceil(to / step))
  // Twelve digits cut off what binary fractions leave behind: 3 * 0.1 is written as 0.3, not
  // 0.30000000000000004.
  return Array.from({ length: last - first + 1 }, (_, at) => Number(((first + at) * step).toPrecision(12)))
}

type Look = {
  /** Of the letters, in pixels; without it they follow the size of the chart. */
  size?: number
  /** How a value is written, where it is money or a share. */
  write?: (value: number) => string
  /**
   * Leaves out the lines of the grid; the numbers of its steps stay.
   */
  hidesLines?: boolean
}

/** A drawing of the numbers, with nothing that would have to be loaded to look at it. */
export function drawChart(config: ChartConfig, width: number, height: number, locale: string, look: Look = {}): string {
  const { kind, rows, showLegend = true, showValues } = config
  // Colours are free text that lands within an attribute, so they are escaped like words.
  const ink = escapeMarkup(config.textColor ?? usualInk)
  const axis = config.textColor ? `stroke="${ink}" stroke-opacity="0.3"` : faint
  // One 22nd of the shorter side, but no less than 8: a chart of 400 by 300 gets 14.
  const size = look.size ?? Math.max(8, Math.round(Math.min(width, height) / 22))
  const plain = new Intl.NumberFormat(locale, { maximumFractionDigits: 2 })
  // The `format` of an `Intl.NumberFormat` is bound to it, so it can be taken off and called
  // alone.
  const written = { format: look.write ?? plain.format }
  const label = (text: string, x: number, y: number, anchor = 'middle') =>
    `<text x="${short(x)}" y="${short(y)}" text-anchor="${anchor}" fill="${ink}">${escapeMarkup(text)}</text>`
  // Without the row and the column of names: `numbers[0][0]` is the cell at row 1, column 1. What
  // gives no number counts as 0, and `isGiven` tells an empty cell from a typed nought.
  const numbers = rows.slice(1).map((row) => row.slice(1).map((text) => readNumber(text, locale) ?? 0))
  /** An empty cell is no nought. */
  const isGiven = (at: number, series: number) => !!rows[at + 1]?.[series + 1]?.trim()
  const labels = rows.slice(1).map(([text = '']) => text)
  const parts = partsOf(config)
  const color = (at: number) => escapeMarkup(colorOfPart(config, at))

  /** As many in a row as fit, all of one width. */
  const entry = Math.min(width, longestOf(parts, size) + size * 2.5)
  // At size 14 "Sales" is taken to be 42 wide and its entry 77, so five fit into a width of 400.
  // One stays in a row however narrow the chart is.
  const inRow = Math.max(1, Math.floor(width / entry))
  const legendHeight = showLegend ? size * (0.2 + 1.5 * Math.ceil(parts.length / inRow)) : 0

  function legend(): string {
    if (!showLegend) return ''
    // Under the middle of a circle, else under the beginning of the axis.
    const from = isRound(config) ? (width - entry * Math.min(inRow, parts.length)) / 2 : 0
    // Names are cut only where the width of the chart limited `entry`; otherwise there is room for
    // one letter more than the longest has.
    const most = Math.floor((entry - size * 1.5) / (size * 0.6))
    return parts
      .map((name, at) => {
        // Entries fill row after row: with three in a row, the fifth (`at` is 4) is the second one
        // of the second row.
        const x = from + entry * (at % inRow) + size / 2
        const y = height - legendHeight + size * (0.7 + 1.5 * Math.floor(at / inRow))
        return `<circle cx="${short(x)}" cy="${short(y)}" r="${short(size / 2.5)}" fill="${color(at)}"/>${label(cut(name, most), x + size, y + size * 0.35, 'start')}`
      })
      .join('')
  }
  // A title of nothing but spaces takes no height.
  const title = config.title?.trim()
  const head = title ? size * 2 : 0
  const heading = title
    ? `<g font-size="${short(size * 1.2)}" font-weight="600">${label(cut(title, Math.floor(width / (size * 0.75))), width / 2, size * 1.4)}</g>`
    : ''
  // One letter size stays free above for what is written over the top. The height never falls
  // below one letter size, however much title and legend take.
  const room: Box = {
    left: 0,
    top: size + head,
    width,
    height: Math.max(size, height - size * 1.5 - legendHeight - head),
  }

  function round(): string {
    // A circle shows only the first series, and a part of it can't be negative, so -4 counts as 0.
    const values = numbers.map(([value = 0]) => Math.max(0, value))
    // If all values are nought, dividing by 1 gives shares of 0 instead of NaN.
    const total = values.reduce((sum, value) => sum + value, 0) || 1
    /** The figures stand around the circle, where thin parts have room for theirs, too. */
    const figures = showValues ? values.map((value) => written.format(value)) : []
    const aside = showValues ? longestOf(figures, size) + size : 0
    // The longest figure needs its room on both sides, so it comes off half the width. Half the
    // height loses a line of text.
    const radius = Math.max(size, Math.min(room.width / 2 - aside, room.height / 2 - (showValues ? size * 1.4 : 0)))
    const inner = kind === 'donut' ? radius * 0.58 : 0
    const middle = { x: width / 2, y: room.top + room.height / 2 }
    // A turn of 0 is at the top and they go clockwise, since y grows downwards: 0.25 is the right
    // end of the circle.
    const at = (turn: number, reach: number) => {
      const angle = turn * 2 * Math.PI - Math.PI / 2
      return `${short(middle.x + Math.cos(angle) * reach)},${short(middle.y + Math.sin(angle) * reach)}`
    }
    // Each part begins where the one before it ended, so the parts must be drawn in the order of
    // their rows.
    let start = 0
    return values
      .map((value, index) => {
        const from = start
        // A whole circle would begin where it ends, and be nothing.
        const share = Math.min(0.99999, value / total)
        // Adds the uncapped share: the cap is only for the drawn arc and must not shift the parts
        // that follow.
        start += value / total
        // The flag asks for the longer of two possible arcs, which a part needs from more than
        // half a turn on.
        const [to, large] = [from + share, share > 0.5 ? 1 : 0]
        // A ring goes back along the inner circle, in the other direction; a pie goes through the
        // middle.
        const back = inner ? `L${at(to, inner)}A${inner},${inner},0,${large},0,${at(from, inner)}` : `L${at(0, 0)}`
        const path = `M${at(from, radius)}A${radius},${radius},0,${large},1,${at(to, radius)}${back}Z`
        const [x = 0, y = 0] = at(from + share / 2, radius + size * 0.7)
          .split(',')
          .map(Number)
        const off = x - middle.x
        // Figures grow away from the circle, and stand centred close to its top and bottom, where
        // either side would look pushed.
        const anchor = Math.abs(off) < size / 2 ? 'middle' : off > 0 ? 'start' : 'end'
        const figure = value > 0 && figures[index]
        return `<path d="${path}" fill="${color(index)}" stroke="#ffffff" stroke-width="${short(size / 8)}"/>${figure ? label(figure, x, y + size / 3, anchor) : ''}`
      })
      .join('')
  }

  function withAxes(): string {
    // The extra 0 keeps the ends finite where the table has no numbers.
    const steps = axisSteps(Math.min(...numbers.flat(), 0), Math.max(...numbers.flat(), 0))
    const [lowest = 0, highest = 1] = [steps[0], steps.at(-1)]
    // Lying bars swap the axes: values run to the right and names go down the left side.
    const isLying = kind === 'bar'
    const stepTexts = steps.map((step) => written.format(step))
    // Long names get no more than a third of the width and are cut to it below.
    const side = Math.min(width / 3, longestOf(isLying ? labels : stepTexts, size) + size * 0.6)
    /** What is written beyond the last step: half of its number, or the figure of the longest bar. */
    const figures = showValues ? numbers.flat().map((value) => written.format(value)) : []
    const beyond = isLying ? Math.max(longestOf(stepTexts, size) / 2, longestOf(figures, size)) : size / 2
    // A figure stands over its column or point, and the highest of them needs a line of its own.
    const above = showValues && !isLying ? size : 0
    const plotWidth = width - side - Math.min(beyond, width / 4)
    const nameWidth = longestOf(labels, size)
    /** Names that have no room beside each other lean. */
    const isLeaning = !isLying && nameWidth > plotWidth / Math.max(1, labels.length)
    // A text that leans by 45 degrees is about 0.7 of its length high. It may take a third of the
    // room at most.
    const below = isLeaning ? Math.min(nameWidth * 0.7 + size, room.height / 3) : size * 1.6
    const plot: Box = {
      left: side,
      top: room.top + above,
      width: plotWidth,
      height: Math.max(1, room.height - above - below),
    }
    const along = isLying ? plot.height : plot.width
    // The share of the axis that one name has; the least of 1 avoids a division by nought.
    const part = along / Math.max(1, labels.length)
    /** How far a value is from the lowest one, along its axis. */
    const reach = (value: number) => ((value - lowest) / (highest - lowest)) * (isLying ? plot.width : plot.height)
    // Since y grows downwards, upright charts subtract `reach` from here. With marks from -5 to
    // 10, nought lies a third of the height above it.
    const bottom = plot.top + plot.height
    const grid = steps.map((step) => {
      const place = reach(step)
      const words = written.format(step)
      const line = (path: string) => (look.hidesLines ? '' : `<path d="${path}" ${axis}/>`)
      if (isLying) {
        const x = short(plot.left + place)
        return `${line(`M${x},${plot.top}V${short(bottom)}`)}${label(words, x, bottom + size * 1.3)}`
      }
      const y = short(bottom - place)
      return `${line(`M${short(plot.left)},${y}H${short(plot.left + plot.width)}`)}${label(words, plot.left - size / 2, y + size / 3, 'end')}`
    })
    const names = labels.map((text, at) => {
      if (isLying) {
        const most = Math.floor((side - size / 2) / (size * 0.6))
        return label(cut(text, most), plot.left - size / 2, plot.top + part * (at + 0.5) + size / 3, 'end')
      }
      const x = plot.left + part * (at + 0.5)
      if (!isLeaning) return label(text, x, bottom + size * 1.3)
      // A leaning letter is 0.6 * 0.7 = 0.42 of the size high. If `below` was not capped, this is
      // just the length of the longest name.
      const most = Math.round((below - size) / (size * 0.42))
      // The text ends at the point that is turned, so the name runs down to the left from below
      // its place.
      const place = `translate(${short(x + size / 3)},${short(bottom + size)}) rotate(-45)`
      return `<g transform="${place}">${label(cut(text, most), 0, 0, 'end')}</g>`
    })
    const drawn = parts.map((_, series) => {
      const values = numbers.map((row) => row[series] ?? 0)
      if (kind === 'line' || kind === 'area') {
        const points = values.map((value, at) => ({
          x: plot.left + part * (at + 0.5),
          y: bottom - reach(value),
          value,
        }))
        const line = points.map(({ x, y }) => `${short(x)},${short(y)}`).join('L')
        // The height of nought and not of the lowest mark, so negative values fill an area that
        // hangs down from it.
        const ground = short(bottom - reach(0))
        const area = `M${short(points[0]?.x ?? 0)},${ground}L${line}L${short(points.at(-1)?.x ?? 0)},${ground}Z`
        const stroke = `fill="none" stroke="${color(series)}" stroke-width="${short(size / 4)}" stroke-linejoin="round" stroke-linecap="round"`
        const figures = showValues
          ? points
              .map(({ x, y, value }, at) =>
                isGiven(at, series) ? label(written.format(value), x, y - size * 0.6) : '',
              )
              .join('')
          : ''
        const filled = kind === 'area' ? `<path d="${area}" fill="${color(series)}" fill-opacity="0.25"/>` : ''
        // Without rows there are no points, and the path would be a lone "M".
        return points.length ? `${filled}<path d="M${line}" ${stroke}/>${figures}` : ''
      }
      // The series share 0.7 of a part, with 0.15 free on either side. In a part of 100 two series
      // are 35 thick each, and the second starts at 50.
      const thick = (part * 0.7) / parts.length
      return values
        .map((value, at) => {
          const start = part * (at + 0.15) + thick * series
          // Ordered by size, because a rectangle can't have a negative width: -4 goes from its own
          // place up to nought.
          const [from, to] = [reach(Math.min(0, value)), reach(Math.max(0, value))]
          // The keys are the names of the attributes of `rect`, and are written out as such below.
          const box = isLying
            ? { x: plot.left + from, y: plot.top + start, width: to - from, height: thick }
            : { x: plot.left + start, y: bottom - to, width: thick, height: to - from }
          const sides = Object.entries(box).map(([name, length]) => `${name}="${short(length)}"`)
          const words = written.format(value)
          const figure = isLying
            ? label(words, box.x + box.width + size / 3, box.y + thick / 2 + size / 3, 'start')
            : label(words, box.x + thick / 2, box.y - size * 0.4)
          return `<rect ${sides.join(' ')} rx="${short(Math.min(thick / 8, size / 4))}" fill="${color(series)}"/>${showValues && isGiven(at, series) ? figure : ''}`
        })
        .join('')
    })
    // Later markup covers earlier, so the grid comes first and lies under the bars and lines.
    return [...grid, ...names, ...drawn].join('')
  }

  const drawing = isRound(config) ? round() : withAxes()
  return `<g font-size="${size}" font-family="Golos Text, sans-serif">${heading}${drawing}${legend()}</g>`
}
