import { useEffect } from 'react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { ensureFontLoaded } from '~/shared/fonts/fontLoading'
import { setBrandTextFont } from './defaultTextStyle'
import { usedFonts } from './fonts'
import { useBrandFonts } from '~/shared/fonts/brandFonts'

/** Loads the workspace's own files of the fonts that a design uses, and begins new texts in the brand's. */
export function useDesignFonts(): void {
  const { design, effectiveWorkspaceId } = useCanvasEditor()
  const { data: brand } = useBrandFonts(effectiveWorkspaceId)
  useEffect(() => setBrandTextFont(brand?.roles.body), [brand])
  useEffect(() => {
    const used = new Set(usedFonts(design.store.pages.get()))
    for (const { name } of brand?.files ?? []) if (used.has(name)) void ensureFontLoaded(name, brand?.files)
  }, [design, brand])
}
