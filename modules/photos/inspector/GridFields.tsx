import { Eye, EyeOff, Plus, Trash2 } from 'lucide-react'
import { newGrid } from '~/modules/photos/grids/layoutGrids'
import type { GridSnapMode, LayoutGrid } from '~/modules/photos/model/photoLayer'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { useObservable } from '~/shared/editor/observable'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { section, sectionHeading } from './section'

const label = text('photos:step.grid', 'Grid')

type Measure = 'columns' | 'rows' | 'gutter' | 'marginLeft' | 'marginRight' | 'marginTop' | 'marginBottom' | 'opacity'

/** Columns, rows and cells by which things are placed, and on which of them they catch. */
export function GridFields() {
  const { t } = useTranslation('photos')
  const { photo } = usePhotoEditor()
  const { layers, width, height, grids = [], snapMode = 'auto' } = useObservable(photo.content)
  const isOff = photo.isReadOnly
  const put = (next: LayoutGrid[]) => photo.run({ label, layers, grids: next })
  const change = (at: number, patch: Partial<LayoutGrid>, isLive = false) => {
    const now = photo.content.get()
    const next = (now.grids ?? []).map((grid, place) => (place === at ? { ...grid, ...patch } : grid))
    const step = { label, layers: now.layers, grids: next }
    if (isLive) photo.runLive(step, new Set())
    else photo.run(step)
  }
  const fieldsOf = (grid: LayoutGrid, at: number) => {
    const field = (key: Measure, words: string, more: object = {}) => (
      <NumberField
        label={words}
        inset
        size="sm"
        min={0}
        max={20_000}
        decimals={0}
        disabled={isOff}
        value={grid[key]}
        onChange={(value) => value !== null && change(at, { [key]: value }, true)}
        onCommit={photo.settle}
        {...more}
      />
    )
    const isAcross = grid.type !== 'row'
    const isDown = grid.type !== 'column'
    return (
      <div className="grid grid-cols-2 gap-2">
        {isAcross && field('columns', t('grid.columns', 'Columns'), { min: 1, max: 100 })}
        {isDown && field('rows', t('grid.rows', 'Rows'), { min: 1, max: 100 })}
        {field('gutter', t('gap', 'Gap'))}
        {isAcross && field('marginLeft', t('grid.left', 'Left'))}
        {isAcross && field('marginRight', t('grid.right', 'Right'))}
        {isDown && field('marginTop', t('grid.top', 'Top'))}
        {isDown && field('marginBottom', t('grid.bottom', 'Bottom'))}
        <ColorPicker
          label={t('effect.color', 'Color')}
          hideLabel
          size="sm"
          disabled={isOff}
          value={grid.color}
          onChange={(color) => change(at, { color }, true)}
          onCommit={photo.settle}
        />
        {field('opacity', t('opacity', 'Opacity'), { max: 100, unit: '%' })}
      </div>
    )
  }
  return (
    <div className={section}>
      <div className="flex items-center justify-between">
        <h2 className={sectionHeading}>{t('grid.title', 'Grids')}</h2>
        {!isOff && (
          <IconButton
            size="sm"
            icon={Plus}
            label={t('grid.add', 'Add grid')}
            onClick={() => put([...grids, newGrid(width, height)])}
          />
        )}
      </div>
      {grids.map((grid, at) => (
        <div key={at} className="grid gap-2 pb-2">
          <div className="flex items-center gap-1">
            <div className="min-w-0 flex-1">
              <Select
                label={t('grid.type', 'Kind of grid')}
                hideLabel
                inset
                size="sm"
                disabled={isOff}
                value={grid.type}
                onChange={(type) => change(at, { type })}
                options={[
                  { value: 'column', label: t('grid.columns', 'Columns') },
                  { value: 'row', label: t('grid.rows', 'Rows') },
                  { value: 'grid', label: t('grid.cells', 'Cells') },
                ]}
              />
            </div>
            <IconButton
              size="sm"
              icon={grid.enabled ? Eye : EyeOff}
              label={grid.enabled ? t('hide', 'Hide') : t('show', 'Show')}
              disabled={isOff}
              onClick={() => change(at, { enabled: !grid.enabled })}
            />
            <IconButton
              size="sm"
              icon={Trash2}
              label={t('grid.remove', 'Remove grid')}
              disabled={isOff}
              onClick={() => put(grids.filter((_, place) => place !== at))}
            />
          </div>
          {grid.enabled && fieldsOf(grid, at)}
        </div>
      ))}
      <Select<GridSnapMode>
        label={t('snap.label', 'Snap to')}
        size="sm"
        disabled={isOff}
        value={snapMode}
        onChange={(mode) => photo.run({ label, layers, snapMode: mode })}
        options={[
          { value: 'auto', label: t('snap.auto', 'All grids and the middle') },
          { value: 'column', label: t('snap.column', 'Columns only') },
          { value: 'row', label: t('snap.row', 'Rows only') },
          { value: 'grid', label: t('snap.grid', 'Cells only') },
          { value: 'none', label: t('snap.none', 'Nothing') },
        ]}
      />
    </div>
  )
}
