import { refusedWords } from '~/packages/db/backendError'
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCashPosition } from '~/modules/finance/services/cashPosition'
import { useBooksCurrency } from '~/modules/finance/services/useBooksCurrency'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { readTable } from '~/shared/spreadsheets/readTable'
import { Problem } from '~/shared/ui/Problem'
import { writeMonth } from '~/shared/ui/days'
import { Dialog } from '~/shared/ui/Dialog'
import { FileDrop } from '~/shared/ui/FileDrop'
import { MoneyField } from '~/shared/ui/MoneyField'
import { TextField } from '~/shared/ui/TextField'
import { useToday } from '~/shared/ui/useToday'
import { monthsAhead, readModelTable, writePeriods, type TypedPeriod } from './cashflow'
import { FinanceModelStatusBadge } from './FinanceModelStatusBadge'
import { createCashflowModel } from './planningData'
import { useRefreshPlans } from './usePlans'

/** What will come and go, month by month: typed, or read from a spreadsheet and then looked over. */
export function NewModel({ onClose }: { onClose: () => void }) {
  const { t, i18n } = useTranslation('reports')
  const workspace_id = useWorkspaceId()
  const { selectedEntityId } = useSelectedEntity()
  const currency = useBooksCurrency()
  const today = useToday()
  const refresh = useRefreshPlans()
  const [id] = useState(() => crypto.randomUUID())
  const [name, setName] = useState('')
  const held = useCashPosition().data?.cash[currency]
  const [typedOpening, setOpening] = useState<number | null>()
  const opening = typedOpening === undefined ? (held ?? null) : typedOpening
  const [isFromFile, setFromFile] = useState(false)
  const [periods, setPeriods] = useState<TypedPeriod[]>(() =>
    monthsAhead(today, 6).map((period) => ({ period, inflow: null, outflow: null })),
  )
  const read = useMutation({
    mutationFn: async (file: File) => {
      const found = readModelTable(await readTable(file), i18n.language)
      if (!found) throw new Error('The file names no money in and out')
      return { ...found, name: file.name.replace(/\.\w+$/, '') }
    },
    onSuccess: (found) => {
      setPeriods(found.periods)
      setOpening(found.opening)
      setName((before) => before || found.name)
      setFromFile(true)
    },
    meta: { tellsFailure: true },
  })
  const store = useMutation({
    mutationFn: () =>
      createCashflowModel(
        {
          id,
          workspace_id,
          entity_id: selectedEntityId,
          currency,
          name:
            name.trim() ||
            t('model.usual', 'Cash flow from {{month}}', {
              month: writeMonth(periods[0]?.period ?? '', i18n.language),
            }),
          status: isFromFile ? 'ready' : 'committed',
        },
        writePeriods(periods, opening ?? 0),
      ),
    onSuccess: async () => {
      await refresh()
      onClose()
    },
    meta: { failureTitle: t('model.notCreated', 'The model could not be saved') },
  })
  const change = (place: number, part: Partial<TypedPeriod>) =>
    setPeriods((before) => before.map((period, index) => (index === place ? { ...period, ...part } : period)))
  const isEmpty = periods.every(({ inflow, outflow }) => !inflow && !outflow)
  return (
    <Dialog
      size="lg"
      title={t('model.new', 'New Cash Flow')}
      action={{
        label: t('common:createAlone', 'Create'),
        onClick: () => store.mutate(),
        loading: store.isPending,
        disabled: isEmpty || read.isPending,
      }}
      onClose={onClose}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField label={t('name', 'Name')} autoComplete="off" value={name} onChange={setName} />
        <MoneyField
          label={t('model.opening', 'Money at the start')}
          currency={currency}
          value={opening}
          onChange={setOpening}
        />
        <div className="sm:col-span-2">
          <FileDrop
            label={t('model.file', 'Or read it from a spreadsheet')}
            help={t('model.fileHelp', 'With a line for each month, and columns for money in and out')}
            accept=".csv,.txt,.xlsx,.ods,text/csv"
            maxBytes={20_000_000}
            onFiles={([file]) => file && read.mutate(file)}
          />
          <div className="pt-2">
            {read.isPending && <FinanceModelStatusBadge status="processing" />}
            {isFromFile && !read.isPending && <FinanceModelStatusBadge status="ready" />}
            {read.isError && (
              <Problem>
                {refusedWords(
                  read.error,
                  t('model.unreadable', 'No months with money in and out were found in this file'),
                )}
              </Problem>
            )}
          </div>
        </div>
      </div>
      <table className="mt-2 w-full text-sm">
        <thead>
          <tr className="text-xs text-muted-foreground">
            <th scope="col" className="py-1 text-start font-medium">
              {t('model.period', 'Month')}
            </th>
            <th scope="col" className="py-1 text-start font-medium">
              {t('model.inflow', 'Money in')}
            </th>
            <th scope="col" className="py-1 text-start font-medium">
              {t('model.outflow', 'Money out')}
            </th>
          </tr>
        </thead>
        <tbody>
          {periods.map(({ period, inflow, outflow }, index) => (
            // oxlint-disable-next-line react/no-array-index-key -- rows stay where they are
            <tr key={index}>
              <th scope="row" className="tnum pe-3 text-start font-normal">
                {writeMonth(period, i18n.language)}
              </th>
              <td className="py-1 pe-3">
                <MoneyField
                  label={`${t('model.inflow', 'Money in')}, ${writeMonth(period, i18n.language)}`}
                  hideLabel
                  isBare
                  size="sm"
                  currency={currency}
                  min={0}
                  value={inflow}
                  onChange={(next) => change(index, { inflow: next })}
                />
              </td>
              <td className="py-1">
                <MoneyField
                  label={`${t('model.outflow', 'Money out')}, ${writeMonth(period, i18n.language)}`}
                  hideLabel
                  isBare
                  size="sm"
                  currency={currency}
                  min={0}
                  value={outflow}
                  onChange={(next) => change(index, { outflow: next })}
                />
              </td>
            </tr>
          ))}
        </tbody>
      </table>
    </Dialog>
  )
}
