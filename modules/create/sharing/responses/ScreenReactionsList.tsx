import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ReactionMark } from '~/modules/create/sharing/viewer/ReactionMark'
import { clockOf, insightsByScreen, type Insights } from './insights'
import { WhenSeen } from '~/shared/ui/WhenSeen'

type Props = { insights: Insights; pictureOf: (pageId: string) => ReactNode }

/** How long each screen was looked at, and what visitors clicked. */
export function ScreenReactionsList({ insights, pictureOf }: Props) {
  const { t } = useTranslation('sharing')
  const longest = Math.max(1, ...insights.times.values())
  return (
    <ul className="divide-y">
      {insightsByScreen(insights).map(({ page_id, number, dwell, reactions }) => (
        <li key={page_id} className="flex items-center gap-3 py-2">
          <WhenSeen className="flex size-16 shrink-0 items-center justify-center">{() => pictureOf(page_id)}</WhenSeen>
          <div className="grid min-w-0 flex-1 gap-2">
            <p className="flex items-baseline justify-between text-sm">
              <span className="font-medium">{t('shareLinks.screenN', 'Screen {{n}}', { n: number })}</span>
              <span className="tnum text-muted-foreground">{clockOf(dwell)}</span>
            </p>
            <div className="h-1 overflow-hidden rounded-full bg-muted">
              <div className="h-full rounded-full bg-primary" style={{ width: `${(dwell / longest) * 100}%` }} />
            </div>
            {reactions.length > 0 && (
              <p className="flex flex-wrap gap-1.5">
                {reactions.map(({ emoji, count }) => (
                  <span
                    key={emoji}
                    className="tnum flex h-6 items-center gap-1.5 rounded-full bg-muted px-2 text-xs font-medium"
                  >
                    <ReactionMark emoji={emoji} size={14} />
                    {count}
                  </span>
                ))}
              </p>
            )}
          </div>
        </li>
      ))}
    </ul>
  )
}
