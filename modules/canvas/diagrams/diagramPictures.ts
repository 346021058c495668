import type { Box, Point } from '~/shared/drawing/page/element'
import { type DiagramColorScheme, fillOf } from './colorSchemes'
import { funnelBars, pyramidBars } from './diagramBars'

/** An area with its words, or a line where it has a stroke alone. */
export type Mark = {
  d: string
  fill?: string
  stroke?: string
  opacity?: number
  label?: Point & { words: string; size: number }
}

/** A small picture of a diagram, which says what its items say. */
export type DiagramPicture = { width: number; height: number; marks: Mark[] }
export type DrawPicture = (items: string[], scheme: DiagramColorScheme) => DiagramPicture

const shortened = (words: string, most: number) => {
  const letters = Array.from(words)
  return letters.length > most ? `${letters.slice(0, most - 1).join('')}…` : words
}

const rect = ({ x, y, width, height }: Box, radius = 0) => {
  const r = Math.min(radius, width / 2, height / 2)
  const corner = (toX: number, toY: number) => (r ? `a${r},${r},0,0,1,${toX},${toY}` : '')
  return `M${x + r},${y}h${width - 2 * r}${corner(r, r)}v${height - 2 * r}${corner(-r, r)}h${2 * r - width}${corner(-r, -r)}v${2 * r - height}${corner(r, -r)}Z`
}

type Labelled = { words?: string; size: number; letters: number }

const area = (box: Box, fill: string, radius: number, { words = '', size, letters }: Labelled): Mark => ({
  d: rect(box, radius),
  fill,
  label: { x: box.x + box.width / 2, y: box.y + box.height / 2, words: shortened(words, letters), size },
})
const dot = ({ x, y }: Point, radius: number, fill: string, opacity?: number): Mark => ({
  d: rect({ x: x - radius, y: y - radius, width: radius * 2, height: radius * 2 }, radius),
  fill,
  opacity,
})

/** So many boxes with their gaps, in the middle of a length. */
const spread = (count: number, length: number, size: number, gap: number) =>
  Array.from({ length: count }, (_, at) => (length - count * size - (count - 1) * gap) / 2 + at * (size + gap))

const linearPicture: DrawPicture = (items, scheme) => {
  const count = items.length
  const [wide, gap] = [Math.min(32, 140 / count), Math.min(10, 30 / count)]
  const marks = spread(count, 160, wide, gap).flatMap((x, at): Mark[] => {
    const box = { x, y: 10, width: wide, height: 30 }
    const words = { words: items[at], size: Math.min(5, 28 / count), letters: 8 }
    const [from, reach] = [x + wide + gap * 0.2, gap * 0.6]
    const arrow = {
      d: `M${from},${25 - reach / 2}l${reach},${reach / 2}l${-reach},${reach / 2}Z`,
      fill: scheme.connector,
    }
    return [area(box, fillOf(scheme, at), 3, words), ...(at < count - 1 ? [arrow] : [])]
  })
  return { width: 160, height: 50, marks }
}

const verticalPicture: DrawPicture = (items, scheme) => {
  const count = items.length
  const [high, gap] = [Math.min(14, 60 / count), Math.min(6, 18 / count)]
  const marks = spread(count, 80, high, gap).flatMap((y, at): Mark[] => {
    const words = { words: items[at], size: Math.min(5, high * 0.8), letters: 12 }
    const [from, reach] = [y + high + gap * 0.2, gap * 0.6]
    const arrow = { d: `M${40 - reach / 2},${from}h${reach}l${-reach / 2},${reach}Z`, fill: scheme.connector }
    const bar = area({ x: 10, y, width: 60, height: high }, fillOf(scheme, at), 2, words)
    return at < count - 1 ? [bar, arrow] : [bar]
  })
  return { width: 80, height: 80, marks }
}

const chevronPicture: DrawPicture = (items, scheme) => {
  const count = items.length
  const wide = Math.min(36, 150 / count)
  const marks = spread(count, 160, wide, -2).map((x, at): Mark => {
    const tip = `M${x},4h${wide - 6}l6,16l-6,16h${6 - wide}`
    const label = { x: x + wide / 2, y: 20, words: shortened(items[at] ?? '', 7), size: Math.min(5, 25 / count) }
    return { d: at ? `${tip}l6,-16Z` : `${tip}Z`, fill: fillOf(scheme, at), label }
  })
  return { width: 160, height: 40, marks }
}

const timelinePicture: DrawPicture = (items, scheme) => {
  const count = items.length
  const marks = items.flatMap((words, at): Mark[] => {
    const x = count > 1 ? 15 + (130 * at) / (count - 1) : 80
    const box = { x: x - 14, y: at % 2 ? 36 : 8, width: 28, height: 14 }
    return [dot({ x, y: 30 }, 3, fillOf(scheme, 0)), area(box, fillOf(scheme, at), 2, { words, size: 4, letters: 6 })]
  })
  return { width: 160, height: 60, marks: [{ d: 'M15,29H145V31H15Z', fill: scheme.connector }, ...marks] }
}

const barPicture =
  (barsOf: (count: number) => Box[]): DrawPicture =>
  (items, scheme) => {
    const marks = barsOf(items.length).map((bar, at) =>
      area(bar, fillOf(scheme, at), 2, { words: items[at], size: Math.min(5, bar.height * 0.8), letters: 10 }),
    )
    return { width: 120, height: 90, marks }
  }

const orgPicture: DrawPicture = (items, scheme) => {
  const reports = items.length - 1
  const [wide, gap] = [Math.min(30, 100 / reports), Math.min(6, 20 / reports)]
  const places = spread(reports, 120, wide, gap)
  const middles = places.map((x) => x + wide / 2)
  const [first = 60, last = 60] = [middles[0], middles.at(-1)]
  const lines = `M60,24V38${reports > 1 ? `M${first},38H${last}` : ''}${middles.map((x) => `M${x},38V48`).join('')}`
  const boxes = places.map((x, at) => {
    const words = { words: items[at + 1], size: Math.min(4, 18 / reports), letters: 5 }
    return area({ x, y: 48, width: wide, height: 20 }, fillOf(scheme, at + 1), 2, words)
  })
  const root = area({ x: 40, y: 4, width: 40, height: 20 }, fillOf(scheme, 0), 2, {
    words: items[0],
    size: 5,
    letters: 8,
  })
  return { width: 120, height: 80, marks: [{ d: lines, stroke: scheme.connector }, root, ...boxes] }
}

const hierarchyPicture: DrawPicture = (items, scheme) => {
  const below = Math.max(0, items.length - 2)
  const [wide, gap] = [Math.min(32, 96 / below), Math.min(6, 16 / below)]
  const places = spread(below, 120, wide, gap)
  const second = { x: 25, y: 31, width: 70, height: 16 }
  const stems = places.map((x) => `M${Math.min(94, Math.max(26, x + wide / 2))},47V58`).join('')
  const marks = [
    { d: `M60,20V31${stems}`, stroke: scheme.connector },
    area({ x: 40, y: 4, width: 40, height: 16 }, fillOf(scheme, 0), 2, { words: items[0], size: 5, letters: 8 }),
    ...(items.length > 1 ? [area(second, fillOf(scheme, 1), 2, { words: items[1], size: 5, letters: 14 })] : []),
    ...places.map((x, at) => {
      const words = { words: items[at + 2], size: Math.min(4, 18 / below), letters: 5 }
      return area({ x, y: 58, width: wide, height: 16 }, fillOf(scheme, at + 2), 2, words)
    }),
  ]
  return { width: 120, height: 80, marks }
}

const cyclePicture: DrawPicture = (items, scheme) => {
  const count = items.length
  const at = (turn: number, radius: number): Point => {
    const angle = (turn / count - 0.25) * 2 * Math.PI
    return { x: 55 + radius * Math.cos(angle), y: 45 + radius * Math.sin(angle) }
  }
  const marks = items.flatMap((words, item): Mark[] => {
    const { x, y } = at(item, 30)
    const box = { x: x - 10, y: y - 7, width: 20, height: 14 }
    const station = area(box, fillOf(scheme, item), 2, { words, size: 4, letters: 5 })
    return count > 1 ? [dot(at(item + 0.5, 28), 2, scheme.connector), station] : [station]
  })
  return { width: 110, height: 90, marks }
}

const vennPicture: DrawPicture = (items, scheme) => {
  const isPair = items.length === 2
  const places = isPair
    ? [
        { x: 42, y: 45 },
        { x: 78, y: 45 },
      ]
    : [
        { x: 60, y: 32 },
        { x: 47, y: 54 },
        { x: 73, y: 54 },
      ]
  const circles = places.map((place, at) => dot(place, isPair ? 27 : 24, fillOf(scheme, at), 0.75))
  const labels = places.map(({ x, y }, at): Mark => {
    const label = { x: x + (x - 60) * 0.5, y: y + (y - 45) * 0.6, words: shortened(items[at] ?? '', 7), size: 5 }
    return { d: '', label }
  })
  return { width: 120, height: 90, marks: [...circles, ...labels] }
}

const swotPicture: DrawPicture = (items, scheme) => {
  const fills = [scheme.colors[0] ?? '#2563EB', scheme.colors[2] ?? '#475569', '#059669', '#DC2626']
  const marks = fills.map((fill, at) => {
    const box = { x: 4 + (at % 2) * 48, y: 4 + Math.floor(at / 2) * 48, width: 44, height: 44 }
    return area(box, fill, 2, { words: items[at], size: 5, letters: 8 })
  })
  return { width: 100, height: 100, marks }
}

const comparisonPicture: DrawPicture = (items, scheme) => {
  const marks = ['A', 'B'].flatMap((name, at): Mark[] => {
    const x = 4 + at * 49
    const head = { x, y: 4, width: 43, height: 16 }
    const rows = [0, 1, 2, 3].map((line): Mark => {
      const d = rect({ x, y: 26 + 14 * line, width: 43, height: 10 }, 1)
      return { d, fill: scheme.colors.at(-1), opacity: 0.5 }
    })
    return [area(head, fillOf(scheme, at), 2, { words: items[at] || name, size: 5, letters: 8 }), ...rows]
  })
  return { width: 100, height: 80, marks }
}

export const diagramPictures = {
  linearPicture,
  verticalPicture,
  chevronPicture,
  timelinePicture,
  funnelPicture: barPicture(funnelBars),
  orgPicture,
  hierarchyPicture,
  pyramidPicture: barPicture(pyramidBars),
  cyclePicture,
  vennPicture,
  swotPicture,
  comparisonPicture,
}
