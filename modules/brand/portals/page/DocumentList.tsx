/*
 * Lists documents as rows, each with an icon button that hands the thing to `onOpen` and a
 * `ThingName` beside it. What opening means is up to the caller; nothing is fetched or remembered
 * here.
 */
import { FileText } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writeBytes } from '~/shared/ui/acceptedFiles'
import type { ThingsProps } from './ThingGallery'
import { ThingName } from './ThingName'

/** Documents one below the other. A click on one opens its first page. */
export function DocumentList({ things, onOpen }: ThingsProps) {
  // The language goes to `writeBytes` for the size beside the name. A size that is missing or 0
  // gives no note at all.
  const { t, i18n } = useTranslation('portals')
  return (
    <ul className="divide-y border-y">
      {things.map((thing) => (
        <li key={thing.id} className="flex items-center gap-4 py-2">
          <button
            type="button"
            aria-label={t('portal.look', 'Look at {{name}}', { name: thing.name })}
            onClick={() => onOpen(thing)}
            className="flex size-11 shrink-0 items-center justify-center rounded-md bg-muted text-muted-foreground hover:bg-hover"
          >
            <FileText size={20} aria-hidden />
          </button>
          <div className="min-w-0 flex-1">
            <ThingName thing={thing} note={thing.size ? writeBytes(thing.size, i18n.language) : undefined} />
          </div>
        </li>
      ))}
    </ul>
  )
}
