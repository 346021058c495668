import { useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor, useCanvasEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { InspectorSection } from './InspectorSection'
import { usedColors } from './usedColors'

const mostShown = 16

/** What is shown while a colour is picked: the others keep their places. */
type Picking = { colors: string[]; old: string; next: string }

/** The colours of the design: changing one changes it wherever it is used, and shows so while it is picked. */
export function ColorsSection() {
  const { t } = useTranslation('editor')
  const { isViewerRole, previewColors, commitColor } = useCanvasEditor()
  const { pages } = useCanvasEditorState()
  const [picking, setPicking] = useState<Picking>()
  const latest = useRef('')
  const colors = picking?.colors ?? usedColors(pages).slice(0, mostShown)
  if (isViewerRole || !colors.length) return null
  const pick = (old: string, next: string) => {
    latest.current = next
    setPicking({ colors, old, next })
    previewColors({ [old]: next })
  }
  const finish = (old: string) => {
    setPicking(undefined)
    commitColor(old, latest.current)
  }
  return (
    <InspectorSection title={t('colors.title', 'Colours of this design')}>
      <div className="flex flex-wrap">
        {colors.map((color) => (
          <ColorPicker
            key={color}
            hideLabel
            onlySwatch
            label={t('colors.replace', 'Replace {{color}}', { color: color.toUpperCase() })}
            value={picking?.old === color ? picking.next : color}
            onChange={(next) => pick(color, next)}
            onCommit={() => finish(color)}
          />
        ))}
      </div>
    </InspectorSection>
  )
}
