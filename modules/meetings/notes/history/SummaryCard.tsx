import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { RecordingSummary } from '~/packages/core/meetings/recording'

const shown = 3

/** What a recording says of itself in a few lines, for lists of them. */
export function SummaryCard({
  summary,
  actionItemCount,
}: {
  summary: RecordingSummary | null
  actionItemCount: number
}) {
  const { t } = useTranslation('notes')
  const text = summary?.summary?.trim()
  const points = (summary?.keyPoints ?? []).filter((point) => point.trim()).slice(0, shown)
  if (!text && points.length === 0) return null
  return (
    <div className="grid gap-2 text-sm">
      {text && <p className="line-clamp-3">{text}</p>}
      {points.length > 0 && (
        <ul className="grid list-disc gap-1 ps-4 text-muted-foreground">
          {points.map((point) => (
            <li key={point}>
              <span className="line-clamp-2">{point}</span>
            </li>
          ))}
        </ul>
      )}
      {actionItemCount > 0 && (
        <p className="text-xs text-amber-text">
          {actionItemCount === 1
            ? t('notetaker.insights.actionItemNeeded', '1 action item needs attention')
            : t('notetaker.insights.actionItemsNeeded', '{{count}} action items need attention', {
                count: actionItemCount,
              })}
        </p>
      )}
    </div>
  )
}
