import { withoutTag } from '~/packages/core/documents/fontNames'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { injectScopedFontFace, isOwnAddress } from '~/shared/fonts/fontLoading'
import type { DesignPage, PageFont } from './designPage'

/** Those that pages of this tab brought along, by their families. */
const offered = new Map<string, PageFont[]>()

/** Makes the typefaces known that came with pages, before a text is shown in them. A browser fetches only what it shows. */
export function offerPageFonts(
  pages: Pick<DesignPage, 'fonts'>[],
  addressOf: (storageKey: string) => string | undefined,
): void {
  for (const font of pages.flatMap(({ fonts = [] }) => fonts)) {
    const { storageKey, family, weight, style } = font
    // Under any other name a page of a stranger could change the letters of the whole application.
    if (withoutTag(family) === family) continue
    const url = resolveMediaSrc(addressOf(storageKey))
    // An address from elsewhere would learn who reads, and one that waits in this browser to be stored ends.
    if (url === storageKey || !isOwnAddress(url)) continue
    injectScopedFontFace({ family, weight: String(weight), style: String(style), url })
    const known = offered.get(family) ?? []
    if (!known.some((one) => one.weight === weight && one.style === style)) offered.set(family, [...known, font])
  }
}

/** Whether a colleague has added pages whose typefaces are not here yet. */
export const lacksFonts = ({ fonts = [] }: DesignPage): boolean => fonts.some(({ family }) => !offered.has(family))

/** A text that came from another page takes its typeface along, which may be named nowhere else later. */
export function withUsedFonts(page: DesignPage, familiesOf: (page: DesignPage) => Set<string>): DesignPage {
  if (offered.size === 0) return page
  const named = new Set(page.fonts?.map(({ family }) => family))
  const missing = [...familiesOf(page)].flatMap((family) => (named.has(family) ? [] : (offered.get(family) ?? [])))
  return missing.length > 0 ? { ...page, fonts: [...(page.fonts ?? []), ...missing] } : page
}
