import { familyStack } from '~/shared/drawing/elements/text/textRunStyle'
import { ensureFontLoaded } from '~/shared/fonts/fontLoading'
import { offerWorkspaceFonts } from '~/shared/fonts/workspaceFonts'
import type { DesignPage } from './designPage'
import { fontsOf } from './drawPagePicture'

/** Each look of a page's texts, with all that is written in it. */
function looksOf(pages: DesignPage[]): Map<string, string> {
  const looks = new Map<string, string>()
  for (const { text, fontFamily, fontWeight = 400, fontStyle = 'normal' } of pages.flatMap((page) => page.elements)) {
    const look = `${fontStyle} ${fontWeight} 16px ${familyStack(fontFamily ?? 'Golos Text')}`
    if (text) looks.set(look, `${looks.get(look) ?? ''}${text}`)
  }
  return looks
}

/** Brings the typefaces in which pages are written: only then do their lines break where they will. */
export async function loadPageFonts(pages: DesignPage[]): Promise<void> {
  await offerWorkspaceFonts()
  const families = new Set(pages.flatMap((page) => [...fontsOf(page)]))
  await Promise.all([...families].map((family) => ensureFontLoaded(family, undefined, [400, 700])))
  // Other weights, italics and letters of some languages lie in files of their own.
  await Promise.allSettled(Array.from(looksOf(pages), ([look, words]) => document.fonts?.load(look, words)))
}
