import type { ShopDocument } from '~/packages/core/storefront/shop'

/** Documents below their headings, as they are called first, and in the order of the shop. Those without one come first. */
export function documentsByCategory<Document extends Pick<ShopDocument, 'category'>>(documents: Document[]) {
  const groups = new Map<string, { category: string; documents: Document[] }>([['', { category: '', documents: [] }]])
  for (const document of documents) {
    const category = document.category?.trim() ?? ''
    const group = groups.get(category.toLowerCase())
    if (group) group.documents.push(document)
    else groups.set(category.toLowerCase(), { category, documents: [document] })
  }
  return [...groups.values()].filter((group) => group.documents.length > 0)
}
