import { contrastOf } from '~/packages/core/brand/brandTheme'

/** Less than this, and a part is lost in what lies behind it. */
const leastSeen = 1.25
/** From here on it stands out. */
const clear = 3

/** The colours that are seen on a ground, first those that stand out from it. */
export function seenColors(colors: string[], ground: string): string[] {
  const seen = [...new Set(colors)].filter((color) => contrastOf(color, ground) >= leastSeen)
  const isClear = (color: string) => contrastOf(color, ground) >= clear
  return [...seen.filter(isClear), ...seen.filter((color) => !isClear(color))]
}
