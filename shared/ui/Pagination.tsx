import { ChevronLeft, ChevronRight } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from './IconButton'

type Props = {
  /** The place of the first row, from 0. */
  first: number
  /** How many rows are shown. */
  count: number
  /** Left out where nobody has counted them all. */
  total?: number
  /** In place of the count. */
  note?: string
  /** Beside it. */
  more?: string
  hasMore: boolean
  onPage: (step: 1 | -1) => void
}

/** The foot of a table: which rows these are, and the way to the others. */
export function Pagination({ first, count, total, note, more, hasMore, onPage }: Props) {
  const { t, i18n } = useTranslation('common')
  const write = (number: number) => number.toLocaleString(i18n.language)
  const span = { first: write(first + 1), last: write(first + count) }
  return (
    <footer className="flex h-11 shrink-0 items-center gap-3 border-t px-(--part-margin,1rem) text-sm text-muted-foreground md:px-(--part-margin,1.5rem)">
      <bdi className="tnum">
        {note ??
          (total === undefined
            ? t('rowSpan', '{{first}}–{{last}}', span)
            : t('rowSpanOf', '{{first}}–{{last}} of {{total}}', { ...span, total: write(total) }))}
      </bdi>
      {more && <span className="truncate">{more}</span>}
      <span className="flex-1" />
      <IconButton
        icon={ChevronLeft}
        size="sm"
        label={t('previousPage', 'Previous page')}
        disabled={first === 0}
        onClick={() => onPage(-1)}
      />
      <IconButton
        icon={ChevronRight}
        size="sm"
        label={t('nextPage', 'Next page')}
        disabled={!hasMore}
        onClick={() => onPage(1)}
      />
    </footer>
  )
}
