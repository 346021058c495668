import { TextCursorInput } from 'lucide-react'
import type { ReactNode } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import { SelectionBar } from '~/shared/ui/SelectionBar'
import { TileTick } from '~/shared/ui/TileTick'
import { useMultiSelection } from '~/shared/ui/useMultiSelection'
import { fillAddress } from './fillAddress'

/** Lets people choose several templates of a list by their tiles, to fill them in together. */
export function useFillChosen(list: string, templates: CanvasTemplate[]) {
  const { t } = useTranslation('templates')
  const navigate = useNavigate()
  const selection = useMultiSelection(list)
  const toggle = (id: string, isRange: boolean) => {
    const keys = { shiftKey: isRange, ctrlKey: !isRange, metaKey: false }
    selection.handleClick(
      id,
      keys,
      templates.map((template) => template.id),
    )
  }
  return {
    frameCard: ({ id, name }: CanvasTemplate, card: ReactNode) => (
      <div className="group/tile relative">
        {card}
        <span className="absolute start-2.5 top-2.5">
          <TileTick
            label={t('choose', 'Choose {{name}}', { name })}
            isChosen={selection.isSelected(id)}
            isChoosing={selection.count > 0}
            onToggle={(isRange) => toggle(id, isRange)}
          />
        </span>
      </div>
    ),
    bar: selection.count > 0 && (
      <SelectionBar
        count={selection.count}
        actions={[
          {
            label: t('fillIn', 'Fill in'),
            icon: TextCursorInput,
            onSelect: () => void navigate(fillAddress(selection.selectedArray)),
          },
        ]}
        onClear={selection.deselectAll}
      />
    ),
  }
}
