import { comma } from '~/packages/core/languages/comma'
import { LayoutTemplate } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import { TemplateList, type useTemplates } from '~/shared/drawing/templates/gallery/TemplateList'
import { EmptyState } from '~/shared/ui/EmptyState'
import { TileTick } from '~/shared/ui/TileTick'
import type { useMultiSelection } from '~/shared/ui/useMultiSelection'
import { startDrag } from './draggedTemplates'
import type { ManagedPlaces } from './useManagedPlaces'

type Props = {
  found: ReturnType<typeof useTemplates>
  places: ManagedPlaces
  selection: ReturnType<typeof useMultiSelection>
  /** What helps where there are none. */
  none?: ReactNode
}

/** The templates of a place, to choose some of them and to pull them elsewhere. */
export function ManagedTemplates({ found, places, selection, none }: Props) {
  const { t } = useTranslation('templates')
  const toggle = (id: string, isRange: boolean) => {
    const keys = { shiftKey: isRange, ctrlKey: !isRange, metaKey: false }
    selection.handleClick(
      id,
      keys,
      found.templates.map((template) => template.id),
    )
  }
  const frameCard = ({ id, name }: CanvasTemplate, card: ReactNode) => (
    <div
      className="group/tile relative"
      draggable
      onDragStart={(event) =>
        startDrag(event.dataTransfer, { templates: selection.isSelected(id) ? selection.selectedArray : [id] })
      }
    >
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
  )
  return (
    <TemplateList
      found={found}
      place={{ ...places.shown, below: '', category: 'own' }}
      onChange={places.change}
      frameCard={frameCard}
      drawCard={({ tags }) => (tags?.length ? { facts: tags.join(comma()) } : {})}
      none={
        none ?? (
          <EmptyState
            icon={LayoutTemplate}
            title={t('emptyPlace', 'No templates here yet')}
            text={t('emptyPlaceText', 'Drag some here from another collection, or select them and choose “Move to…”.')}
          />
        )
      }
    />
  )
}
