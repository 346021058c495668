import { ArrowLeft } from 'lucide-react'
import { useState } from 'react'
import { useCanvasEditor, useEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { addDiagram } from './addDiagram'
import { brandScheme, colorSchemes } from './colorSchemes'
import { DiagramColorSchemePicker } from './DiagramColorSchemePicker'
import { DiagramItems } from './DiagramItems'
import { diagramKinds } from './diagramKinds'
import { DiagramPictureView } from './DiagramPictureView'

const none: string[] = []

/** A few words, and every diagram that can be made of them. */
export function DiagramBuilderPanel({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const { brandColors } = useEditorState()
  const [kept, setItems] = usePersistedState<string[]>('zorvex:diagram_items', none)
  const first = t('diagram.firstItems', 'Idea, Plan, Make, Show').split(', ')
  const items = kept.length > 0 ? kept : first
  const written = items.map((item) => item.trim()).filter(Boolean)
  const shown = written.length > 0 ? written : first
  const ofBrand = brandScheme(brandColors)
  const schemes = ofBrand ? [ofBrand, ...colorSchemes] : colorSchemes
  const [schemeId, setSchemeId] = useState<string>()
  const scheme = schemes.find(({ id }) => id === schemeId) ?? schemes[0]
  if (!scheme) return null
  return (
    <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
      <div className="-ms-1 flex items-center gap-1 pb-2">
        <IconButton size="sm" icon={ArrowLeft} label={t('diagram.back', 'All elements')} onClick={onClose} />
        <h3 className="text-sm font-medium">{t('diagram.title', 'Diagrams')}</h3>
      </div>
      <DiagramItems items={items} onChange={setItems} />
      <div className="py-3">
        <DiagramColorSchemePicker schemes={schemes} value={scheme.id} onChange={setSchemeId} />
      </div>
      <ul className="grid grid-cols-2 gap-2">
        {diagramKinds.map((kind) => (
          <li key={kind.id}>
            <button
              type="button"
              onClick={() => void addDiagram(editor, kind, shown, scheme)}
              className="group block w-full rounded-md text-start"
            >
              <span className="block h-20 rounded-md bg-white p-2 ring-1 ring-border group-hover:ring-2 group-hover:ring-primary">
                <DiagramPictureView picture={kind.picture(shown, scheme)} />
              </span>
              <span className="block truncate pt-1 text-xs">{t(kind.name.key, kind.name.english)}</span>
            </button>
          </li>
        ))}
      </ul>
    </div>
  )
}
