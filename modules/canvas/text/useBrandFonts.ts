import { useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { ensureFontLoaded } from '~/shared/fonts/fontLoading'
import { setBrandTextFont } from './defaultTextStyle'
import { brandFontsQuery } from './designFonts'

/** Loads the workspace's own files of the fonts that a design uses, and begins new texts in the brand's. */
export function useBrandFonts(): void {
  const { design, effectiveWorkspaceId } = useCanvasEditor()
  const { data: brand } = useQuery(brandFontsQuery(effectiveWorkspaceId))
  useEffect(() => setBrandTextFont(brand?.roles.body), [brand])
  useEffect(() => {
    const pages = design.store.pages.get()
    const used = new Set(pages.flatMap(({ elements }) => elements.flatMap(({ fontFamily }) => fontFamily ?? [])))
    for (const { name } of brand?.files ?? []) if (used.has(name)) void ensureFontLoaded(name, brand?.files)
  }, [design, brand])
}
