import { ensureFontLoaded } from '~/shared/fonts/fontLoading'
import { workspaceFonts } from '~/shared/fonts/workspaceFonts'

/** Typefaces that somebody chose for cells, also those that the workspace has brought along. */
export async function loadSheetFonts(families: string[]): Promise<void> {
  if (families.length === 0) return
  const files = await workspaceFonts()
  await Promise.all(families.map((family) => ensureFontLoaded(family, files, [400, 700])))
}
