import { CalendarDays } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writeFieldDate, type FieldDateFormat } from '~/packages/core/signing/writeFieldDate'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { dayOf } from '~/shared/ui/days'
import { LazyCalendar } from '~/shared/ui/LazyCalendar'
import { Popover } from '~/shared/ui/Popover'

type Props = {
  /** "2026-03-10", the same day in every time zone. */
  value: string
  onChange: (day: string) => void
  isActive?: boolean
  isRequired?: boolean
  dateFormat?: FieldDateFormat
}

/** A date that somebody fills in on a document. */
export function DateFieldInput({ value, onChange, isActive, isRequired, dateFormat }: Props) {
  const { t } = useTranslation('common')
  return (
    <Popover
      label={t('i18n.pickADate', 'Pick a date')}
      trigger={
        <button
          type="button"
          className={classes(
            'flex size-full min-h-6 items-center gap-1.5 rounded-xs bg-card px-1.5 text-start text-xs',
            isActive && 'relative z-sticky ring-2 ring-primary',
            !isActive && isRequired && !value && 'ring-1 ring-amber',
          )}
        >
          <CalendarDays size={14} className="shrink-0" aria-hidden />
          <span className={classes('truncate', !value && 'text-muted-foreground')}>
            {value ? writeFieldDate(value, dateFormat) : t('i18n.pickADate', 'Pick a date')}
          </span>
        </button>
      }
    >
      {(close) => {
        const pick = (day: string | null) => {
          if (day) onChange(day)
          close()
        }
        return (
          <>
            <Button size="sm" variant="soft" onClick={() => pick(dayOf(new Date()))}>
              {t('today', 'Today')}
            </Button>
            <LazyCalendar autoFocus chosen={value || null} onPick={pick} />
          </>
        )
      }}
    </Popover>
  )
}
