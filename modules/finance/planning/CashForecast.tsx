import { useQuery } from '@tanstack/react-query'
import { BookmarkPlus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { LineTable } from '~/modules/finance/services/lines/LineTable'
import { EmptyLine, PageSection } from '~/modules/finance/services/PageSection'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { writeMonth } from '~/shared/ui/days'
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
  const { commit } = usePlans()
  const [chosenId, setChosen] = useState<string | null>(null)
  const [growth, setGrowth] = useState(noGrowth)
  const [isNew, setNew] = useState(false)
  const rows = models.data ?? []
  const model = rows.find(({ id }) => id === chosenId) ?? rows[0]
  return (
    <PageSection
      title={t('model.title', 'Cash forecast')}
      tools={model && <Tools key={model.id} model={model} canEdit={canEdit} growth={growth} onGrowth={setGrowth} />}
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
        {() =>
          model && (
            <>
              <div className="mb-1 flex min-h-8 flex-wrap items-center gap-2 text-sm font-medium">
                {rows.length > 1 ? (
                  <div className="w-64">
                    <Select
                      label={t('model.title', 'Cash forecast')}
                      hideLabel
                      size="sm"
                      options={rows.map(({ id, name }) => ({ value: id, label: name }))}
                      value={model.id}
                      onChange={(id) => {
                        setChosen(id)
                        setGrowth(noGrowth)
                      }}
                    />
                  </div>
                ) : (
                  model.name
                )}
                <FinanceModelStatusBadge status={model.status} />
                {canEdit && model.status === 'ready' && (
                  <Button size="sm" loading={commit.isPending} onClick={() => commit.mutate(model.id)}>
                    {t('model.commit', 'Use forecast')}
                  </Button>
                )}
              </div>
              <Months model={model} growth={growth} />
            </>
          )
        }
      </QueryView>
      {isNew && <NewModel onClose={() => setNew(false)} />}
    </PageSection>
  )
}

type Growth = { inflow: number | null; outflow: number | null }
const noGrowth: Growth = { inflow: 0, outflow: 0 }

type ToolsProps = { model: CashflowModel; canEdit: boolean; growth: Growth; onGrowth: (growth: Growth) => void }

/** Lets sales and costs grow, keeps what comes of it, or deletes the forecast. */
function Tools({ model, canEdit, growth, onGrowth }: ToolsProps) {
  const { t } = useTranslation('reports')
  const { remove } = usePlans()
  const [isKeeping, setKeeping] = useState(false)
  const { inflow, outflow } = growth
  const rules = { unit: '%', inset: true, min: -100, max: 1000, decimals: 1 }
  return (
    <>
      <div className="w-40">
        <NumberField
          {...rules}
          label={t('model.inflowGrowth', 'Sales grow by')}
          value={inflow}
          onChange={(next) => onGrowth({ ...growth, inflow: next })}
        />
      </div>
      <div className="w-40">
        <NumberField
          {...rules}
          label={t('model.outflowGrowth', 'Costs grow by')}
          value={outflow}
          onChange={(next) => onGrowth({ ...growth, outflow: next })}
        />
      </div>
      {canEdit && (
        <>
          <Button size="sm" icon={BookmarkPlus} disabled={!inflow && !outflow} onClick={() => setKeeping(true)}>
            {t('scenario.save', 'Save scenario')}
          </Button>
          <IconButton
            size="sm"
            icon={Trash2}
            label={t('common:delete', 'Delete')}
            loading={remove.isPending}
            onClick={() => remove.mutate({ table: 'finance_model_cashflow', id: model.id })}
          />
        </>
      )}
      {isKeeping && (
        <KeepScenario
          inflow={inflow ?? 0}
          outflow={outflow ?? 0}
          model={model.name}
          onClose={() => setKeeping(false)}
        />
      )}
    </>
  )
}

function Months({ model, growth }: { model: CashflowModel; growth: Growth }) {
  const { t, i18n } = useTranslation('reports')
  const periods = projectCashflowScenario(periodsOf(model.periods), growth.inflow ?? 0, growth.outflow ?? 0)
  const write = (amount: number | null) => (amount === null ? '—' : writeMoney(amount, model.currency, i18n.language))
  return (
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
          writeMonth(one.period, i18n.language),
          write(one.inflow),
          write(one.outflow),
          write(one.net),
          <span key="end" className={(one.eom_balance ?? 0) < 0 ? 'font-medium text-red-text' : 'font-medium'}>
            {write(one.eom_balance)}
          </span>,
        ],
      }))}
    />
  )
}
