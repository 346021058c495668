import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { useForm } from '~/shared/records/useForm'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { Checkbox } from '~/shared/ui/Checkbox'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TimeField } from '~/shared/ui/TimeField'
import { dayParts, type LeaveRequest } from './leave'

/** When somebody is off, and why: what asking for leave and changing it have in common. */
export type LeaveTimes = {
  start_date: string | null
  end_date: string | null
  half_day: boolean
  half_day_period: string
  off_start_time: string | null
  off_end_time: string | null
  reason: string
}

export const timesOf = (request?: LeaveRequest): LeaveTimes => ({
  start_date: request?.start_date ?? null,
  end_date: request?.end_date ?? null,
  half_day: request?.half_day ?? false,
  half_day_period: request?.half_day_period ?? 'morning',
  off_start_time: request?.off_start_time?.slice(0, 5) ?? null,
  off_end_time: request?.off_end_time?.slice(0, 5) ?? null,
  reason: request?.reason ?? '',
})

/** What is wrong with them, in words. */
export function useTimesRules() {
  const { t } = useTranslation('leave')
  return ({
    start_date: start,
    end_date: end,
    half_day,
    half_day_period,
    off_start_time: from,
    off_end_time: until,
  }: LeaveTimes) => {
    const isCustom = half_day && half_day_period === 'custom'
    return {
      start_date: !start && t('noStart', 'Choose the first day'),
      end_date: Boolean(start && end && end < start) && t('endOrder', 'The last day is before the first'),
      off_start_time: isCustom && !from && t('noTime', 'Enter a time'),
      off_end_time:
        isCustom &&
        (!until
          ? t('noTime', 'Enter a time')
          : from && until <= from && t('offTimeOrder', 'Off "until" time must be after the "from" time')),
    }
  }
}

/** The times as columns. A single day needs no last one. */
export const timeColumns = (times: LeaveTimes) => {
  const isCustom = times.half_day && times.half_day_period === 'custom'
  return {
    start_date: times.start_date ?? '',
    end_date: times.end_date ?? times.start_date ?? '',
    half_day: times.half_day,
    half_day_period: times.half_day ? times.half_day_period : null,
    off_start_time: isCustom ? times.off_start_time : null,
    off_end_time: isCustom ? times.off_end_time : null,
    reason: times.reason.trim() || null,
  }
}

type Props = {
  form: Pick<ReturnType<typeof useForm<LeaveTimes>>, 'values' | 'field'>
  /** Comes back every week, and for a year where nobody says otherwise. */
  recurs?: boolean
  /** It is the leave of somebody else. */
  isOther?: boolean
}

export function LeaveFields({ form, recurs, isOther }: Props) {
  const { t } = useTranslation('leave')
  const { values, field } = form
  const parts = useTextOptions(dayParts)
  const { value, onChange } = field('half_day')
  return (
    <>
      <DatePicker {...field('start_date')} required label={t('from', 'First day')} />
      <DatePicker
        {...field('end_date')}
        label={t('until', 'Last day')}
        min={values.start_date ?? undefined}
        placeholder={recurs ? t('inAYear', 'A year later') : t('sameDay', 'The same day')}
      />
      <div className="flex items-center sm:col-span-2">
        <Checkbox label={t('partDay', 'Only part of the day')} value={value} onChange={onChange} />
      </div>
      {values.half_day && <Select {...field('half_day_period')} label={t('whichPart', 'Which part')} options={parts} />}
      {values.half_day && values.half_day_period === 'custom' && (
        <div className="grid grid-cols-2 gap-4">
          <TimeField {...field('off_start_time')} label={t('offFrom', 'Off from')} />
          <TimeField {...field('off_end_time')} label={t('offUntil', 'Until')} />
        </div>
      )}
      <Textarea
        {...field('reason')}
        label={t('reason', 'Reason')}
        help={
          isOther
            ? t('reasonHelpOther', 'Only they, their manager and HR read it')
            : t('reasonHelp', 'Only your manager and HR read it')
        }
      />
    </>
  )
}
