import { Shapes } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { useCanvasEditor, useCanvasEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import { layerName } from '~/modules/canvas/editor/panels/layerRows'
import { elementIcons } from '~/modules/canvas/editor/elementIcons'
import { InspectorSection } from './InspectorSection'

const isRule = (rules: unknown) =>
  typeof rules === 'object' && rules !== null && Object.values(rules).some((rule) => rule && rule !== 'allow')

/** Elements of the page of which the template keeps something back, to go to one of them. */
export function QuickPermissionsList() {
  const { t } = useTranslation('editor')
  const { selectElements } = useCanvasEditor()
  const { elements, designMetadataLocal } = useCanvasEditorState()
  const restricted = elements.filter(({ id, metadata }) =>
    isRule(designMetadataLocal.element_permissions?.[id] ?? metadata?.permissions),
  )
  if (!restricted.length) return null
  const words = t('canvasPropertiesPanel.quickPermissionsSelect', 'Select element')
  return (
    <InspectorSection
      title={t('canvasPropertiesPanel.quickPermissions', 'Restricted elements')}
      count={restricted.length}
    >
      <ul className="-mx-2 max-h-64 overflow-y-auto">
        {restricted.map((element) => {
          const { id, type, parentId } = element
          const Icon = elementIcons[type] ?? Shapes
          return (
            <li key={id}>
              <button
                type="button"
                title={words}
                onClick={() => selectElements([id], parentId)}
                className="flex h-8 w-full items-center gap-2 rounded-md px-2 text-sm hover:bg-hover"
              >
                <Icon size={14} className="shrink-0 text-muted-foreground" aria-hidden />
                <span className="truncate">{layerName(element)}</span>
              </button>
            </li>
          )
        })}
      </ul>
    </InspectorSection>
  )
}
