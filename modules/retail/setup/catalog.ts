import type { StoreSettings } from '~/packages/core/ordering/guestVenue'
import { storeTemplates, type IndustryPreset, type StarterCategory } from './presets'

/** What somebody wants to sell, by its place: "0-2", or "imp-0-2" for what was imported. */
export type Selection = Record<string, { selected: boolean; price: number }>

export type ImportedItem = { name: string; price: number; description: string; category: string }
export type ImportedCategory = {
  name: string
  color: string
  items: { name: string; price: number; description: string }[]
}

const colors = ['#0ea5e9', '#f59e0b', '#8b5cf6', '#ef4444', '#16a34a', '#ec4899']

const selectionOf = (categories: { items: { price: number }[] }[], keyOf: (category: number, item: number) => string) =>
  Object.fromEntries(
    categories.flatMap(({ items }, category) =>
      // What has no price yet waits for one.
      items.map(({ price }, item) => [keyOf(category, item), { selected: price > 0, price }]),
    ),
  ) as Selection

export const starterKey = (category: number, item: number) => `${category}-${item}`
export const importedKey = (category: number, item: number) => `imp-${category}-${item}`

/** The settings and the first choice of a kind of business. What it needs goes before the look of its template. */
export function applyIndustryPreset(settings: StoreSettings, preset: IndustryPreset, starter: StarterCategory[]) {
  const { id: industry, store_type, recommendedTemplateId: template_id, defaults } = preset
  const template = storeTemplates.find(({ id }) => id === template_id)
  return {
    settings: { ...settings, industry, store_type, template_id, ...template?.settings, ...defaults },
    selection: selectionOf(starter, starterKey),
  }
}

const isSame = (one: string, other: string) => one.trim().toLowerCase() === other.trim().toLowerCase()

/** Adds what was read elsewhere. What is there by that name already stays as it is. */
export function mergeImportedItems(before: ImportedCategory[], found: ImportedItem[], usualCategory: string) {
  const categories = before.map((category) => ({ ...category, items: [...category.items] }))
  for (const { name, price, description, category } of found) {
    const wanted = category.trim() || usualCategory
    let into = categories.find((one) => isSame(one.name, wanted))
    if (!into) {
      into = { name: wanted, color: colors[categories.length % colors.length]!, items: [] }
      categories.push(into)
    }
    if (!into.items.some((item) => isSame(item.name, name))) into.items.push({ name, price, description })
  }
  return { categories, selection: selectionOf(categories, importedKey) }
}

export type SeedEntry = {
  category: { name: string; color: string }
  items: { name: string; description: string; price: number; popular?: boolean }[]
}

/** What is ticked, with the prices that were typed. */
export function chosenCatalog(
  categories: { name: string; color: string; items: { name: string; description?: string; popular?: boolean }[] }[],
  selection: Selection,
  keyOf: (category: number, item: number) => string,
): SeedEntry[] {
  return categories
    .map(({ name, color, items }, category) => ({
      category: { name, color },
      items: items.flatMap(({ name: itemName, description = '', popular }, item) => {
        const choice = selection[keyOf(category, item)]
        return choice?.selected ? [{ name: itemName, description, price: choice.price, popular }] : []
      }),
    }))
    .filter(({ items }) => items.length > 0)
}
