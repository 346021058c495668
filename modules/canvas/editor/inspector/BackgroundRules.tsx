import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor, useCanvasEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import { backgroundKey } from '~/shared/drawing/permissions/designPermissions'
import { Button } from '~/shared/ui/Button'
import { Switch } from '~/shared/ui/Switch'

/** Whether those who use a template may choose other backgrounds, page by page or for all. */
export function BackgroundRules() {
  const { t } = useTranslation('editor')
  const { effectiveProjectType, isViewerRole, onBackgroundPermissionsChange } = useCanvasEditor()
  const { pages, currentPage, designMetadataLocal } = useCanvasEditorState()
  const backgroundId = currentPage?.background?.id
  if (effectiveProjectType !== 'template' || isViewerRole || !backgroundId) return null
  const isFixed = (id = '') => designMetadataLocal.element_permissions?.[id]?.[backgroundKey] === 'deny'
  const isFixedHere = isFixed(backgroundId)
  const rules = (isOn: boolean) => (isOn ? { [backgroundKey]: 'deny' } : {})
  const differs = pages.some(({ background }) => background && isFixed(background.id) !== isFixedHere)
  return (
    <>
      <Switch
        label={t('backgroundRules.fixed', 'Locked for everyone who uses the template')}
        value={isFixedHere}
        onChange={(isOn) => onBackgroundPermissionsChange(rules(isOn), 'page')}
      />
      {differs && (
        <Button size="sm" variant="soft" onClick={() => onBackgroundPermissionsChange(rules(isFixedHere), 'all')}>
          {t('backgroundRules.forAll', 'The same on all pages')}
        </Button>
      )}
    </>
  )
}
