import type { ColorCombination } from '~/shared/brand/kitLooks'
import { contrastOf } from '~/packages/core/brand/brandTheme'

/** How well a colour is read on another one, by the common rules for text. */
export function levelOf(ratio: number): 'AAA' | 'AA' | 'AA large' | 'fail' {
  if (ratio >= 7) return 'AAA'
  if (ratio >= 4.5) return 'AA'
  return ratio >= 3 ? 'AA large' : 'fail'
}

/** Which colour of a combination is the ground, which one is read on it best, and what is left for marks. */
export function contrastLook({ colors, bgHex }: Pick<ColorCombination, 'colors' | 'bgHex'>) {
  const all = colors.map(({ hex }) => hex)
  const near = (ground: string) => all.toSorted((one, other) => contrastOf(one, ground) - contrastOf(other, ground))
  // The colour of the combination that comes nearest to the chosen ground takes its place.
  const ground = near(bgHex)[0] ?? bgHex
  const [text = '#000000', ...others] = near(ground).toReversed()
  return { ground, text, marks: others.filter((hex) => hex !== ground) }
}
