import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { useCanvasEditor } from './CanvasEditorContext'
import { useViewModeOverride } from './useViewModeOverride'

/** Shows the author of a template what it allows to those who use it. */
export function ViewAsSwitch() {
  const { t } = useTranslation('editor')
  const { design, effectiveProjectType } = useCanvasEditor()
  const { setViewMode } = useViewModeOverride()
  const label = t('canvasStyleEditor.viewAs', 'View as:')
  return (
    <div className="flex items-center gap-2 border-b px-4 py-2 text-sm">
      <span className="text-muted-foreground">{label}</span>
      <SegmentedRadioGroup
        hideLabel
        size="sm"
        label={label}
        value={effectiveProjectType}
        options={[
          { value: 'template', label: t('canvasStyleEditor.template', 'Template') },
          { value: 'restricted_design', label: t('canvasStyleEditor.restricted', 'Restricted') },
        ]}
        onChange={(mode) => {
          design.commitInteraction()
          setViewMode(mode)
        }}
      />
    </div>
  )
}
