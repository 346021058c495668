/** What somebody wants to buy, by the addresses of the products. It travels in the address of the page, so that it needs no storage. */
export type CartLine = { slug: string; quantity: number }

export const most = 99
const mostLines = 50

export function readCart(text: string | null | undefined): CartLine[] {
  const lines = new Map<string, number>()
  for (const part of (text ?? '').split('_').slice(0, mostLines)) {
    const [, slug = '', count = ''] = /^([a-z0-9-]{1,60})\.(\d{1,4})$/.exec(part) ?? []
    const quantity = Math.min(Number(count) + (lines.get(slug) ?? 0), most)
    if (slug && quantity > 0) lines.set(slug, quantity)
  }
  return [...lines].map(([slug, quantity]) => ({ slug, quantity }))
}

export const writeCart = (lines: CartLine[]): string =>
  lines
    .filter(({ quantity }) => quantity > 0)
    .map(({ slug, quantity }) => `${slug}.${quantity}`)
    .join('_')

export const addToCart = (lines: CartLine[], slug: string, quantity = 1): CartLine[] =>
  readCart(writeCart([...lines, { slug, quantity: Math.min(quantity, most) }]))

export function setQuantity(lines: CartLine[], slug: string, quantity: number): CartLine[] {
  const next = lines.map((line) =>
    line.slug === slug ? { slug, quantity: Math.min(Math.max(Math.trunc(quantity) || 0, 0), most) } : line,
  )
  return next.filter((line) => line.quantity > 0)
}
