import { useMutation } from '@tanstack/react-query'
import { X } from 'lucide-react'
import { useState } from 'react'
import { toCoins } from '~/packages/core/coins'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { sumOf } from '~/packages/core/sumOf'
import { Amount } from '~/modules/finance/services/cells'
import { useRefreshStock } from '~/shared/stock/useStockRights'
import { LineTable } from '~/modules/finance/services/lines/LineTable'
import { EmptyLine, PageSection } from '~/modules/finance/services/PageSection'
import { useBaseCurrency } from '~/modules/finance/services/useBaseCurrency'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useForm } from '~/shared/records/useForm'
import { IconButton } from '~/shared/ui/IconButton'
import { MoneyField } from '~/shared/ui/MoneyField'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { costTypes } from './production'
import { addCost, removeCost, type WorkOrder } from './productionData'

type CostType = keyof typeof costTypes

/** What a work order has cost so far. */
export function WorkOrderCosts({ order, canEdit }: { order: WorkOrder; canEdit: boolean }) {
  const { t } = useTranslation('erp')
  const currency = useBaseCurrency()
  const refresh = useRefreshStock()
  const remove = useMutation({
    mutationFn: removeCost,
    onSuccess: () => refresh(),
    meta: { failureTitle: t('costNotRemoved', 'The cost could not be removed') },
  })
  const [isNew, setNew] = useState(false)
  const costs = order.costs.toSorted((a, b) => a.created_at.localeCompare(b.created_at))
  const typeOf = (type: string) => {
    const label = Object.entries(costTypes).find(([name]) => name === type)?.[1]
    return label ? t(label.key, label.english) : type
  }
  return (
    <PageSection
      title={t('costs', 'Costs')}
      add={canEdit ? { label: t('addCost', 'Add cost'), onClick: () => setNew(true) } : undefined}
    >
      {costs.length === 0 ? (
        <EmptyLine>{t('noCosts', 'Material and work are added when it is completed')}</EmptyLine>
      ) : (
        <LineTable
          label={t('costs', 'Costs')}
          heads={[t('kind', 'Kind'), t('bills:lines.amount', 'Amount')]}
          rows={costs.map(({ id, cost_type, amount }) => ({
            id,
            cells: [
              <span key="type" className="flex items-center gap-1">
                {typeOf(cost_type)}
                {canEdit && (
                  <IconButton
                    icon={X}
                    size="xs"
                    label={t('removeCost', 'Remove {{cost}}', { cost: typeOf(cost_type) })}
                    disabled={remove.isPending}
                    onClick={() => remove.mutate(id)}
                  />
                )}
              </span>,
              <Amount key="amount" value={amount} currency={currency} />,
            ],
          }))}
          sums={[
            [
              t('bills:lines.total', 'Total'),
              <Amount
                key="total"
                value={sumOf(costs.map(({ amount }) => toCoins(amount, currency)))}
                currency={currency}
              />,
            ],
          ]}
        />
      )}
      {isNew && <NewCost order={order} onClose={() => setNew(false)} />}
    </PageSection>
  )
}

function NewCost({ order, onClose }: { order: WorkOrder; onClose: () => void }) {
  const { t } = useTranslation('erp')
  const refresh = useRefreshStock()
  const currency = useBaseCurrency()
  const form = useForm({ cost_type: 'labour' as CostType, amount: null as number | null }, ({ amount }) => ({
    amount: !amount && t('bills:noAmount', 'Enter an amount'),
  }))
  const { values, field } = form
  const add = useMutation({
    mutationFn: addCost,
    onSuccess: () => {
      refresh()
      showToast({ title: t('workOrderCosts.added', 'Cost recorded') })
    },
    meta: { failureTitle: t('costNotAdded', 'The cost could not be recorded') },
  })
  return (
    <CreateDialog
      title={t('newCost', 'New Cost')}
      action={t('addCost', 'Add cost')}
      form={form}
      onCreate={(id) =>
        add.mutateAsync({
          ...values,
          id,
          workspace_id: order.workspace_id,
          work_order_id: order.id,
          amount: values.amount ?? 0,
        })
      }
      onAnother={() => form.reset('cost_type')}
      onClose={onClose}
    >
      <Select
        {...field('cost_type')}
        label={t('kind', 'Kind')}
        options={(Object.keys(costTypes) as CostType[]).map((value) => ({
          value,
          label: t(costTypes[value].key, costTypes[value].english),
        }))}
      />
      <MoneyField {...field('amount')} required label={t('bills:lines.amount', 'Amount')} currency={currency} />
    </CreateDialog>
  )
}
