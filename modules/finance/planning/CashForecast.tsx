import { useQuery } from '@tanstack/react-query'
import { BookmarkPlus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { LineTable } from '~/modules/finance/services/lines/LineTable'
import { EmptyLine, PageSection } from '~/modules/finance/services/PageSection'
import { useSelectedEntity } from '~/modules/legal/services/useSelectedEntity'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { writeMoney } from '~/shared/ui/money'
import { NumberField } from '~/shared/ui/NumberField'
import { QueryView } from '~/shared/ui/QueryView'
import { Select } from '~/shared/ui/Select'
import { periodsOf, projectCashflowScenario } from './cashflow'
import { FinanceModelStatusBadge } from './FinanceModelStatusBadge'
import { NewModel } from './NewModel'
import { KeepScenario } from './NewPlans'
import { cashflowModelsQuery, type CashflowModel } from './planningData'
import { usePlans } from './usePlans'

/** What will be in the bank, and what if sales grow. */
export function CashForecast({ canEdit }: { canEdit: boolean }) {
  const { t } = useTranslation('reports')
  const { selectedEntityId } = useSelectedEntity()
  const models = useQuery(cashflowModelsQuery(useWorkspaceId(), selectedEntityId))
  const [chosenId, setChosen] = useState<string | null>(null)
  const [isNew, setNew] = useState(false)
  return (
    <PageSection
      title={t('model.title', 'Cash forecast')}
      add={canEdit ? { label: t('model.new', 'New Cash Flow'), onClick: () => setNew(true) } : undefined}
    >
      <QueryView
        query={models}
        size="panel"
        errorTitle={t('model.allFailed', 'The cash forecast could not be loaded')}
        empty={
          <EmptyLine>{t('model.none', 'Write down what will come and go to see how long the money lasts')}</EmptyLine>
        }
      >
        {(rows) => {
          const model = rows.find(({ id }) => id === chosenId) ?? rows[0]
          return (
            <>
              {rows.length > 1 && (
                <div className="mb-3 w-64">
                  <Select
                    label={t('model.title', 'Cash forecast')}
                    hideLabel
                    options={rows.map(({ id, name }) => ({ value: id, label: name }))}
                    value={model?.id ?? null}
                    onChange={setChosen}
                  />
                </div>
              )}
              {model && <Model key={model.id} model={model} canEdit={canEdit} />}
            </>
          )
        }}
      </QueryView>
      {isNew && <NewModel onClose={() => setNew(false)} />}
    </PageSection>
  )
}

function Model({ model, canEdit }: { model: CashflowModel; canEdit: boolean }) {
  const { t, i18n } = useTranslation('reports')
  const { commit, remove } = usePlans()
  const [inflow, setInflow] = useState<number | null>(0)
  const [outflow, setOutflow] = useState<number | null>(0)
  const [isKeeping, setKeeping] = useState(false)
  const growth = { inflow: inflow ?? 0, outflow: outflow ?? 0 }
  const periods = projectCashflowScenario(periodsOf(model.periods), growth.inflow, growth.outflow)
  const write = (amount: number | null) => (amount === null ? '—' : writeMoney(amount, model.currency, i18n.language))
  const isPlay = growth.inflow !== 0 || growth.outflow !== 0
  return (
    <>
      <div className="mb-3 flex flex-wrap items-end gap-3">
        <span className="flex min-h-8 items-center gap-2 text-sm font-medium max-sm:w-full">
          {model.name}
          <FinanceModelStatusBadge status={model.status} />
        </span>
        {canEdit && model.status === 'ready' && (
          <Button size="sm" loading={commit.isPending} onClick={() => commit.mutate(model.id)}>
            {t('model.commit', 'Put to use')}
          </Button>
        )}
        <span className="flex-1 max-sm:hidden" />
        <div className="w-32">
          <NumberField
            label={t('model.inflowGrowth', 'Sales grow by')}
            unit="%"
            size="sm"
            min={-100}
            max={1000}
            decimals={1}
            value={inflow}
            onChange={setInflow}
          />
        </div>
        <div className="w-32">
          <NumberField
            label={t('model.outflowGrowth', 'Costs grow by')}
            unit="%"
            size="sm"
            min={-100}
            max={1000}
            decimals={1}
            value={outflow}
            onChange={setOutflow}
          />
        </div>
        {canEdit && (
          <>
            <Button icon={BookmarkPlus} disabled={!isPlay} onClick={() => setKeeping(true)}>
              {t('scenario.save', 'Save scenario')}
            </Button>
            <IconButton
              icon={Trash2}
              label={t('common:delete', 'Delete')}
              loading={remove.isPending}
              onClick={() => remove.mutate({ table: 'finance_model_cashflow', id: model.id })}
            />
          </>
        )}
      </div>
      <LineTable
        label={model.name}
        heads={[
          t('model.period', 'Month'),
          t('model.inflow', 'Money in'),
          t('model.outflow', 'Money out'),
          t('model.net', 'Left'),
          t('model.end', 'At the end'),
        ]}
        rows={periods.map((one) => ({
          id: one.period,
          cells: [
            one.period,
            write(one.inflow),
            write(one.outflow),
            write(one.net),
            <span key="end" className={(one.eom_balance ?? 0) < 0 ? 'font-medium text-red-text' : 'font-medium'}>
              {write(one.eom_balance)}
            </span>,
          ],
        }))}
      />
      {isKeeping && <KeepScenario {...growth} model={model.name} onClose={() => setKeeping(false)} />}
    </>
  )
}
