import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { reports } from './reports'
import type { ReportSchedule } from './schedules'

type Props = { /** Answers whether it is kept. */ onSave: (schedule: ReportSchedule) => boolean; onClose: () => void }

/** When somebody wants to see a report. Nothing is sent by itself. */
export function ScheduleDialog({ onSave, onClose }: Props) {
  const { t } = useTranslation('reports')
  const [form, setForm] = useState({
    reportType: 'profit_loss',
    frequency: 'monthly',
    dayOfMonth: 1 as number | null,
    emailTo: '',
    format: 'pdf',
  })
  const field = <Name extends keyof typeof form>(name: Name) => ({
    value: form[name],
    onChange: (value: (typeof form)[Name] | null) =>
      setForm((before) => ({ ...before, [name]: value ?? before[name] })),
  })
  const saveReportSchedule = () => {
    if (!form.emailTo.trim()) {
      showToast({
        kind: 'error',
        title: t('schedule.emailRequired', 'Email required'),
        text: t('schedule.emailNeeded', 'Please enter at least one email address.'),
      })
      return
    }
    const isKept = onSave({
      ...form,
      dayOfMonth: form.dayOfMonth ?? 1,
      id: crypto.randomUUID(),
      createdAt: new Date().toISOString(),
    })
    if (!isKept) return
    showToast({
      title: t('schedule.saved', 'Schedule saved'),
      text: t('schedule.savedLocally', 'Saved on this device. Automated email delivery is coming soon.'),
    })
    onClose()
  }
  return (
    <Dialog
      title={t('schedule.new', 'New Schedule')}
      action={{ label: t('save', 'Save'), onClick: saveReportSchedule }}
      onClose={onClose}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <Select
          label={t('report', 'Report')}
          options={reports.map(({ type, label }) => ({ value: type, label: t(label.key, label.english) }))}
          {...field('reportType')}
        />
        <Select
          label={t('schedule.frequency', 'How often')}
          options={[
            { value: 'monthly', label: t('schedule.monthly', 'Monthly') },
            { value: 'quarterly', label: t('schedule.quarterly', 'Quarterly') },
          ]}
          {...field('frequency')}
        />
        <NumberField label={t('schedule.day', 'Day of the month')} min={1} max={28} {...field('dayOfMonth')} />
        <Select
          label={t('schedule.format', 'As')}
          options={[
            { value: 'pdf', label: 'PDF' },
            { value: 'csv', label: 'CSV' },
          ]}
          {...field('format')}
        />
        <div className="sm:col-span-2">
          <TextField label={t('schedule.to', 'For')} placeholder="board@company.com" required {...field('emailTo')} />
        </div>
      </div>
    </Dialog>
  )
}
