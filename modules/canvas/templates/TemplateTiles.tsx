import { LayoutTemplate } from 'lucide-react'
import { toRenderImageUrl } from '~/packages/db/renderImageUrl'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import { InOwnWords } from '~/shared/drawing/templates/gallery/InOwnWords'

type Props = { templates: CanvasTemplate[]; onOpen: (template: CanvasTemplate) => void }

/** Templates two in a row, for the side of an editor. */
export function TemplateTiles({ templates, onOpen }: Props) {
  return (
    <ul className="grid grid-cols-2 gap-x-2 gap-y-3">
      {templates.map((template) => (
        <li key={template.id} className="min-w-0">
          <button
            type="button"
            title={template.name}
            onClick={() => onOpen(template)}
            className="group block w-full rounded-md text-start"
          >
            <span className="flex h-28 items-center justify-center rounded-md bg-muted p-2 group-hover:ring-2 group-hover:ring-primary">
              {template.thumbnail_url ? (
                <InOwnWords template={template} className="size-full">
                  <img
                    src={toRenderImageUrl(resolveMediaSrc(template.thumbnail_url), 256)}
                    alt=""
                    loading="lazy"
                    decoding="async"
                    draggable={false}
                    className="max-h-full max-w-full rounded-xs bg-card shadow-xs"
                  />
                </InOwnWords>
              ) : (
                <LayoutTemplate size={20} aria-hidden className="text-subtle-foreground" />
              )}
            </span>
            <span className="block truncate pt-1 text-xs">{template.name}</span>
          </button>
        </li>
      ))}
    </ul>
  )
}
