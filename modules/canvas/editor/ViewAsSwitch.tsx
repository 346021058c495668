import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { closeToast, showToast } from '~/shared/ui/showToast'
import { useCanvasEditor } from './CanvasEditorContext'
import { useViewModeOverride } from './useViewModeOverride'

const toastId = 'tried-template'

/** Shows the author of a template what it allows to those who use it. */
export function ViewAsSwitch() {
  const { t } = useTranslation('editor')
  const { design, effectiveProjectType } = useCanvasEditor()
  const { setViewMode } = useViewModeOverride()
  const label = t('canvasStyleEditor.viewAs', 'View as:')
  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-1 border-b px-4 py-2 text-sm">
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
          const tried = design.store.pages.get()
          setViewMode(mode)
          if (design.store.pages.get() === tried) return
          showToast({
            id: toastId,
            title: t('canvasStyleEditor.triedOnly', 'The template is as it was before you tried it'),
            action: { label: t('canvasStyleEditor.keepTried', 'Keep what I changed'), onClick: design.undo },
          })
          // From the next step on something else would be taken back.
          const stop = design.history.subscribe(() => {
            stop()
            closeToast(toastId)
          })
        }}
      />
      {effectiveProjectType === 'restricted_design' && (
        <span className="text-muted-foreground">
          {t('canvasStyleEditor.trying', 'Try it as others will. None of it stays in the template')}
        </span>
      )}
    </div>
  )
}
