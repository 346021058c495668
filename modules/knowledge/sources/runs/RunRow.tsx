/*
 * Draws one run as a list item in one of two shapes. Under way, it shows a ring and a count;
 * ended, it shows a warning, the reason if there is one, and buttons to run it again or hide it.
 * It has no shape for a run that ended well, so its caller has to filter those out, as runsToShow
 * does.
 */
import { RotateCw, TriangleAlert, X } from 'lucide-react'
import { Link } from 'react-router'
import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { Progress } from '~/shared/ui/Progress'
import { type ImportRun, isRunning, nameOf } from './runs'
import { useIngestAgain } from './useIngestAgain'

/**
 * RunsBar gives a name for library runs, whose source is the id of a folder and would read badly.
 * An undefined name falls back to nameOf.
 */
type Props = { run: ImportRun; name?: string; onForget: () => void }

/** A run that brings things into the knowledge base: how far it is, or why it ended, with the way on. */
export function RunRow({ run, name = nameOf(run), onForget }: Props) {
  const { t } = useTranslation('kb')
  // Called once for each row, so the button of one run does not spin for another.
  const again = useIngestAgain()
  const { total, done, failed, wiki_folder_id: folderId } = run
  const reason = useStoredRefusal(run.error)
  const isUnderWay = isRunning(run)
  // Counts can be null before the run has written them; they are told as 0.
  const values = { name, done: done ?? 0, failed: failed ?? 0, total: total ?? 0 }
  // The order decides. Failed comes before truncated, and whatever else has ended falls to the
  // last sentence: with failed 2 and total 10 it says that 2 of 10 could not be read. While under
  // way, a total of 0 means that pages are still being looked for.
  const words = isUnderWay
    ? values.total > 0
      ? t('sources.running', '{{name}}: {{done}} of {{total}} are here', values)
      : t('sources.looking', '{{name}}: looking for pages', values)
    : run.status === 'failed'
      ? t('sources.stopped', '{{name}} could not be imported', values)
      : run.is_truncated
        ? t('sources.truncated', '{{name}}: {{done}} pages are here. Time ran out for the others.', values)
        : t('sources.partial', '{{name}}: {{failed}} of {{total}} could not be read', values)
  return (
    <li className="flex min-h-9 flex-wrap items-center justify-end gap-x-3 gap-y-1 rounded-md border px-3 py-1.5 text-sm">
      <div className="flex min-w-0 flex-1 basis-64 items-center gap-3">
        {isUnderWay ? (
          <Progress variant="ring" label={name} value={values.total > 0 ? values.done / values.total : undefined} />
        ) : (
          <TriangleAlert size={16} className="shrink-0 text-amber-text" aria-hidden />
        )}
        <output className="min-w-0 flex-1">
          {words}
          {!isUnderWay && reason && <span className="block text-xs text-muted-foreground">{reason}</span>}
        </output>
      </div>
      {!isUnderWay && folderId && run.status !== 'failed' && (
        <Link
          to={`/intelligence/wiki?folder=${folderId}`}
          className="touch-target relative text-sm font-medium text-primary-text"
        >
          {t('sources.open', 'Open')}
        </Link>
      )}
      {!isUnderWay && (
        <>
          <Button size="sm" icon={RotateCw} loading={again.isPending} onClick={() => again.begin(run)}>
            {run.is_truncated ? t('sources.rest', 'Get the rest') : t('tryAgain', 'Try again')}
          </Button>
          <IconButton size="sm" icon={X} label={t('sources.forget', 'Hide this')} onClick={onForget} />
        </>
      )}
    </li>
  )
}
