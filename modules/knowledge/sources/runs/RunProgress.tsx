/*
 * Shows the progress of one run by its id, read through runQuery, which looks again every second
 * until the run has ended. Closing it stops only the looking.
 */
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Progress } from '~/shared/ui/Progress'
import { runQuery } from './runsData'

/** The last step of each dialog: how far its run is. It goes on without the dialog. */
export function RunProgress({ id }: { id: string }) {
  const { t } = useTranslation('kb')
  const { data: run } = useQuery(runQuery(id))
  // A total of 0 stands for "not known yet": the bar gets no value and nothing is divided by zero.
  // With 3 of 12 it gets 0.25.
  const [done, total] = [run?.done ?? 0, run?.total ?? 0]
  return (
    <div className="grid gap-3 py-4">
      <Progress label={t('sources.progress', 'Importing pages')} value={total > 0 ? done / total : undefined} />
      <output className="text-sm">
        {total > 0
          ? t('sources.pagesSoFar', '{{done}} of {{total}} pages', { done, total })
          : t('sources.lookingForPages', 'Looking for pages')}
      </output>
      <p className="text-xs text-muted-foreground">
        {t('sources.goesOn', 'You can close this and do something else. Catch Up tells you when it is done.')}
      </p>
    </div>
  )
}
