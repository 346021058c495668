import { FileText, Shapes, X } from 'lucide-react'
import type { ReactNode } from 'react'
import { useCanvasEditor, useSelectedElements } from '~/modules/canvas/editor/CanvasEditorContext'
import { elementIcons } from '~/modules/canvas/editor/elementIcons'
import { layerName } from '~/modules/canvas/editor/panels/layerRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import type { DesignChat } from './designChat'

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
export function AskedAbout({ chat }: { chat: DesignChat }) {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const chosen = useSelectedElements()
  const [first] = chosen
  const Icon = (first && chosen.length === 1 && elementIcons[first.type]) || Shapes
  const references = useObservable(chat.references)
  const attachments = useObservable(chat.attachments)
  if (!first && references.length + attachments.length === 0) return null
  return (
    <ul className="flex flex-wrap gap-1.5 pb-2">
      {first && (
        <Chip
          sign={<Icon size={12} aria-hidden className="shrink-0 text-muted-foreground" />}
          name={
            chosen.length === 1 ? layerName(first) : t('details.chosen', '{{count}} elements', { count: chosen.length })
          }
          onRemove={() => design.select([])}
        />
      )}
      {references.map(({ id, label, thumbnailUrl }) => (
        <Chip
          key={id}
          sign={<img src={thumbnailUrl} alt="" className="size-4 shrink-0 rounded-xs object-cover" />}
          name={label}
          onRemove={() => chat.references.set(references.filter((one) => one.id !== id))}
        />
      ))}
      {attachments.map(({ id, name }) => (
        <Chip
          key={id}
          sign={<FileText size={12} aria-hidden className="shrink-0 text-muted-foreground" />}
          name={name}
          onRemove={() => chat.attachments.set(attachments.filter((one) => one.id !== id))}
        />
      ))}
    </ul>
  )
}
