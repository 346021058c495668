import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { FileText } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { hrSetupAddress } from '~/shared/people/employee'
import { contractTemplatesQuery, type ContractTemplate } from '~/modules/people/services/hrRules'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { fittingTemplate, writeContract } from './contracts'
import { ContractTermFields } from './ContractTermFields'
import type { WholeEmployee } from './staffData'

type Props = { employee: WholeEmployee; onClose: () => void }

/** Writes a contract for somebody who is here already. */
export function NewContract(props: Props) {
  const { t } = useTranslation('staff')
  const navigate = useNavigate()
  const { data: templates } = useQuery(contractTemplatesQuery(useWorkspaceId()))
  if (!templates) return null
  if (templates.length > 0) return <Form {...props} templates={templates} />
  return (
    <Dialog title={t('contract.new', 'New Contract')} onClose={props.onClose}>
      <EmptyState
        icon={FileText}
        size="panel"
        title={t('contract.noTemplates', 'No contract template yet')}
        text={t('contract.noTemplatesText', 'Contracts are written from the templates in HR setup')}
        actions={
          <Button onClick={() => void navigate(`${hrSetupAddress}?tab=documents`)}>
            {t('setup.open', 'Open HR setup')}
          </Button>
        }
      />
    </Dialog>
  )
}

function Form({ employee, templates, onClose }: Props & { templates: ContractTemplate[] }) {
  const { t } = useTranslation('staff')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const [id] = useState(() => crypto.randomUUID())
  const form = useForm(
    () => ({
      template: (fittingTemplate(templates, employee) ?? templates[0])?.id ?? '',
      title: t('contract.titleOf', 'Employment contract, {{name}}', { name: employee.legal_name }),
      startDate: employee.start_date,
      endDate: employee.end_date,
      noticePeriodDays: null as number | null,
      governingLaw: '',
    }),
    ({ title }) => ({ title: !title.trim() && t('contract.nameless', 'Give the contract a name') }),
  )
  const { values, field } = form
  const write = useMutation({
    mutationFn: async () => {
      const template = templates.find((one) => one.id === values.template)
      if (template)
        await writeContract(workspaceId, {
          id,
          employeeId: employee.id,
          ...values,
          template,
        })
    },
    onSuccess: async () => {
      await queryClient.invalidateQueries({ queryKey: ['employee-contracts'] })
      onClose()
    },
    meta: { failureTitle: t('contract.notWritten', 'The contract could not be written') },
  })
  return (
    <Dialog
      title={t('contract.new', 'New Contract')}
      onClose={onClose}
      action={{
        label: t('contract.write', 'Write contract'),
        loading: write.isPending,
        onClick: () => form.check() && write.mutate(),
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <Select
          {...field('template')}
          label={t('contract.template', 'Template')}
          options={templates.map((one) => ({ value: one.id, label: one.name }))}
        />
        <TextField {...field('title')} required label={t('contract.title', 'Title')} />
        <DatePicker {...field('startDate')} label={t('started', 'Start')} />
        <ContractTermFields field={field} template={templates.find(({ id }) => id === values.template)} />
      </div>
    </Dialog>
  )
}
