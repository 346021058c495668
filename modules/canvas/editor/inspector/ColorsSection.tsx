import { ChevronRight } from 'lucide-react'
import { colorsOfDesign } from '~/modules/canvas/colors/designColors'
import { useCanvasEditor, useCanvasEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { InspectorSection } from './InspectorSection'

const mostShown = 9

/** The way to the colours of the whole design, with the first of them. */
export function ColorsSection() {
  const { t } = useTranslation('editor')
  const { isViewerRole, setLeftPanelTab } = useCanvasEditor()
  const { pages } = useCanvasEditorState()
  const colors = colorsOfDesign(pages).slice(0, mostShown)
  if (isViewerRole || colors.length === 0) return null
  return (
    <InspectorSection title={t('colors.title', 'Colors of this design')}>
      <button
        type="button"
        aria-label={t('colors.open', 'Change the colors of this design')}
        onClick={() => setLeftPanelTab('colors')}
        className="touch-target relative -mx-2 flex h-8 items-center gap-1.5 rounded-md px-2 hover:bg-hover"
      >
        {colors.map((color) => (
          <span key={color} style={{ background: color }} className="size-4 rounded-full ring-1 ring-foreground/15" />
        ))}
        <ChevronRight size={16} className="ms-auto text-muted-foreground rtl:-scale-x-100" aria-hidden />
      </button>
    </InspectorSection>
  )
}
