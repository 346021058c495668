/*
 * Draws one clickable bar per segment, with its length relative to the largest. The choice belongs
 * to the caller: a click reports the segment's stored name, or undefined to clear it, and the
 * highlight follows from the prop.
 */
import { colon } from '~/packages/core/languages/colon'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import { segmentNames } from './contactMigration'

export type Segment = { id: string; segment_name: string; contact_count: number }

type Props = {
  segments: Segment[]
  selectedSegment: string | undefined
  /** Told of none when the chosen one is clicked again. */
  onSegmentClick: (name: string | undefined) => void
}

/** How many contacts there are in each segment, the largest first. */
export function SegmentBars({ segments, selectedSegment, onSegmentClick }: Props) {
  const { t } = useTranslation('admin')
  const { formatNumber } = useLocaleFormat()
  // Also keeps an empty list from rendering a `ul` without any items.
  if (segments.length === 0) {
    return (
      <p className="py-6 text-sm text-muted-foreground">{t('migration.noSegments', 'No segments in this category.')}</p>
    )
  }
  // `toSorted` returns a new array; sorting in place would reorder the caller's data.
  const sorted = segments.toSorted((a, b) => b.contact_count - a.contact_count)
  // The `|| 1` covers the case where all counts are 0: the width would otherwise be 0 / 0, which
  // is NaN. With counts of 400 and 100 the bars are 100% and 25% wide.
  const largest = sorted[0]?.contact_count || 1
  return (
    <ul className="grid max-w-form gap-1">
      {sorted.map(({ id, segment_name, contact_count }) => {
        // Names without a translation are made readable by turning underscores into spaces, so
        // `long_inactive` reads "long inactive".
        const known = segmentNames[segment_name]
        const name = known ? t(known.key, known.english) : segment_name.replaceAll('_', ' ')
        // Compares the stored name, not the displayed one, so the choice survives a change of
        // language.
        const isChosen = segment_name === selectedSegment
        return (
          <li key={id}>
            <button
              type="button"
              aria-label={`${name}${colon()}${formatNumber(contact_count)}`}
              aria-pressed={isChosen}
              onClick={() => onSegmentClick(isChosen ? undefined : segment_name)}
              className={classes(
                'ring-inset-focus grid w-full gap-1.5 rounded-md px-3 py-2 text-start text-sm hover:bg-hover',
                isChosen && 'bg-primary-soft',
              )}
            >
              <span className="flex justify-between gap-3">
                <span className="min-w-0 truncate font-medium">{name}</span>
                <span className="tnum text-muted-foreground">{formatNumber(contact_count)}</span>
              </span>
              <span className="h-1.5 rounded-full bg-muted">
                <span
                  className="block h-full rounded-full bg-primary"
                  style={{ width: `${(100 * contact_count) / largest}%` }}
                />
              </span>
            </button>
          </li>
        )
      })}
    </ul>
  )
}
