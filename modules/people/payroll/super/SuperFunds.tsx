import { useMutation, useQuery } from '@tanstack/react-query'
import { Plus } from 'lucide-react'
import { useState } from 'react'
import { RecordForm } from '~/modules/people/services/RecordForm'
import { SetupRow } from '~/modules/people/services/SetupRow'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { deleteRow } from '~/shared/records/changeRow'
import { requireChanged } from '~/shared/records/requireChanged'
import { useCaller } from '~/shared/records/useCaller'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { TextField } from '~/shared/ui/TextField'
import { type SuperFund, superFundsQuery } from './superData'

/** The funds that employees can choose. */
export function SuperFunds() {
  const { t } = useTranslation('payroll')
  const { data: funds = [] } = useQuery(superFundsQuery(useWorkspaceId()))
  const [opened, setOpened] = useState<SuperFund | 'new'>()
  const refresh = useTableRefresh()
  const remove = useMutation({
    mutationFn: (id: string) => deleteRow('super_funds', id),
    onSuccess: () => refresh('super_funds'),
    meta: { failureTitle: t('fund.notDeleted', 'The fund could not be deleted') },
  })
  return (
    <section aria-labelledby="super-funds">
      <div className="mb-2 flex items-center gap-3">
        <h2 id="super-funds" className="flex-1 text-sm font-semibold">
          {t('fund.title', 'Funds')}
        </h2>
        <Button size="sm" icon={Plus} onClick={() => setOpened('new')}>
          {t('fund.new', 'New Fund')}
        </Button>
      </div>
      <p className="mb-2 text-sm text-muted-foreground">
        {t('fund.use', 'Choose the fund of each employee in their record, under “Pay”.')}
      </p>
      {funds.length > 0 && (
        <ul className="divide-y border-y">
          {funds.map((fund) => (
            <SetupRow
              key={fund.id}
              name={fund.fund_name}
              text={[fund.usi && `USI ${fund.usi}`, fund.abn && `ABN ${fund.abn}`].filter(Boolean).join(' · ')}
              onEdit={() => setOpened(fund)}
              onDelete={() => remove.mutate(fund.id)}
            />
          ))}
        </ul>
      )}
      {opened && <FundDialog fund={opened === 'new' ? undefined : opened} onClose={() => setOpened(undefined)} />}
    </section>
  )
}

function FundDialog({ fund, onClose }: { fund?: SuperFund; onClose: () => void }) {
  const { t } = useTranslation('payroll')
  const caller = useCaller()
  const refresh = useTableRefresh()
  const form = useForm(
    () => ({ fund_name: fund?.fund_name ?? '', usi: fund?.usi ?? '', abn: fund?.abn ?? '' }),
    ({ fund_name }) => ({ fund_name: !fund_name.trim() && t('fund.noName', 'Enter the name of the fund') }),
  )
  const { field, values } = form
  const save = useMutation({
    mutationFn: async (id: string) => {
      const row = {
        id,
        workspace_id: caller().workspaceId,
        fund_name: values.fund_name.trim(),
        usi: values.usi.trim() || null,
        abn: values.abn.trim() || null,
      }
      requireChanged((await backendClient.from('super_funds').upsert(row).select('id').throwOnError()).data)
    },
    onSuccess: () => refresh('super_funds'),
    meta: { failureTitle: t('notSaved', 'This could not be saved') },
  })
  return (
    <RecordForm
      title={t('fund.new', 'New Fund')}
      action={t('fund.add', 'Add fund')}
      form={form}
      edited={fund && { id: fund.id, name: fund.fund_name }}
      onSave={(id) => save.mutateAsync(id)}
      onClose={onClose}
    >
      <TextField {...field('fund_name')} required label={t('fund.name', 'Fund name')} />
      <TextField {...field('usi')} label="USI" />
      <TextField {...field('abn')} label="ABN" />
    </RecordForm>
  )
}
