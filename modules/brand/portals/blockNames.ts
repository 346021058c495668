/** What can stand on a portal, with the titles by which sections name it. */
export const sectionTitles = {
  hero: ['hero'],
  brand_kit: ['brand identity'],
  asset_grid: ['asset gallery'],
  rich_text: ['text content'],
  cta: ['call to action'],
  document_library: ['document library', 'documents'],
  video_media: ['video media'],
  collection_grid: ['collection grid'],
  brand_asset_grid: ['brand assets'],
  template_grid: ['template gallery', 'templates'],
  template_collection_grid: ['template collections'],
  product_showcase: ['product showcase'],
}

export type BlockType = keyof typeof sectionTitles

/** The type of block that the title of a section names; null for any other title. */
export function blockTypeForSectionTitle(title: string): BlockType | null {
  const wanted = title.trim().replace(/\s+/g, ' ').toLowerCase()
  const found = Object.entries(sectionTitles).find(([, titles]) => titles.includes(wanted))
  return found ? (found[0] as BlockType) : null
}
