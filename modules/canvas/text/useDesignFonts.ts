import { useEffect } from 'react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { autoRegisterFonts } from '~/shared/fonts/autoRegisterFonts'
import { ensureFontLoaded } from '~/shared/fonts/fontLoading'
import { setBrandTextFont } from './defaultTextStyle'
import { usedFonts } from './fonts'
import { useBrandFonts } from '~/shared/fonts/brandFonts'

/** Loads the workspace's own files of the fonts that a design uses, begins new texts in the brand's, and lists those that it uses for all. */
export function useDesignFonts(): void {
  const { design, effectiveWorkspaceId, isGuest } = useCanvasEditor()
  const { data: brand } = useBrandFonts(effectiveWorkspaceId)
  useEffect(() => setBrandTextFont(brand?.roles.body), [brand])
  useEffect(() => {
    const used = new Set(usedFonts(design.store.pages.get()))
    for (const { name } of brand?.files ?? []) if (used.has(name)) void ensureFontLoaded(name, brand?.files)
  }, [design, brand])
  useEffect(() => {
    if (!brand || isGuest || design.isReadOnly) return undefined
    const listed = new Set(brand.families.map((family) => family.toLowerCase()))
    const list = () => {
      const used = new Set(usedFonts(design.store.pages.get()))
      const fresh = [...used].filter((family) => !listed.has(family.toLowerCase()))
      for (const family of fresh) listed.add(family.toLowerCase())
      if (fresh.length > 0) void autoRegisterFonts(fresh, effectiveWorkspaceId)
    }
    window.addEventListener('zorvex:design-saved', list)
    return () => window.removeEventListener('zorvex:design-saved', list)
  }, [design, brand, isGuest, effectiveWorkspaceId])
}
