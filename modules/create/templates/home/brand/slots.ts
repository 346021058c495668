/** What of a list is shown where so many tiles fit, and how many stand behind the last one. */
export function slotsOf<Item>(items: Item[], fitting: number): { shown: Item[]; more: number } {
  if (items.length <= fitting) return { shown: items, more: 0 }
  const shown = items.slice(0, Math.max(0, fitting - 1))
  return { shown, more: items.length - shown.length }
}
