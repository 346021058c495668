import { withoutTag } from '~/packages/core/documents/fontNames'
import { dataUrlOf } from '~/packages/core/files/dataUrlOf'
import type { UploadedMedia } from '~/shared/drawing/media/uploadMedia'
import type { DesignPage, PageFont } from '~/shared/drawing/page/designPage'
import { fontsOf } from '~/shared/drawing/page/drawPagePicture'
import { offerPageFonts } from '~/shared/drawing/page/pageFonts'
import { injectScopedFontFace } from '~/shared/fonts/fontLoading'
import { detectFontFormat, getFontRegistry, getSubfamilyFromDescriptor } from '~/shared/fonts/FontRegistry'
import { workspaceFonts } from '~/shared/fonts/workspaceFonts'

export type OwnFont = { family: string; bytes: Uint8Array<ArrayBuffer>; weight: number; isItalic: boolean }
type Taken = { look: Omit<PageFont, 'storageKey'>; file: File; rule?: HTMLStyleElement }

/** The typefaces within a file that is being read. */
export type OwnTypefaces = {
  /** Lets texts be measured in a font; false for one that browsers can't read. */
  take: (font: OwnFont) => Promise<boolean>
  /** Stores those that the pages show, and names them there. */
  keptWith: (pages: DesignPage[], store: StoreFont) => Promise<DesignPage[]>
  /** Once the file is read, the stored ones serve. */
  release: () => void
}
export type StoreFont = (font: File) => Promise<UploadedMedia | null>

/** In milliseconds. The file holds the font: it has not far to come. */
const patience = 10_000

/** In bytes, of all fonts of a file together. What goes beyond is shown in the nearest typeface. */
const largest = 100 * 1024 * 1024

const endings: Record<string, string | undefined> = { opentype: 'otf', woff: 'woff', woff2: 'woff2' }

async function load({ family, bytes, weight, isItalic }: OwnFont): Promise<Taken | undefined> {
  const format = detectFontFormat(bytes)
  const ending = endings[format] ?? 'ttf'
  const file = new File([bytes], `${withoutTag(family)}.${ending}`, { type: `font/${ending}` })
  const look = { family, weight: String(weight), style: isItalic ? 'italic' : 'normal' }
  const rule = injectScopedFontFace({ ...look, url: await dataUrlOf(file), format })
  try {
    const late = new Promise((_, reject) => setTimeout(reject, patience, new Error('It takes too long')))
    await Promise.race([document.fonts.load(`${look.style} ${weight} 16px "${family}"`), late])
  } catch (error) {
    console.warn('A typeface of the file could not be read:', error)
    rule?.remove()
    return undefined
  }
  const descriptor = { family, weight, style: isItalic ? ('italic' as const) : ('normal' as const) }
  const subfamilyName = getSubfamilyFromDescriptor(descriptor)
  const names = { familyName: family, postscriptName: `${family}-${subfamilyName.replaceAll(' ', '')}`, subfamilyName }
  getFontRegistry().registerEmbeddedFont({ ...names, fontData: bytes, subsetPrefix: family.slice(0, 6) })
  return { look, file, rule }
}

export async function createOwnTypefaces(): Promise<OwnTypefaces> {
  // What the workspace has uploaded comes first.
  await workspaceFonts()
  const known = new Map<string, Promise<Taken | undefined>>()
  let fonts: Taken[] = []
  let room = largest

  /** One that can't be read never stops an import. */
  async function loadOne(font: OwnFont): Promise<Taken | undefined> {
    const { length } = font.bytes
    if (length > room) return undefined
    room -= length
    const taken = await load(font).catch(() => undefined)
    if (taken) fonts.push(taken)
    return taken
  }
  function release(): void {
    getFontRegistry().releaseImportedFonts()
    for (const { rule } of fonts) rule?.remove()
    fonts = []
  }
  return {
    async take(font) {
      const key = `${font.family} ${font.weight} ${font.isItalic}`
      const loading = known.get(key) ?? loadOne(font)
      known.set(key, loading)
      return (await loading) !== undefined
    },
    async keptWith(pages, store) {
      const shown = pages.map(fontsOf)
      const used = fonts.filter(({ look }) => shown.some((families) => families.has(look.family)))
      const stored: PageFont[] = []
      const addresses = new Map<string, string>()
      for (const { look, file } of used) {
        const kept = await store(file).catch(() => null)
        if (!kept) continue
        stored.push({ ...look, storageKey: kept.storageKey })
        addresses.set(kept.storageKey, kept.url)
      }
      release()
      const named = pages.map((page, at) => {
        const own = stored.filter(({ family }) => shown[at]?.has(family))
        return own.length > 0 ? { ...page, fonts: own } : page
      })
      offerPageFonts(named, (key) => addresses.get(key))
      return named
    },
    release,
  }
}
