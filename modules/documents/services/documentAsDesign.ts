import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { DocumentPageSettings } from '~/shared/writing/document/pageSettings'

/** Lays a text out on its pages, and answers them as those of a design. Its pictures keep their addresses. */
export async function documentAsDesign(
  html: string,
  settings: DocumentPageSettings,
  onPage?: (number: number, count: number) => void,
): Promise<DesignPage[]> {
  const { designPages } = await import('~/modules/documents/paper/designPages')
  return designPages(html, settings, onPage)
}
