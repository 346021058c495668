import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBaseCurrency } from '~/modules/finance/services/useBaseCurrency'
import { useBooksCurrency } from '~/modules/finance/services/useBooksCurrency'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { MoneyField } from '~/shared/ui/MoneyField'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { useToday } from '~/shared/ui/useToday'
import { createBudget, createBudgetScenario, createHeadcountPlan } from './planningData'
import { useRefreshPlans } from './usePlans'
import { useBudgetKinds } from './useBudgetKinds'

type Props = { onClose: () => void }

/** Stores what a form holds, and closes it afterwards. A failure leaves it as it is. */
function useStored<Row>(store: (row: Row) => Promise<void>, failureTitle: string, onClose: () => void) {
  const refresh = useRefreshPlans()
  return useMutation({
    mutationFn: store,
    onSuccess: async () => {
      await refresh()
      onClose()
    },
    meta: { failureTitle },
  })
}

export function NewBudget({ onClose }: Props) {
  const { t } = useTranslation('reports')
  const workspace_id = useWorkspaceId()
  const { selectedEntityId } = useSelectedEntity()
  const currency = useBooksCurrency()
  const kinds = useBudgetKinds()
  const [id] = useState(() => crypto.randomUUID())
  const thisYear = Number(useToday().slice(0, 4))
  const needed = t('finance:needed', 'This field is required')
  const { values, field, check } = useForm(
    {
      name: '',
      year: String(thisYear),
      type: 'operating',
      amount: null as number | null,
      description: '',
    },
    ({ name, amount }) => ({ name: !name.trim() && needed, amount: amount === null && needed }),
  )
  const store = useStored(createBudget, t('budget.notCreated', 'The budget could not be created'), onClose)
  const submitBudgetForm = () => {
    const { name, year, type, amount, description } = values
    if (!check() || amount === null) return
    store.mutate({
      id,
      workspace_id,
      entity_id: selectedEntityId,
      name: name.trim(),
      fiscal_year: Number(year),
      budget_type: type,
      total_amount: amount,
      currency,
      description: description.trim() || null,
      status: 'draft',
    })
  }
  return (
    <Dialog
      title={t('budget.new', 'New Budget')}
      action={{ label: t('budget.create', 'Create budget'), onClick: submitBudgetForm, loading: store.isPending }}
      onClose={onClose}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <div className="sm:col-span-2">
          <TextField {...field('name')} required label={t('name', 'Name')} />
        </div>
        <Select
          {...field('year')}
          label={t('budget.year', 'Year')}
          options={[-1, 0, 1, 2].map((ahead) => ({ value: String(thisYear + ahead), label: String(thisYear + ahead) }))}
        />
        <Select {...field('type')} label={t('budget.kind', 'Kind')} options={kinds} />
        <MoneyField {...field('amount')} required label={t('budget.total', 'Total')} currency={currency} min={0} />
        <div className="sm:col-span-2">
          <Textarea {...field('description')} label={t('budget.about', 'Description')} rows={2} />
        </div>
      </div>
    </Dialog>
  )
}

export function NewHeadcount({ onClose }: Props) {
  const { t } = useTranslation('reports')
  const workspace_id = useWorkspaceId()
  const currency = useBaseCurrency()
  const today = useToday()
  const [id] = useState(() => crypto.randomUUID())
  const quarters = Array.from({ length: 8 }, (_, ahead) => {
    const place = Number(today.slice(0, 4)) * 4 + Math.floor((Number(today.slice(5, 7)) - 1) / 3) + ahead
    return `${Math.floor(place / 4)}-Q${(place % 4) + 1}`
  })
  const { values, field, check } = useForm(
    {
      role_title: '',
      department: '',
      justification: '',
      count: 1 as number | null,
      cost: null as number | null,
      quarter: quarters[1] ?? null,
    },
    ({ role_title, count }) => ({
      role_title: !role_title.trim() && t('headcountPlan.roleless', 'Say what they will do'),
      count: !count && t('finance:needed', 'This field is required'),
    }),
  )
  const store = useStored(createHeadcountPlan, t('headcountPlan.notCreated', 'The plan could not be created'), onClose)
  const save = () => {
    const { count, cost, quarter, ...texts } = values
    if (!check() || !count) return
    store.mutate({
      ...writtenValues(texts),
      id,
      workspace_id,
      role_title: texts.role_title.trim(),
      headcount_change: count,
      annual_cost_per_head: cost ?? 0,
      start_quarter: quarter,
    })
  }
  return (
    <Dialog
      title={t('headcountPlan.new', 'Plan People')}
      action={{ label: t('headcountPlan.create', 'Create plan'), onClick: save, loading: store.isPending }}
      onClose={onClose}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField {...field('role_title')} required label={t('headcountPlan.role', 'Role')} />
        <TextField {...field('department')} label={t('headcountPlan.department', 'Department')} />
        <NumberField
          {...field('count')}
          required
          label={t('headcountPlan.count', 'How many')}
          decimals={0}
          min={-1000}
          max={1000}
        />
        <MoneyField
          {...field('cost')}
          label={t('headcountPlan.cost', 'Cost of each in a year')}
          currency={currency}
          min={0}
        />
        <Select
          {...field('quarter')}
          label={t('headcountPlan.from', 'From')}
          options={quarters.map((value) => ({ value, label: value.replace('-', ' ') }))}
        />
        <div className="sm:col-span-2">
          <Textarea {...field('justification')} label={t('headcountPlan.why', 'Why')} rows={2} />
        </div>
      </div>
    </Dialog>
  )
}

type ScenarioProps = Props & { inflow: number; outflow: number; model: string }

export function KeepScenario({ inflow, outflow, model, onClose }: ScenarioProps) {
  const { t } = useTranslation('reports')
  const workspace_id = useWorkspaceId()
  const { selectedEntityId } = useSelectedEntity()
  const [id] = useState(() => crypto.randomUUID())
  const [name, setName] = useState('')
  const [people, setPeople] = useState<number | null>(0)
  const [notes, setNotes] = useState('')
  const store = useStored(createBudgetScenario, t('scenario.notKept', 'The scenario could not be saved'), onClose)
  const usual = t('scenario.usual', '{{model}}: in {{inflow}}%, out {{outflow}}%', { model, inflow, outflow })
  const save = () =>
    store.mutate({
      id,
      workspace_id,
      entity_id: selectedEntityId,
      name: name.trim() || usual,
      scenario_type: 'cash_flow',
      revenue_adjustment: inflow,
      expense_adjustment: outflow,
      headcount_change: people ?? 0,
      notes: notes.trim() || null,
    })
  return (
    <Dialog
      title={t('scenario.keep', 'Save Scenario')}
      action={{ label: t('save', 'Save'), onClick: save, loading: store.isPending }}
      onClose={onClose}
    >
      <div className="grid gap-4">
        <TextField label={t('name', 'Name')} placeholder={usual} autoComplete="off" value={name} onChange={setName} />
        <NumberField
          label={t('scenario.people', 'More or fewer people')}
          decimals={0}
          min={-1000}
          max={1000}
          value={people}
          onChange={setPeople}
        />
        <Textarea label={t('scenario.notes', 'Notes')} rows={2} value={notes} onChange={setNotes} />
      </div>
    </Dialog>
  )
}
