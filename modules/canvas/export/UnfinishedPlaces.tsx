/*
 * Searches the leaving pages for forgotten places and shows them as a folded list. The search runs
 * as a query that starts with the dialog and is skipped for templates and read-only designs. A
 * click on a place closes the dialog through `onLeave` and moves the editor there.
 */
import { useQuery } from '@tanstack/react-query'
import { ChevronDown, TriangleAlert } from 'lucide-react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { layerName } from '~/modules/canvas/editor/panels/layerRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCompanyFields } from '~/shared/companies/useCompanyFields'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { type Unfinished, unfinishedOf } from './unfinished'

type Props = { pages: DesignPage[]; onLeave: () => void }

/** One line on what looks unfinished before a design leaves. Opened, it leads to each place. */
export function UnfinishedPlaces({ pages, onLeave }: Props) {
  const { t } = useTranslation('projects')
  const { design, view, handleSelectPage } = useCanvasEditor()
  // Whoever writes a template leaves places for others.
  const isAsked = design.projectType !== 'template' && !design.isReadOnly
  const { values: company } = useCompanyFields()
  // The key holds page ids and the number of company values, so ticking pages searches anew. With
  // `gcTime` 0 a result is dropped once the dialog is gone, and the next opening does not begin
  // with old places.
  const { data: found = [] } = useQuery({
    queryKey: ['unfinished-places', pages.map(({ id }) => id), company.size],
    // The signal ends a search whose key has changed or whose dialog has closed.
    queryFn: ({ signal }) => unfinishedOf(pages, signal, company),
    enabled: isAsked,
    gcTime: 0,
    retry: false,
  })
  // Also covers a search that is pending, failed or switched off, as `found` is then empty. The
  // heading counts what was found, while the list stops at 100: 140 places show 100 rows.
  if (found.length === 0) return null
  const notes: Record<Unfinished['kind'], string> = {
    picture: t('export.noPicture', 'No image yet'),
    words: t('export.sampleWords', 'Sample text'),
    room: t('export.noRoom', 'Does not fit'),
  }
  // The order matters: the dialog goes first, then the page is opened, and only then is the
  // element on it selected and revealed.
  const show = ({ pageId, element }: Unfinished) => {
    onLeave()
    handleSelectPage(pageId)
    design.select([element.id])
    view.reveal(element.id)
  }
  return (
    <details className="group text-sm">
      <summary className="flex min-h-8 cursor-pointer list-none items-center gap-2 rounded-md text-muted-foreground hover:text-foreground [&::-webkit-details-marker]:hidden">
        <TriangleAlert size={14} aria-hidden className="shrink-0 text-amber-text" />
        {t('export.unfinished', {
          count: found.length,
          defaultValue_one: '{{count}} place looks unfinished',
          defaultValue_other: '{{count}} places look unfinished',
        })}
        <ChevronDown size={14} aria-hidden className="shrink-0 group-open:rotate-180" />
      </summary>
      <ul className="mt-1 max-h-48 overflow-y-auto">
        {found.slice(0, 100).map((one) => (
          <li key={one.element.id}>
            <button
              type="button"
              onClick={() => show(one)}
              className="flex min-h-8 pointer-coarse:min-h-11 w-full items-center gap-3 rounded-md px-2 text-start hover:bg-hover"
            >
              <span className="min-w-0 flex-1 truncate">{layerName(one.element)}</span>
              <span className="shrink-0 text-muted-foreground">{notes[one.kind]}</span>
            </button>
          </li>
        ))}
      </ul>
    </details>
  )
}
