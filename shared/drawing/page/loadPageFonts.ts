import { ensureFontLoaded } from '~/shared/fonts/fontLoading'
import { offerWorkspaceFonts } from '~/shared/fonts/workspaceFonts'
import type { DesignPage } from './designPage'
import { fontsOf } from './drawPagePicture'

/** Brings the typefaces in which pages are written: only then do their lines break where they will. */
export async function loadPageFonts(pages: DesignPage[]): Promise<void> {
  await offerWorkspaceFonts()
  const families = new Set(pages.flatMap((page) => [...fontsOf(page)]))
  await Promise.all([...families].map((family) => ensureFontLoaded(family, undefined, [400, 700])))
}
