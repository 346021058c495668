import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { TaskWorkflow } from '~/shared/flow/tasks/projectTask'
import { Person } from '~/shared/people/Person'
import { Moment } from '~/shared/ui/Moment'
import { describeChangelogEntry } from './describeChangelogEntry'
import type { TaskDetails } from './taskDetailsData'
import { MarkedText } from '~/shared/ui/MarkedText'

/** Who changed what, the oldest first. */
export function TaskActivity({ task, workflows }: { task: TaskDetails; workflows: TaskWorkflow[] }) {
  const { t, i18n } = useTranslation('work')
  const statuses = workflows.flatMap((workflow) => workflow.statuses)
  return (
    <section>
      <h3 className="border-t pt-4 text-sm font-semibold">{t('activity', 'Activity')}</h3>
      {task.changes.length === 0 && (
        <p className="mt-2 text-sm text-muted-foreground">{t('noActivity', 'No activity yet')}</p>
      )}
      <ol className="mt-2 grid gap-2">
        {task.changes.map((entry) => {
          const { text, values } = describeChangelogEntry(entry, { statuses, t, language: i18n.language })
          const who = entry.actor_id ? <Person id={entry.actor_id} /> : t('unknownPerson', 'Unknown')
          return (
            <li key={entry.id} className="flex items-start gap-2 text-sm">
              <span className="min-w-0 flex-1 wrap-anywhere">
                <MarkedText text={text} values={{ ...values, who }} marks={{ b: <b className="font-medium" /> }} />
              </span>
              <span className="shrink-0 text-xs leading-5 text-subtle-foreground">
                <Moment value={entry.created_at} />
              </span>
            </li>
          )
        })}
      </ol>
    </section>
  )
}
