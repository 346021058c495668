import { Lock, LockOpen, Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useCanvasGuides } from '~/modules/canvas/editor/useCanvasGuides'
import { useRulers } from '~/modules/canvas/editor/useRulers'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import { Switch } from '~/shared/ui/Switch'
import { InspectorSection } from './InspectorSection'

export function GuidesSection() {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const { guides, showGuides, lockGuides, setShowGuides, setLockGuides, addGuide, updateGuide, deleteGuide } =
    useCanvasGuides()
  const rulers = useRulers(design)
  const lockWords = lockGuides ? t('guides.unlock', 'Unlock guides') : t('guides.lock', 'Lock guides')
  const isFixed = design.isReadOnly || lockGuides
  return (
    <InspectorSection
      title={t('guides.title', 'Guides')}
      actions={
        guides.length > 0 &&
        !design.isReadOnly && (
          <IconButton
            size="sm"
            icon={lockGuides ? Lock : LockOpen}
            label={lockWords}
            aria-pressed={lockGuides}
            onClick={() => setLockGuides(!lockGuides)}
          />
        )
      }
    >
      {guides.length > 0 && (
        <Switch label={t('guides.show', 'Show guides')} value={showGuides} onChange={setShowGuides} />
      )}
      <div className="max-md:hidden">
        <Switch
          label={t('guides.rulers', 'Show rulers')}
          value={rulers.isShown}
          onChange={(isShown) => rulers.set({ isShown })}
        />
      </div>
      {guides.map(({ id, orientation, position }) => (
        <div key={id} className="flex items-center gap-1">
          <div className="min-w-0 flex-1">
            <NumberField
              inset
              label={orientation === 'horizontal' ? t('guides.fromTop', 'From top') : t('guides.fromLeft', 'From left')}
              value={position}
              disabled={isFixed}
              onChange={(next) => next !== null && updateGuide(id, { position: next })}
              onCommit={design.settle}
            />
          </div>
          {!isFixed && (
            <IconButton
              size="sm"
              icon={Trash2}
              label={t('guides.remove', 'Remove guide')}
              onClick={() => deleteGuide(id)}
            />
          )}
        </div>
      ))}
      {!isFixed && (
        <div className="flex gap-2">
          <Button size="sm" variant="soft" onClick={() => addGuide('horizontal')}>
            {t('guides.addHorizontal', 'Add horizontal')}
          </Button>
          <Button size="sm" variant="soft" onClick={() => addGuide('vertical')}>
            {t('guides.addVertical', 'Add vertical')}
          </Button>
        </div>
      )}
    </InspectorSection>
  )
}
