import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Avatar } from '~/shared/ui/Avatar'
import { classes } from '~/shared/ui/classes'
import { MarkedText } from '~/shared/ui/MarkedText'
import { matchQuery } from './segmentsData'

/** How many people meet the conditions, and ten of them, while somebody chooses. */
export function Matches({ rules }: { rules: Record<string, string[]> }) {
  const { t, i18n } = useTranslation('marketing')
  const { data, isFetching, isError } = useQuery(matchQuery(useWorkspaceId(), rules))
  if (isError) {
    return (
      <p className="text-sm text-muted-foreground">{t('i18n.failedToPreviewSegment', 'Failed to preview segment')}</p>
    )
  }
  if (!data) return <div className="h-72" />
  return (
    <section
      aria-live="polite"
      className={classes('min-h-72 rounded-lg bg-muted p-4 transition-opacity', isFetching && 'opacity-60')}
    >
      <p className="text-sm text-muted-foreground">
        <MarkedText
          text={t('segments.areIn', {
            defaultValue_one: '<b>{{number}}</b> person is in',
            defaultValue_other: '<b>{{number}}</b> people are in',
            count: data.count,
            number: data.count.toLocaleString(i18n.language),
          })}
          marks={{ b: <strong className="heading text-xl text-foreground" /> }}
        />
      </p>
      <ul className="mt-3 grid gap-2 sm:grid-cols-2">
        {data.contacts.map(({ id, full_name, email, company }) => (
          <li key={id} className="flex min-w-0 items-center gap-2 text-sm">
            <Avatar name={full_name || email || '—'} size={28} />
            <span className="min-w-0">
              <span className="block truncate-name font-medium">{full_name || email}</span>
              <span className="block truncate-name text-xs text-muted-foreground">{company ?? email}</span>
            </span>
          </li>
        ))}
      </ul>
    </section>
  )
}
