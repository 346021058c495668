import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBrandSwatches } from '~/shared/brand/brandColors'
import type { Option } from '~/shared/ui/options'
import { usedColors } from './usedColors'

const mostUsed = 14

/** What is at hand where a colour is picked: the colours of the brand and its palettes, then those of the design. */
export function useDesignSwatches(): Option[] {
  const { t } = useTranslation('editor')
  const { design, effectiveWorkspaceId, isGuest } = useCanvasEditor()
  const { data: ofBrand = [] } = useBrandSwatches(effectiveWorkspaceId, { enabled: !isGuest })
  const known = new Set(ofBrand.map(({ value }) => value))
  const group = t('fill.inDesign', 'In this design')
  const others = usedColors(design.store.pages.get()).filter((color) => !known.has(color))
  return [...ofBrand, ...others.slice(0, mostUsed).map((value) => ({ value, label: value.toUpperCase(), group }))]
}
