import { Shapes, X } from 'lucide-react'
import type { ReactNode } from 'react'
import { useCanvasEditor, useSelectedElements } from '~/modules/canvas/editor/CanvasEditorContext'
import { elementIcons } from '~/modules/canvas/editor/elementIcons'
import { layerName } from '~/modules/canvas/editor/panels/layerRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'

type ChipProps = { sign: ReactNode; name: string; onRemove: () => void }

function Chip({ sign, name, onRemove }: ChipProps) {
  const { t } = useTranslation('editor')
  return (
    <li className="inline-flex h-6 max-w-full items-center gap-1 rounded-sm bg-muted ps-1.5 pe-0.5 text-xs font-medium">
      {sign}
      <span className="truncate">{name}</span>
      <button
        type="button"
        aria-label={t('aiAssistant.leaveOut', 'Leave out {{name}}', { name })}
        onClick={onRemove}
        className="touch-target relative flex size-5 shrink-0 items-center justify-center text-subtle-foreground hover:text-foreground"
      >
        <X size={12} aria-hidden />
      </button>
    </li>
  )
}

/** What a request is about, and what it is to go by. */
export function AskedAbout() {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const chosen = useSelectedElements()
  const [first] = chosen
  const Icon = (first && chosen.length === 1 && elementIcons[first.type]) || Shapes
  if (!first) return null
  return (
    <ul className="flex flex-wrap gap-1.5 pb-2">
      <Chip
        sign={<Icon size={12} aria-hidden className="shrink-0 text-muted-foreground" />}
        name={
          chosen.length === 1 ? layerName(first) : t('details.chosen', '{{count}} elements', { count: chosen.length })
        }
        onRemove={() => design.select([])}
      />
    </ul>
  )
}
