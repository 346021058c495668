import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { ListState } from '~/shared/records/recordList'
import { classes } from '~/shared/ui/classes'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import type { RequestBoardPreferences } from './requests'
import { requestFiguresQuery } from './requestsData'

type Props = { state: ListState; mode: RequestBoardPreferences['statsMode'] }

/** What is open, what of it is late, and what waits for somebody's yes. Where nothing is open there is nothing to count. */
export function RequestFigures({ state, mode }: Props) {
  const { t, i18n } = useTranslation('work')
  const { data } = useQuery(requestFiguresQuery(useWorkspaceId(), state))
  if (data?.open === 0) return null
  const written = (count: number | undefined) => count?.toLocaleString(i18n.language)
  const figures = [
    { label: t('requests.open', 'Open'), value: written(data?.open) },
    { label: t('requests.late', 'Late'), value: written(data?.overdue), isBad: !!data?.overdue },
    { label: t('requests.waiting', 'Waiting for approval'), value: written(data?.waiting) },
  ]
  if (mode === 'detailed')
    return (
      <div className="shrink-0 pt-2">
        <FigureStrip figures={figures} />
      </div>
    )
  return (
    <dl className="tnum flex shrink-0 flex-wrap gap-x-4 px-4 pb-2 text-xs text-muted-foreground md:px-6">
      {figures.map(({ label, value, isBad }) => (
        <div key={label} className={classes('flex gap-1', isBad && 'text-red-text')}>
          <dt>{label}</dt>
          <dd className="min-w-2 font-medium">{value}</dd>
        </div>
      ))}
    </dl>
  )
}
