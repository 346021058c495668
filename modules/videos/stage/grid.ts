/** Lines over the film, on which things can catch. Sizes in percents of the picture. */
export type GridSettings = {
  enabled: boolean
  snapEnabled: boolean
  /** The lines that show on what something caught: the middle and the edges. */
  showGuides: boolean
  size: number
  gridType: 'lines' | 'dots'
  gridOpacity: number
  /** From how far away things catch on the middle and the edges. */
  snapThreshold: number
}

export const gridSizes = [2.5, 5, 10, 20]

export const usualGrid: GridSettings = {
  enabled: false,
  snapEnabled: true,
  showGuides: true,
  size: 5,
  gridType: 'lines',
  gridOpacity: 40,
  snapThreshold: 1.5,
}

export const snapToGrid = (value: number, { enabled, snapEnabled, size }: GridSettings): number =>
  enabled && snapEnabled ? Math.round(value / size) * size : value

const color = '#8a94a6'
const pictures = {
  lines: `linear-gradient(to right, ${color} 1px, transparent 1px), linear-gradient(${color} 1px, transparent 1px)`,
  dots: `radial-gradient(circle at 0 0, ${color} 1.5px, transparent 2px)`,
}

export const gridStyle = ({ gridType, size, gridOpacity }: GridSettings) => ({
  backgroundImage: pictures[gridType],
  backgroundSize: `${size}% ${size}%`,
  opacity: gridOpacity / 100,
})
