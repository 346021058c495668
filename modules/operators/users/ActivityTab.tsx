import { ActorEmail } from '~/modules/operators/services/ActorEmail'
import { aboutLine, useOperatorLog, useLogWords } from '~/modules/operators/services/operatorLog'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'

const mostShown = 150

/** What operators did last. */
export function ActivityTab() {
  const { t } = useTranslation('admin')
  const wordsOf = useLogWords()
  return (
    <QueryView
      query={useOperatorLog(mostShown)}
      errorTitle={t('activity.failed', 'The activity could not be loaded')}
      empty={<EmptyState title={t('activity.empty', 'Nothing yet')} />}
    >
      {(lines) => (
        <ul className="scroll-region divide-y text-sm">
          {lines.map((line) => (
            <li key={line.id} className="flex min-h-12 items-center gap-3 px-4 py-1.5 md:px-6">
              <span className="min-w-0 flex-1">
                <span className="block truncate first-letter:uppercase">{wordsOf(line.action)}</span>
                <span className="flex min-w-0 gap-1 text-xs text-muted-foreground">
                  <ActorEmail id={line.actor_id} />
                  <span className="truncate">{aboutLine(line, t)}</span>
                </span>
              </span>
              <span className="text-xs text-muted-foreground">
                <Moment value={line.created_at} />
              </span>
            </li>
          ))}
        </ul>
      )}
    </QueryView>
  )
}
