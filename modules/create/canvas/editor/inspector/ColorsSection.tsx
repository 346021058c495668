import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { recolorDesign } from '~/modules/create/canvas/commands/recolor'
import type { DesignPage } from '~/modules/create/canvas/document/design'
import { useObservable } from '~/modules/create/canvas/document/observable'
import { useCanvasEditor } from '~/modules/create/canvas/editor/CanvasEditorContext'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { InspectorSection } from './InspectorSection'
import { usedColors } from './usedColors'

const mostShown = 16

type Picking = { pages: DesignPage[]; old: string; next: string }

/** The colours of the design: changing one changes it wherever it is used, and shows so while it is picked. */
export function ColorsSection() {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const pages = useObservable(design.store.pages)
  /** Replaced in the pages as they were: on its way a colour may pass one that is used elsewhere. */
  const [picking, setPicking] = useState<Picking>()
  const colors = usedColors(picking?.pages ?? pages).slice(0, mostShown)
  if (design.isReadOnly || !colors.length) return null
  const pick = (old: string, next: string) => {
    const start = picking?.old === old ? picking.pages : design.store.pages.get()
    setPicking({ pages: start, old, next })
    design.runLive(recolorDesign(start, { [old]: next }))
  }
  const finish = () => {
    setPicking(undefined)
    design.settle()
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
            onCommit={finish}
          />
        ))}
      </div>
    </InspectorSection>
  )
}
