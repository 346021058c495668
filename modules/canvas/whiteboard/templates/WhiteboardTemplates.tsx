import { useMemo } from 'react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type BoardTemplate, boardTemplates } from './boardTemplates'
import { WhiteboardTemplatePreview } from './WhiteboardTemplatePreview'

/** Boards to begin with. They come beside what is there. */
export function WhiteboardTemplates() {
  const { onInsertTemplate } = useCanvasEditor()
  return (
    <ul className="grid min-h-0 flex-1 content-start gap-3 overflow-y-auto px-4 pb-4">
      {boardTemplates.map((template) => (
        <li key={template.id}>
          <WhiteboardTemplateCard template={template} onInsert={() => void onInsertTemplate(template.id)} />
        </li>
      ))}
    </ul>
  )
}

function WhiteboardTemplateCard({ template, onInsert }: { template: BoardTemplate; onInsert: () => void }) {
  const { t } = useTranslation('editor')
  const { name, description } = template
  const elements = useMemo(() => template.elements(), [template])
  return (
    <button type="button" onClick={onInsert} className="group block w-full rounded-md text-start">
      <span className="relative flex h-28 items-center justify-center overflow-hidden rounded-md bg-muted">
        <WhiteboardTemplatePreview elements={elements} />
        <span className="absolute inset-0 flex items-center justify-center bg-scrim opacity-0 group-hover:opacity-100 group-focus-visible:opacity-100">
          <span className="rounded-md bg-popover px-3 py-1.5 text-sm font-medium text-foreground shadow-sm">
            {t('whiteboardTemplates.useTemplate', 'Use Template')}
          </span>
        </span>
      </span>
      <span className="block pt-1.5 text-sm font-medium">{t(name.key, name.english)}</span>
      <span className="block text-xs text-muted-foreground">{t(description.key, description.english)}</span>
    </button>
  )
}
