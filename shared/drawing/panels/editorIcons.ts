import { createLucideIcon, type LucideIcon } from 'lucide-react'

const thin = { strokeWidth: 1.5 }
const solid = { fill: 'currentColor', stroke: 'none' }
const faint = { ...thin, opacity: 0.4 }

type Part = { d: string } & Record<string, string | number>

/** An icon of paths in a square of 24. */
const icon = (name: string, ...paths: Part[]): LucideIcon =>
  createLucideIcon(
    name,
    paths.map((path, index) => ['path', { ...path, key: `${index}` }]),
  )

const circle = (x: number, y: number, radius: number) =>
  `M${x - radius} ${y}a${radius} ${radius} 0 1 0 ${radius * 2} 0a${radius} ${radius} 0 1 0 ${-radius * 2} 0Z`
/** Two circles that overlap, and the parts into which they cut each other. */
const first = circle(8.5, 12, 7.5)
const second = circle(15.5, 12, 7.5)
const lens = 'M12 5.37a7.5 7.5 0 0 1 0 13.26a7.5 7.5 0 0 1 0-13.26Z'
const firstAlone = 'M12 5.37a7.5 7.5 0 1 0 0 13.26a7.5 7.5 0 0 1 0-13.26Z'
const secondAlone = 'M12 5.37a7.5 7.5 0 1 1 0 13.26a7.5 7.5 0 0 0 0-13.26Z'

export const UniteIcon = icon('unite', { ...solid, d: first }, { ...solid, d: second })
export const SubtractIcon = icon(
  'subtract',
  { ...solid, d: firstAlone },
  { ...faint, d: second, strokeDasharray: '2 2' },
)
export const IntersectIcon = icon('intersect', { ...faint, d: first }, { ...faint, d: second }, { ...solid, d: lens })
export const ExcludeIcon = icon('exclude', { ...solid, d: firstAlone }, { ...solid, d: secondAlone })

const mirrored = (name: string, turn: Record<string, string>) =>
  icon(
    name,
    { ...turn, ...thin, d: 'M12 3v18', strokeDasharray: '2 2' },
    { ...turn, ...solid, d: 'M9 5.5v13H2.5Z', opacity: 0.9 },
    { ...turn, ...thin, d: 'M15 6.5v11.25h5.5Z' },
  )

export const FlipHorizontalIcon = mirrored('flip-horizontal', {})
export const FlipVerticalIcon = mirrored('flip-vertical', { transform: 'rotate(90 12 12)' })

const block = (x: number, y: number, width: number, height: number) => `M${x} ${y}h${width}v${height}h${-width}Z`
/** A bar, and two blocks of different length that keep to it. */
const standing = (name: string, bar: number, long: number, short: number) =>
  icon(name, { ...solid, d: block(bar, 3, 1.5, 18) + block(long, 6, 12, 4.5) + block(short, 13.5, 7, 4.5) })
const lying = (name: string, bar: number, long: number, short: number) =>
  icon(name, { ...solid, d: block(3, bar, 18, 1.5) + block(6, long, 4.5, 12) + block(13.5, short, 4.5, 7) })

export const AlignLeftIcon = standing('align-left', 4, 7, 7)
export const AlignCenterIcon = standing('align-center', 11.25, 6, 8.5)
export const AlignRightIcon = standing('align-right', 18.5, 5, 10)
export const AlignTopIcon = lying('align-top', 4, 7, 7)
export const AlignMiddleIcon = lying('align-middle', 11.25, 6, 8.5)
export const AlignBottomIcon = lying('align-bottom', 18.5, 5, 10)

/** These stand among the icons that people put into designs, too, and are drawn as wide as those. */
export const GemIcon = icon('gem', {
  d: 'M6.5 4h11l4 5.5L12 20.5 2.5 9.5ZM2.5 9.5h19M6.5 4l2 5.5L12 4l3.5 5.5 2-5.5M8.5 9.5l3.5 11 3.5-11',
})
export const CirclesIcon = icon('circles', {
  d: circle(7.5, 12, 5) + circle(16.25, 12, 2.75) + circle(21.25, 12, 1.25),
})
export const PlasterIcon = icon('plaster', {
  transform: 'rotate(45 12 12)',
  d: 'M6 7.5h12a4.5 4.5 0 0 1 0 9H6a4.5 4.5 0 0 1 0-9ZM8 7.5v9M16 7.5v9M10.75 10.75h.01M13.25 10.75h.01M10.75 13.25h.01M13.25 13.25h.01',
})
export const KettleIcon = icon(
  'kettle',
  { d: 'M8.5 6h7l2.2 13.8a1 1 0 0 1-1 1.2H7.3a1 1 0 0 1-1-1.2Z' },
  { d: 'M15.5 6 20 7.5l-3.8 3M10.5 6V4.5a1.5 1.5 0 0 1 3 0V6M8 9H5a2 2 0 0 0-2 2.3l.6 4A2 2 0 0 0 5.6 17h1.1' },
)
