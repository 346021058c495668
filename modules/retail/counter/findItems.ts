import { plain } from '~/shared/ui/optionSearch'

type Item = {
  id: string
  name: string
  sku: string | null
  barcode: string | null
  category_id: string | null
  display_on_pos: boolean
}

/** What the counter sells, by the words that somebody types, within a category if there is one. */
export function findItems<One extends Item>(items: One[], search: string, category = ''): One[] {
  const words = plain(search).split(/\s+/).filter(Boolean)
  return items.filter((item) => {
    if (!item.display_on_pos || (category && item.category_id !== category)) return false
    if (words.length === 0) return true
    const known = plain([item.name, item.sku, item.barcode].join(' '))
    return words.every((word) => known.includes(word))
  })
}

/** The one that a scanner means, or that is left when somebody presses Enter. */
export function scannedItem<One extends Item>(items: One[], typed: string): One | undefined {
  const code = typed.trim().toLowerCase()
  if (!code) return undefined
  const exact = items.find(({ sku, barcode }) => barcode?.toLowerCase() === code || sku?.toLowerCase() === code)
  const found = findItems(items, typed)
  return exact ?? (found.length === 1 ? found[0] : undefined)
}
