import { useTranslation } from '~/packages/core/languages/useTranslation'
import { autoLayoutLabel, layoutAround } from '~/modules/canvas/commands/autoLayout'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import { hasAutoLayout, sizingIn } from '~/shared/drawing/settling/layOutFrame'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { changeableIds } from '~/modules/canvas/editor/permissions/changeableIds'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { ChildSizing } from '~/shared/drawing/vectors/layout/autoLayout'
import { NumberField } from '~/shared/ui/NumberField'
import { Switch } from '~/shared/ui/Switch'
import { InspectorSection } from './InspectorSection'
import { SizeModeRow } from './SizeModeRow'

/** The place and the size of elements in the layout of the frame around them. */
export function ChildResizingSection({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const { store, state } = design
  const [first] = elements
  if (!first || !elements.every((element) => layoutAround(store, element))) return null

  const sizingOf = (element: CanvasElement) => sizingIn(layoutAround(store, element), element)
  const sizing = sizingOf(first)
  const ids = changeableIds(design, elements, { childSizing: {} })
  const isOff = !ids.length
  const change = (next: ChildSizing) =>
    updateElements(
      store,
      state.get().pageId,
      ids,
      (element) => ({ childSizing: { ...sizingOf(element), ...next } }),
      autoLayoutLabel,
    )
  const set = (next: ChildSizing) => design.run(change(next))
  const isFree = sizing.layoutPositioning !== 'AUTO'
  const canHug = elements.every(hasAutoLayout)
  const isFilling = sizing.sizeModeX === 'FILL' || sizing.sizeModeY === 'FILL'
  const limit = (field: 'minWidth' | 'maxWidth' | 'minHeight' | 'maxHeight', label: string) => (
    <NumberField
      inset
      label={label}
      min={0}
      disabled={isOff}
      placeholder="–"
      value={sizing[field] ?? null}
      onChange={(value) => design.runLive(change({ [field]: value ?? undefined }))}
      onCommit={design.settle}
    />
  )
  return (
    <InspectorSection title={t('common:autoLayout.childResizing', 'Child Resizing')}>
      <Switch
        label={t('layout.free', 'Place freely')}
        disabled={isOff}
        value={isFree}
        onChange={(isOn) => set({ layoutPositioning: isOn ? 'ABSOLUTE' : 'AUTO' })}
      />
      {!isFree && (
        <>
          <SizeModeRow
            axis="x"
            canFill
            canHug={canHug}
            disabled={isOff}
            value={sizing.sizeModeX}
            onChange={(sizeModeX) => set({ sizeModeX })}
          />
          <SizeModeRow
            axis="y"
            canFill
            canHug={canHug}
            disabled={isOff}
            value={sizing.sizeModeY}
            onChange={(sizeModeY) => set({ sizeModeY })}
          />
          <div className="grid grid-cols-2 gap-2">
            {limit('minWidth', t('layout.minWidth', 'Min W'))}
            {limit('maxWidth', t('layout.maxWidth', 'Max W'))}
            {limit('minHeight', t('layout.minHeight', 'Min H'))}
            {limit('maxHeight', t('layout.maxHeight', 'Max H'))}
            {isFilling && (
              <NumberField
                inset
                label={t('layout.weight', 'Weight')}
                min={0.1}
                disabled={isOff}
                value={sizing.fillWeight ?? 1}
                onChange={(fillWeight) => fillWeight && design.runLive(change({ fillWeight }))}
                onCommit={design.settle}
              />
            )}
          </div>
        </>
      )}
    </InspectorSection>
  )
}
