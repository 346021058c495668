import { isItem, isSection, shownEntries, type MenuEntry } from './menuEntries'

/** In pixels. `menuSurface` and the rows of `MenuContent` have the same. */
const [padding, lineHeight, headingHeight, secondLine] = [8, 9, 26, 16]
const rowHeight = { mouse: 32, touch: 44 }

type Split = { visibleActions: MenuEntry[]; overflowActions: MenuEntry[] }

/**
 * Parts a menu that is higher than its room: what fits beside an entry "More", and what stands behind that. Groups stay whole
 * where the first of them fits.
 */
export function splitMenuActions(actions: MenuEntry[], room: number, isTouched = false): Split {
  const shown = shownEntries(actions)
  const itemHeight = isTouched ? rowHeight.touch : rowHeight.mouse
  const heightOf = (entry: MenuEntry) =>
    isItem(entry) ? itemHeight + (entry.text ? secondLine : 0) : entry === 'line' ? lineHeight : headingHeight
  const whole = shown.reduce((sum, entry) => sum + heightOf(entry), padding)
  // Nobody knows how much a part of its own will hold.
  if (whole <= room || shown.some(isSection)) return { visibleActions: shown, overflowActions: [] }

  let left = room - padding - itemHeight - lineHeight
  let end = shown.findIndex((entry) => (left -= heightOf(entry)) < 0)
  if (end < 0) end = shown.length
  const lastLine = shown.slice(0, end).lastIndexOf('line')
  const cut = Math.max(1, lastLine > 0 ? lastLine : end)
  const rest = shown.slice(cut)
  return { visibleActions: shown.slice(0, cut), overflowActions: rest[0] === 'line' ? rest.slice(1) : rest }
}
