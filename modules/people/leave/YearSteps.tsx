import { ChevronLeft, ChevronRight } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'

/** The year with the one before and the one after it. */
export function YearSteps({ year, onChange }: { year: number; onChange: (year: number) => void }) {
  const { t } = useTranslation('leave')
  return (
    <span className="flex items-center gap-1 text-sm">
      <IconButton
        icon={ChevronLeft}
        size="sm"
        label={t('yearBefore', 'Previous year')}
        onClick={() => onChange(year - 1)}
      />
      <span className="tnum">{year}</span>
      <IconButton
        icon={ChevronRight}
        size="sm"
        label={t('yearAfter', 'Next year')}
        onClick={() => onChange(year + 1)}
      />
    </span>
  )
}
