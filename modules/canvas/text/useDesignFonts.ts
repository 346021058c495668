/*
 * Looks after the typefaces of an open design: it loads the brand's font files that are in use,
 * sets the font for new texts, reports missing families and registers used ones after a save. Most
 * of it waits for the brand query. Each effect reads the pages from the store when it runs, so
 * edits alone don't start it again.
 */
import { useEffect, useEffectEvent } from 'react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { shownFamily } from '~/packages/core/documents/fontNames'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { autoRegisterFonts } from '~/shared/fonts/autoRegisterFonts'
import { ensureFontLoaded, missingFonts } from '~/shared/fonts/fontLoading'
import { showToast } from '~/shared/ui/showToast'
import { setBrandTextFont } from './defaultTextStyle'
import { usedFonts } from './fonts'
import { familyNameOf } from './textPatch'
import { useBrandFonts } from '~/shared/fonts/brandFonts'

/** By then a typeface that is to be had has arrived. */
const patience = 2000

/** Says once which typefaces of the open design nobody has. Its texts keep their names. */
function useMissingFontNews(isKnown: boolean): void {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  // An effect event sees the current translation and design without being a dependency, so a
  // change of language doesn't restart the wait or forget what was told.
  const tell = useEffectEvent((told: Set<string>) => {
    const used = new Set(usedFonts(design.store.pages.get()))
    // A missing family may be a whole list in quotes; its first name is what gets compared with
    // the used ones.
    const fresh = [...missingFonts.get()].filter((family) => used.has(familyNameOf(family)) && !told.has(family))
    for (const family of fresh) told.add(family)
    // Families that share a shown name are named once. With nothing fresh, name is '' and no toast
    // appears.
    const [name = '', ...others] = new Set(fresh.map(shownFamily))
    if (!name) return
    const title = others.length
      ? t('fonts.fallbacks', '{{names}} are not available here. Other fonts are used instead', {
          names: [name, ...others].join(', '),
        })
      : t('fonts.fallback', '{{name}} is not available here. Another font is used instead', { name })
    showToast({ id: 'missing-fonts', kind: 'info', title, duration: 15_000 })
  })
  useEffect(() => {
    if (!isKnown || design.isReadOnly) return undefined
    const told = new Set<string>()
    let timer: ReturnType<typeof setTimeout>
    // Each change to the missing fonts starts the wait anew, so that one toast gathers them:
    // changes at 0 and 1.5 seconds give one at 3.5.
    const wait = () => {
      clearTimeout(timer)
      timer = setTimeout(() => tell(told), patience)
    }
    wait()
    const stop = missingFonts.subscribe(wait)
    return () => {
      clearTimeout(timer)
      stop()
    }
  }, [design, isKnown])
}

/** Loads the workspace's own files of the fonts that a design uses, begins new texts in the brand's, and lists those that it uses for all. */
export function useDesignFonts(): void {
  const { design, effectiveWorkspaceId, isGuest } = useCanvasEditor()
  const { data: brand } = useBrandFonts(effectiveWorkspaceId)
  // Guests don't wait for the brand's answer.
  useMissingFontNews(brand !== undefined || isGuest)
  useEffect(() => setBrandTextFont(brand?.roles.body), [brand])
  useEffect(() => {
    const used = new Set(usedFonts(design.store.pages.get()))
    for (const { name } of brand?.files ?? []) if (used.has(name)) void ensureFontLoaded(name, brand?.files)
  }, [design, brand])
  useEffect(() => {
    if (!brand || isGuest || design.isReadOnly) return undefined
    // Compared in lower case, so another spelling of a listed family isn't registered again.
    const listed = new Set(brand.families.map((family) => family.toLowerCase()))
    const list = () => {
      const used = new Set(usedFonts(design.store.pages.get()))
      const fresh = [...used].filter((family) => !listed.has(family.toLowerCase()))
      // Noted before the request goes out, so a save in the meantime doesn't send the same family
      // twice.
      for (const family of fresh) listed.add(family.toLowerCase())
      if (fresh.length > 0) void autoRegisterFonts(fresh, effectiveWorkspaceId)
    }
    window.addEventListener('zorvex:design-saved', list)
    return () => window.removeEventListener('zorvex:design-saved', list)
  }, [design, brand, isGuest, effectiveWorkspaceId])
}
