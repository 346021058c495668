import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { Amount } from '~/modules/finance/services/cells'
import { ErpStatusBadge } from '~/shared/stock/ErpStatusBadge'
import { inUse, priceListsQuery } from '~/modules/stock/services/erp/stockLists'
import { useBaseCurrency } from '~/modules/finance/services/useBaseCurrency'
import { useCrmRights } from '~/shared/customers/useCrmRights'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { PartProps } from '~/shared/nav/feature'
import { ChoiceProperty, MoneyProperty, TextProperty } from '~/shared/records/properties'
import { SideCard } from '~/shared/records/SideCard'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { PropertyList } from '~/shared/ui/PropertyList'
import { Switch } from '~/shared/ui/Switch'
import { companyAccountQuery, customerOrdersQuery, updateAccount, type AccountChanges } from './ordersData'

/** On the page of a company: how it may buy, and what it ordered last. */
export function CompanyAccount({ recordId }: PartProps) {
  const { t } = useTranslation('erp')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const refreshTables = useTableRefresh()
  const currency = useBaseCurrency()
  const { canEdit } = useCrmRights()
  const { data: account } = useQuery(companyAccountQuery(recordId))
  const { data: lists = [] } = useQuery({ ...priceListsQuery(workspaceId), select: inUse })
  const { data: orders = [] } = useQuery(customerOrdersQuery(workspaceId, recordId))
  const save = useMutation({
    mutationFn: (changes: AccountChanges) => updateAccount(recordId, changes),
    onSettled: () => {
      void refreshTables('hub_companies')
      void queryClient.invalidateQueries({ queryKey: ['erp-company-account'] })
    },
    meta: { failureTitle: t('account.notSaved', 'The terms could not be changed') },
  })
  if (!account) return null
  const change = canEdit ? (changes: AccountChanges) => save.mutateAsync(changes) : undefined
  return (
    <SideCard title={t('account.title', 'Orders and terms')}>
      <div className="mb-2">
        <Switch
          label={t('onHold', 'On credit hold')}
          value={
            save.isPending && save.variables.credit_hold !== undefined
              ? save.variables.credit_hold
              : (account.credit_hold ?? false)
          }
          disabled={!canEdit}
          onChange={(credit_hold) => save.mutate({ credit_hold })}
        />
      </div>
      <PropertyList>
        <MoneyProperty
          label={t('account.limit', 'Credit limit')}
          keepsCurrency
          value={{ value: account.credit_limit, currency }}
          save={change && (({ value }) => change({ credit_limit: value }))}
        />
        <TextProperty
          label={t('paymentTerms', 'Payment terms')}
          value={account.payment_terms}
          save={change && ((payment_terms) => change({ payment_terms }))}
        />
        {lists.length > 0 && (
          <ChoiceProperty
            label={t('priceList', 'Price list')}
            value={account.default_price_list_id}
            options={lists.map(({ id, name }) => ({ value: id, label: name }))}
            show={(id) => lists.find((list) => list.id === id)?.name}
            save={change && ((default_price_list_id) => change({ default_price_list_id }))}
          />
        )}
      </PropertyList>
      <ul className="mt-2 text-sm">
        {orders.map(({ id, order_number, status, total, currency: own }) => (
          <li key={id}>
            <Link
              to={`/erp/sales-orders/${id}`}
              className="-mx-2 flex items-center gap-2 rounded-sm px-2 py-1.5 pointer-coarse:min-h-11 hover:bg-hover"
            >
              <span className="min-w-0 flex-1 truncate font-medium">{order_number}</span>
              <ErpStatusBadge domain="sales" status={status} />
              <Amount value={total} currency={own} />
            </Link>
          </li>
        ))}
      </ul>
    </SideCard>
  )
}
