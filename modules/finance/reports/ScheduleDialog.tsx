import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { readAddresses } from '~/packages/core/people/readAddresses'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { mailedReports } from '~/packages/core/reports/mailedReports'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useForm } from '~/shared/records/useForm'
import { writeDay } from '~/shared/ui/days'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { reports } from './reports'
import { insertSchedule } from './schedulesData'

type Props = { workspaceId: string; onClose: () => void }

/** Which report goes to whom, and how often. */
export function ScheduleDialog({ workspaceId, onClose }: Props) {
  const { t, i18n } = useTranslation('reports')
  const queryClient = useQueryClient()
  const { entities, selectedEntityId } = useSelectedEntity()
  const { canAccess } = useModuleAccess()
  const seesPay = canAccess('finance', 'manage') || canAccess('hr', 'view')
  const [id] = useState(() => crypto.randomUUID())
  const { values, field, check } = useForm(
    {
      reportType: 'profit_loss',
      frequency: 'monthly',
      dayOfMonth: 1 as number | null,
      emailTo: '',
      format: 'pdf',
      entityId: selectedEntityId,
    },
    ({ emailTo }) => {
      const { emails, rest } = readAddresses(emailTo)
      if (rest)
        return { emailTo: t('schedule.wrongAddress', '“{{address}}” is not an email address', { address: rest }) }
      return { emailTo: emails.length === 0 && t('schedule.emailNeeded', 'Please enter at least one email address.') }
    },
  )
  const saveReportSchedule = useMutation({
    mutationFn: () =>
      insertSchedule({
        id,
        workspace_id: workspaceId,
        entity_id: values.entityId,
        report_type: values.reportType,
        frequency: values.frequency,
        day_of_month: values.dayOfMonth ?? 1,
        email_to: readAddresses(values.emailTo).emails,
        format: values.format,
      }),
    onSuccess: async (day) => {
      await queryClient.invalidateQueries({ queryKey: ['report-schedules'] })
      const when = writeDay(day, i18n.language)
      showToast({ title: t('schedule.saved', 'Schedule saved'), text: t('schedule.next', 'Next {{when}}', { when }) })
      onClose()
    },
    meta: { failureTitle: t('schedule.notSaved', 'The schedule could not be saved') },
  })
  return (
    <Dialog
      title={t('schedule.new', 'New Schedule')}
      action={{
        label: t('save', 'Save'),
        onClick: () => check() && saveReportSchedule.mutate(),
        loading: saveReportSchedule.isPending,
      }}
      onClose={onClose}
    >
      <div className="grid grid-cols-1 gap-4 sm:grid-cols-2">
        <Select
          label={t('report', 'Report')}
          options={reports
            .filter(({ type }) => mailedReports.some((mailed) => mailed === type))
            // These name what each was paid.
            .filter(({ type }) => seesPay || !['general_ledger', 'cash_flow'].includes(type))
            .map(({ type, label }) => ({ value: type, label: t(label.key, label.english) }))}
          {...field('reportType')}
        />
        {entities.length > 1 && (
          <Select
            label={t('legal:company', 'Entity')}
            options={entities.map(({ id: value, entity_name }) => ({ value, label: entity_name }))}
            {...field('entityId')}
          />
        )}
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
          <TextField
            label={t('schedule.to', 'For')}
            placeholder="board@company.com"
            required
            help={t('schedule.several', 'Separate several with commas')}
            {...field('emailTo')}
          />
        </div>
      </div>
    </Dialog>
  )
}
