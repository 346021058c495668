type Sized = { width: number; height: number }

/** How most of some templates stand. Square ones don't say, unless they are most of them. */
export function detectOrientation(templates: Sized[]): 'portrait' | 'landscape' | 'mixed' {
  const ratios = templates.map(({ width, height }) => width / height).filter((ratio) => ratio > 0 && ratio < Infinity)
  const portrait = ratios.filter((ratio) => ratio < 0.85).length
  const landscape = ratios.filter((ratio) => ratio > 1.2).length
  const sided = portrait + landscape
  if (sided * 2 < ratios.length || sided === 0) return 'mixed'
  if (portrait / sided >= 0.6) return 'portrait'
  return landscape / sided >= 0.6 ? 'landscape' : 'mixed'
}
