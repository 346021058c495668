import type { Paint } from '~/modules/create/services/page/element'
import { splitArguments } from '~/modules/vectors/services/colors/cssStops'
import { isCssGradient, paintToCss } from './cssGradients'

export type TwoColors = { from: string; to: string; angle: number }

const withoutPlace = (stop = '') => stop.replace(/\s+-?[\d.]+(%|px).*$/, '')

/** The ends of a gradient; of a plain colour, that colour and white. */
export function readTwoColors(given: Paint | undefined): TwoColors {
  const paint = paintToCss(given)
  if (!isCssGradient(paint))
    return { from: paint && paint !== 'transparent' ? paint : '#3d4657', to: '#ffffff', angle: 180 }
  const parts = splitArguments(paint.slice(paint.indexOf('(') + 1, paint.lastIndexOf(')')))
  const angle = /^(-?[\d.]+)deg$/.exec(parts[0] ?? '')?.[1]
  const stops = angle === undefined && !/^(to |circle|ellipse|at )/.test(parts[0] ?? '') ? parts : parts.slice(1)
  return { from: withoutPlace(stops[0]), to: withoutPlace(stops.at(-1)), angle: Number(angle ?? 180) }
}

export const twoColorGradient = ({ from, to, angle }: TwoColors): string =>
  `linear-gradient(${Math.round(angle)}deg, ${from}, ${to})`
