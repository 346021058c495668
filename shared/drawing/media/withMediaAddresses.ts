import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement, TableConfig } from '~/shared/drawing/page/element'
import { resolveStorageKeys } from '~/packages/core/files/signedUrls'
import { offerPageFonts } from '~/shared/drawing/page/pageFonts'
import { collectPageStorageKeys } from './elementStorageKeys'

type Addresses = Record<string, string>
type Stored = { imageSrc?: string; imageStorageKey?: string }

/** The same record where its address is the right one already. */
function withAddress<T extends Stored>(record: T, addresses: Addresses): T {
  const imageSrc = record.imageStorageKey && addresses[record.imageStorageKey]
  return imageSrc && imageSrc !== record.imageSrc ? { ...record, imageSrc } : record
}

function tableWithAddresses(table: TableConfig, addresses: Addresses): TableConfig {
  const cells = table.cells.map((row) => row.map((cell) => withAddress(cell, addresses)))
  const isSame = cells.every((row, line) => row.every((cell, column) => cell === table.cells[line]?.[column]))
  return isSame ? table : { ...table, cells }
}

/** The same element where all of its addresses are the right ones already. */
export function elementWithAddresses(element: CanvasElement, addresses: Addresses): CanvasElement {
  const { videoStorageKey, thumbnailStorageKey, tableConfig: table } = element
  const shown = withAddress(element, addresses)
  const videoSrc = (videoStorageKey && addresses[videoStorageKey]) || element.videoSrc
  const videoThumbnail = (thumbnailStorageKey && addresses[thumbnailStorageKey]) || element.videoThumbnail
  const tableConfig = table && tableWithAddresses(table, addresses)
  const isSame = videoSrc === element.videoSrc && videoThumbnail === element.videoThumbnail && tableConfig === table
  if (isSame) return shown
  return {
    ...shown,
    ...(videoSrc && { videoSrc }),
    ...(videoThumbnail && { videoThumbnail }),
    ...(tableConfig && { tableConfig }),
  }
}

type Shown = Pick<DesignPage, 'elements' | 'background' | 'fonts'>

/** Stored files are reached by addresses that end after a while: pages are opened with fresh ones, and their typefaces with them. */
export function withMediaAddresses<Page extends Shown>(pages: Page[], addresses: Addresses): Page[] {
  if (!Object.keys(addresses).length) return pages
  offerPageFonts(pages, (key) => addresses[key])
  return pages.map((page) => ({
    ...page,
    background: page.background && withAddress(page.background, addresses),
    elements: page.elements.map((element) => elementWithAddresses(element, addresses)),
  }))
}

/**
 * The same for whatever comes from outside the open design: blocks, templates, versions, the clipboard, an assistant. What
 * stood there may have been written down long ago.
 */
export async function withFreshMedia<Page extends Shown>(pages: Page[], designId?: string): Promise<Page[]> {
  return withMediaAddresses(pages, await resolveStorageKeys(collectPageStorageKeys(pages), 'assets', designId))
}
