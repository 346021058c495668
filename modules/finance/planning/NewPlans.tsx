import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBaseCurrency } from '~/modules/finance/services/useBaseCurrency'
import { useSelectedEntity } from '~/modules/legal/services/useSelectedEntity'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Dialog } from '~/shared/ui/Dialog'
import { MoneyField } from '~/shared/ui/MoneyField'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { useToday } from '~/shared/ui/useToday'
import { createBudget, createBudgetScenario, createHeadcountPlan } from './planningData'
import { useRefreshPlans } from './usePlans'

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
  const currency = useBaseCurrency()
  const [id] = useState(() => crypto.randomUUID())
  const [name, setName] = useState('')
  const thisYear = Number(useToday().slice(0, 4))
  const [year, setYear] = useState<string | null>(String(thisYear))
  const [type, setType] = useState<string | null>('operating')
  const [amount, setAmount] = useState<number | null>(null)
  const [description, setDescription] = useState('')
  const store = useStored(createBudget, t('budget.notCreated', 'The budget could not be created'), onClose)
  const submitBudgetForm = () => {
    if (!name.trim() || amount === null || !year) {
      showToast({ kind: 'error', title: t('budget.missing', 'Please fill in required fields') })
      return
    }
    store.mutate({
      id,
      workspace_id,
      entity_id: selectedEntityId,
      name: name.trim(),
      fiscal_year: Number(year),
      budget_type: type ?? 'operating',
      total_amount: amount,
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
          <TextField required label={t('name', 'Name')} autoComplete="off" value={name} onChange={setName} />
        </div>
        <Select
          label={t('budget.year', 'Year')}
          options={[-1, 0, 1, 2].map((ahead) => ({ value: String(thisYear + ahead), label: String(thisYear + ahead) }))}
          value={year}
          onChange={setYear}
        />
        <Select
          label={t('budget.kind', 'Kind')}
          options={[
            { value: 'operating', label: t('budget.operating', 'Operating') },
            { value: 'capital', label: t('budget.capital', 'Investments') },
            { value: 'project', label: t('budget.project', 'Project') },
          ]}
          value={type}
          onChange={setType}
        />
        <MoneyField
          required
          label={t('budget.total', 'Total')}
          currency={currency}
          min={0}
          value={amount}
          onChange={setAmount}
        />
        <div className="sm:col-span-2">
          <Textarea label={t('budget.about', 'Description')} rows={2} value={description} onChange={setDescription} />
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
  const [texts, setTexts] = useState({ role_title: '', department: '', justification: '' })
  const [count, setCount] = useState<number | null>(1)
  const [cost, setCost] = useState<number | null>(null)
  const quarters = Array.from({ length: 8 }, (_, ahead) => {
    const place = Number(today.slice(0, 4)) * 4 + Math.floor((Number(today.slice(5, 7)) - 1) / 3) + ahead
    return `${Math.floor(place / 4)}-Q${(place % 4) + 1}`
  })
  const [quarter, setQuarter] = useState<string | null>(quarters[1] ?? null)
  const [isTried, setTried] = useState(false)
  const store = useStored(createHeadcountPlan, t('headcountPlan.notCreated', 'The plan could not be created'), onClose)
  const field = (name: keyof typeof texts) => ({
    value: texts[name],
    onChange: (value: string) => setTexts((before) => ({ ...before, [name]: value })),
    autoComplete: 'off',
  })
  const save = () => {
    setTried(true)
    if (!texts.role_title.trim() || !count) return
    store.mutate({
      id,
      workspace_id,
      role_title: texts.role_title.trim(),
      department: texts.department.trim() || null,
      justification: texts.justification.trim() || null,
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
        <TextField
          {...field('role_title')}
          required
          label={t('headcountPlan.role', 'Role')}
          problem={
            isTried && !texts.role_title.trim() ? t('headcountPlan.roleless', 'Say what they will do') : undefined
          }
        />
        <TextField {...field('department')} label={t('headcountPlan.department', 'Department')} />
        <NumberField
          required
          label={t('headcountPlan.count', 'How many')}
          min={-1000}
          max={1000}
          value={count}
          onChange={setCount}
        />
        <MoneyField
          label={t('headcountPlan.cost', 'Cost of each in a year')}
          currency={currency}
          min={0}
          value={cost}
          onChange={setCost}
        />
        <Select
          label={t('headcountPlan.from', 'From')}
          options={quarters.map((value) => ({ value, label: value.replace('-', ' ') }))}
          value={quarter}
          onChange={setQuarter}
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
  const usual = t('scenario.usual', '{{model}}: in {{inflow}} %, out {{outflow}} %', { model, inflow, outflow })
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
