import { Columns2, LayoutGrid, Plus, Rows2, StretchHorizontal, StretchVertical, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import {
  autoLayoutLabel,
  buildAutoLayoutPatch,
  directionSettings,
  layoutAround,
} from '~/modules/canvas/commands/autoLayout'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import { hasAutoLayout } from '~/shared/drawing/settling/layOutFrame'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { selectionActions } from '~/modules/canvas/editor/selectionActions'
import {
  AlignBottomIcon,
  AlignCenterIcon,
  AlignLeftIcon,
  AlignMiddleIcon,
  AlignRightIcon,
  AlignTopIcon,
} from '~/shared/drawing/panels/editorIcons'
import { ValueMenu } from '~/modules/canvas/values/ValueMenu'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { AutoLayout, SizeMode } from '~/shared/drawing/vectors/layout/autoLayout'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { ElementNumber } from './ElementNumber'
import { InspectorSection } from './InspectorSection'
import { SizeModeRow } from './SizeModeRow'

type Spacing = 'itemSpacing' | 'lineSpacing' | 'paddingTop' | 'paddingRight' | 'paddingBottom' | 'paddingLeft'

/** How a frame places what lies in it. */
function LayoutFields({ frame }: { frame: CanvasElement }) {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const { store, state } = design
  const { pageId } = state.get()
  const { autoLayout = {}, childSizing } = frame
  const isOff = !design.may(frame.id, 'resize')
  const isRow = autoLayout.layoutMode === 'HORIZONTAL'
  const isGrid = autoLayout.layoutMode === 'GRID'
  const isWrapped = !isGrid && autoLayout.wrap !== 'NO_WRAP'
  const set = (changes: AutoLayout) => {
    const patch = buildAutoLayoutPatch(frame, store.members(pageId, frame.id), changes)
    design.run(updateElements(store, pageId, [frame.id], patch, autoLayoutLabel))
  }
  const setSize = (sizing: { sizeModeX: SizeMode } | { sizeModeY: SizeMode }) =>
    design.run(
      updateElements(store, pageId, [frame.id], { childSizing: { ...childSizing, ...sizing } }, autoLayoutLabel),
    )
  const number = (field: Spacing, label: string, min?: number) => (
    <ElementNumber
      label={label}
      min={min}
      elements={[frame]}
      read={({ autoLayout: now }) => now?.[field] ?? (field === 'lineSpacing' ? (now?.itemSpacing ?? 0) : 0)}
      write={(value, { autoLayout: now }) => ({ autoLayout: { ...now, [field]: value } })}
    />
  )
  const isSpread = autoLayout.primaryAxisDistribution === 'SPACE_BETWEEN'
  return (
    <>
      <SegmentedRadioGroup
        hideLabel
        size="sm"
        label={t('layout.direction', 'Direction')}
        disabled={isOff}
        value={autoLayout.layoutMode}
        onChange={(mode) => mode !== 'NONE' && set(directionSettings(mode))}
        options={[
          { value: 'VERTICAL', label: t('layout.column', 'Column'), icon: Rows2 },
          { value: 'HORIZONTAL', label: t('layout.row', 'Row'), icon: Columns2 },
          { value: 'GRID', label: t('layout.grid', 'Grid'), icon: LayoutGrid },
        ]}
      />
      {!layoutAround(store, frame) && (
        <>
          <SizeModeRow
            axis="x"
            canHug
            disabled={isOff}
            value={childSizing?.sizeModeX}
            onChange={(sizeModeX) => setSize({ sizeModeX })}
          />
          <SizeModeRow
            axis="y"
            canHug
            disabled={isOff}
            value={childSizing?.sizeModeY}
            onChange={(sizeModeY) => setSize({ sizeModeY })}
          />
        </>
      )}
      <div className="grid grid-cols-2 gap-2">
        {!isGrid && (
          <Select
            hideLabel
            inset
            size="sm"
            label={t('layout.along', 'Along the direction')}
            disabled={isOff}
            value={isSpread ? 'SPACE_BETWEEN' : (autoLayout.primaryAxisAlignItems ?? 'MIN')}
            onChange={(value) =>
              set(
                value === 'SPACE_BETWEEN'
                  ? { primaryAxisDistribution: value }
                  : { primaryAxisDistribution: 'PACK', primaryAxisAlignItems: value },
              )
            }
            options={[
              {
                value: 'MIN',
                label: t('layout.start', 'Start'),
                icon: isRow ? AlignLeftIcon : AlignTopIcon,
              },
              {
                value: 'CENTER',
                label: t('layout.center', 'Center'),
                icon: isRow ? AlignCenterIcon : AlignMiddleIcon,
              },
              { value: 'MAX', label: t('layout.end', 'End'), icon: isRow ? AlignRightIcon : AlignBottomIcon },
              {
                value: 'SPACE_BETWEEN',
                label: t('layout.spread', 'Spread out'),
                icon: isRow ? StretchVertical : StretchHorizontal,
              },
            ]}
          />
        )}
        <Select
          hideLabel
          inset
          size="sm"
          label={t('layout.across', 'Across the direction')}
          disabled={isOff}
          value={autoLayout.counterAxisAlignItems ?? 'MIN'}
          onChange={(counterAxisAlignItems) => set({ counterAxisAlignItems })}
          options={[
            { value: 'MIN', label: isRow || isGrid ? t('layout.top', 'Top') : t('layout.left', 'Left') },
            { value: 'CENTER', label: t('layout.center', 'Center') },
            { value: 'MAX', label: isRow || isGrid ? t('layout.bottom', 'Bottom') : t('layout.right', 'Right') },
            { value: 'STRETCH', label: t('layout.stretch', 'Stretch') },
          ]}
        />
        {isGrid && (
          <ElementNumber
            label={t('layout.columns', 'Columns')}
            min={1}
            max={50}
            decimals={0}
            elements={[frame]}
            read={({ autoLayout: now, children = [] }) =>
              now?.gridColumnCount ?? Math.max(1, Math.ceil(Math.sqrt(children.length)))
            }
            write={(gridColumnCount, { autoLayout: now }) => ({ autoLayout: { ...now, gridColumnCount } })}
          />
        )}
        {number('itemSpacing', t('layout.gap', 'Gap'))}
        {(isGrid || isWrapped) && number('lineSpacing', t('layout.lineGap', 'Line gap'))}
      </div>
      {!isGrid && (
        <Switch
          label={t('layout.wrap', 'Wrap into lines')}
          disabled={isOff}
          value={isWrapped}
          onChange={(isOn) => set({ wrap: isOn ? 'WRAP' : 'NO_WRAP' })}
        />
      )}
      <Switch
        label={t('layout.reverse', 'Last one first')}
        disabled={isOff}
        value={!!autoLayout.reverse}
        onChange={(isOn) => set({ reverse: isOn || undefined })}
      />
      <div className="flex min-h-7 items-center justify-between">
        <span className="text-xs text-muted-foreground">{t('layout.padding', 'Space at the edges')}</span>
        <ValueMenu elements={[frame]} slot="padding" />
      </div>
      <div className="grid grid-cols-2 gap-2">
        {number('paddingTop', t('layout.top', 'Top'), 0)}
        {number('paddingBottom', t('layout.bottom', 'Bottom'), 0)}
        {number('paddingLeft', t('layout.left', 'Left'), 0)}
        {number('paddingRight', t('layout.right', 'Right'), 0)}
      </div>
    </>
  )
}

export function AutoLayoutSection({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const { design } = editor
  const [first] = elements
  const frame = elements.length === 1 && first && hasAutoLayout(first) ? first : undefined
  const title = t('layout.title', 'Auto layout')
  if (!elements.every(({ id }) => design.may(id, 'move'))) return null
  if (!frame) {
    return (
      <InspectorSection title={title}>
        <Button size="sm" variant="soft" icon={Plus} onClick={selectionActions(editor).addAutoLayout}>
          {t('layout.add', 'Add auto layout')}
        </Button>
      </InspectorSection>
    )
  }
  const remove = () => {
    const { store, state } = design
    design.run(updateElements(store, state.get().pageId, [frame.id], { autoLayout: undefined }, autoLayoutLabel))
  }
  return (
    <InspectorSection
      title={title}
      actions={
        <>
          <ValueMenu elements={[frame]} slot="gap" />
          <IconButton size="sm" icon={X} label={t('layout.remove', 'Remove auto layout')} onClick={remove} />
        </>
      }
    >
      <LayoutFields frame={frame} />
    </InspectorSection>
  )
}
