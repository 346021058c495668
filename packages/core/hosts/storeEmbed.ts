/** A store within the page of another website: its menu at "/order/havn/embed", and what guests open from there. */
export function isStoreEmbed(path: string): boolean {
  const [, area, , page] = path.split('/')
  return area === 'order' && page === 'embed'
}

export type StoreEmbed = {
  /** "auto" is as light or dark as the visitor's device. */
  theme: 'auto' | 'light' | 'dark'
  layout: 'grid' | 'list'
  /** Off where the menu is only to be read. */
  showCart: boolean
  /** The only one that is shown, by its id. */
  category?: string
}

const themes = ['light', 'dark'] as const

/** How the website wants the store to look, by the address in its frame. */
export function readStoreEmbed(search: string): StoreEmbed {
  const wanted = new URLSearchParams(search)
  return {
    theme: themes.find((theme) => theme === wanted.get('theme')) ?? 'auto',
    layout: wanted.get('layout') === 'list' ? 'list' : 'grid',
    showCart: wanted.get('cart') !== 'false',
    category: wanted.get('category') ?? undefined,
  }
}

/** What somebody pastes into their own website to sell there. */
export function buildStoreEmbedSnippet(
  { theme = 'auto', layout = 'grid', showCart = true, category }: Partial<StoreEmbed>,
  storeUrl: string,
): string {
  const wanted = new URLSearchParams()
  if (theme !== 'auto') wanted.set('theme', theme)
  if (layout !== 'grid') wanted.set('layout', layout)
  if (!showCart) wanted.set('cart', 'false')
  if (category) wanted.set('category', category)
  return `<iframe
  src="${storeUrl}/embed${wanted.size > 0 ? `?${wanted.toString()}` : ''}"
  width="100%"
  height="600"
  frameborder="0"
  style="border: none; min-height: 600px;"
  allow="payment"
></iframe>`
}
