import { ArrowDown, ArrowUp } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DisplayMenu } from '~/shared/records/DisplayMenu'
import { Checkbox } from '~/shared/ui/Checkbox'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { IconButton } from '~/shared/ui/IconButton'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { TextField } from '~/shared/ui/TextField'
import type { useBoardPreferences } from './useBoardPreferences'

/** How the figures are shown, and which columns stand on the board, in which order, and how they are called and coloured. */
export function BoardDisplay(board: ReturnType<typeof useBoardPreferences>) {
  const { columns, statsMode, setStatsMode, show, move, override } = board
  const { t } = useTranslation('work')
  return (
    <DisplayMenu>
      <div className="pb-4">
        <SegmentedRadioGroup
          isWide
          size="sm"
          label={t('requests.figures', 'Figures')}
          value={statsMode}
          onChange={setStatsMode}
          options={[
            { value: 'compact', label: t('requests.compact', 'Compact') },
            { value: 'detailed', label: t('requests.detailed', 'Detailed') },
          ]}
        />
      </div>
      <ul className="grid gap-3">
        {columns.map(({ id, name, title, usualName, color, isShown }, index) => (
          <li key={id} className="grid gap-1.5">
            <div className="flex items-center gap-1">
              <div className="min-w-0 flex-1">
                <Checkbox label={name} value={isShown} onChange={(isOn) => show(id, isOn)} />
              </div>
              <IconButton
                icon={ArrowUp}
                size="sm"
                disabled={index === 0}
                label={t('requests.earlier', 'Move {{name}} forward', { name })}
                onClick={() => move(id, -1)}
              />
              <IconButton
                icon={ArrowDown}
                size="sm"
                disabled={index === columns.length - 1}
                label={t('requests.later', 'Move {{name}} back', { name })}
                onClick={() => move(id, 1)}
              />
            </div>
            {isShown && (
              <div className="grid grid-cols-2 gap-2 ps-6">
                <TextField
                  hideLabel
                  size="sm"
                  label={t('requests.columnName', 'Name of {{name}}', { name: usualName })}
                  placeholder={usualName}
                  value={title}
                  onChange={(next) => override(id, { title: next })}
                />
                <ColorPicker
                  hideLabel
                  size="sm"
                  label={t('requests.columnColor', 'Color of {{name}}', { name })}
                  value={color}
                  onChange={(next) => override(id, { color: next })}
                />
              </div>
            )}
          </li>
        ))}
      </ul>
    </DisplayMenu>
  )
}
