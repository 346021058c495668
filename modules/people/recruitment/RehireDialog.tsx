import { useMutation, useQuery } from '@tanstack/react-query'
import { UserRoundCheck } from 'lucide-react'
import { useNavigate } from 'react-router'
import { employeeAddress, employmentTypes } from '~/shared/people/employee'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { useForm } from '~/shared/records/useForm'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { Combobox } from '~/shared/ui/Combobox'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { useToday } from '~/shared/ui/useToday'
import { formerStaffQuery } from './recruitmentData'

/** Takes somebody back who has left. Their record and its history go on. */
export function RehireDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('recruitment')
  const navigate = useNavigate()
  const refresh = useTableRefresh()
  const former = useQuery(formerStaffQuery(useWorkspaceId()))
  const today = useToday()
  const form = useForm(
    {
      person: null as string | null,
      start: today as string | null,
      jobTitle: '',
      department: '',
      type: 'full_time',
      notes: '',
    },
    ({ person }) => ({ person: !person && t('rehire.nobody', 'No employee selected') }),
  )
  const { values, field, change } = form
  const rehire = useMutation({
    mutationFn: async (p_id: string) => {
      await backendClient
        .rpc('rehire_employee', {
          p_id,
          p_start: values.start ?? undefined,
          p_job_title: values.jobTitle,
          p_department: values.department,
          p_employment_type: values.type,
          p_notes: values.notes.trim() || undefined,
        })
        .throwOnError()
    },
    onSuccess: async (_, id) => {
      const name = former.data?.find((one) => one.id === id)?.legal_name
      showToast({ title: t('rehire.done', '{{name}} is back', { name }) })
      void navigate(employeeAddress(id))
      await refresh('employees')
    },
    meta: { failureTitle: t('rehire.failed', 'This person could not be rehired') },
  })
  const pick = (person: string | null) => {
    const known = former.data?.find(({ id }) => id === person)
    change({
      person,
      jobTitle: known?.job_title ?? '',
      department: known?.department ?? '',
      type: known?.employment_type ?? 'full_time',
    })
  }
  const types = useTextOptions(employmentTypes)
  const hasAny = Boolean(former.data?.length)
  return (
    <Dialog
      title={t('rehire.title', 'Rehire a former colleague')}
      onClose={onClose}
      action={
        hasAny
          ? {
              label: t('rehire.action', 'Rehire'),
              loading: rehire.isPending,
              onClick: () => form.check() && values.person && rehire.mutate(values.person),
            }
          : undefined
      }
    >
      <QueryView
        query={former}
        size="panel"
        empty={
          <EmptyState
            icon={UserRoundCheck}
            size="panel"
            title={t('rehire.empty', 'Nobody has left')}
            text={t('rehire.emptyText', 'People whose status is “Left” can be rehired here')}
          />
        }
      >
        {(people) => (
          <div className="grid gap-4 sm:grid-cols-2">
            <Combobox
              {...field('person')}
              onChange={pick}
              required
              label={t('rehire.person', 'Former colleague')}
              options={people.map((one) => ({
                value: one.id,
                label: one.legal_name,
                note: one.job_title ?? undefined,
              }))}
            />
            <DatePicker {...field('start')} label={t('rehire.start', 'First day')} />
            <TextField {...field('jobTitle')} label={t('staff:jobTitle', 'Job title')} />
            <TextField {...field('department')} label={t('staff:department', 'Department')} />
            <Select {...field('type')} label={t('staff:typeLabel', 'Kind of work')} options={types} />
            <div className="sm:col-span-2">
              <Textarea {...field('notes')} rows={2} label={t('notes', 'Notes')} />
            </div>
          </div>
        )}
      </QueryView>
    </Dialog>
  )
}
