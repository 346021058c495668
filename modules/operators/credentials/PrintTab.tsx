import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import { printReadinessKey } from '~/packages/core/platformKeys'
import { printProviders } from '~/packages/core/storefront/printProviders'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FormSection } from '~/shared/ui/FormSection'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { Switch } from '~/shared/ui/Switch'
import { printOrdersQuery, printSwitchesQuery } from './credentialsData'
import { useCredentialActions } from './useCredentialActions'

const nameOf = (id: string | null) => printProviders.find((provider) => provider.id === id)?.name ?? id

/** Which printers take orders of shops by themselves, and what became of the latest. */
export function PrintTab() {
  const { t } = useTranslation('admin')
  const operatorAreas = useOperatorAreas()
  const seesOrders = opensArea(operatorAreas, 'print_orders')
  return (
    <>
      {opensArea(operatorAreas, 'credentials') && <Providers />}
      {seesOrders && (
        <FormSection columns={1} title={t('printConnections.orders', 'Print orders of shops')}>
          <Orders />
        </FormSection>
      )}
    </>
  )
}

function Providers() {
  const { t } = useTranslation('admin')
  const { data: switches } = useQuery(printSwitchesQuery)
  const { setReady } = useCredentialActions()
  const isReady = (id: string) =>
    switches?.find(({ credential_key }) => credential_key === printReadinessKey(id))?.credential_value !== 'false'
  return (
    <FormSection
      columns={1}
      title={t('printConnections.providers', 'Printers')}
      text={t('printConnections.text', 'Switched off, new orders go to the shop’s own mailbox')}
    >
      {printProviders
        .filter(({ product }) => product)
        .map(({ id, name }) => (
          <Switch
            key={id}
            label={name}
            value={setReady.isPending && setReady.variables.id === id ? setReady.variables.isReady : isReady(id)}
            disabled={!switches || setReady.isPending}
            onChange={(next) => setReady.mutate({ id, name, isReady: next })}
          />
        ))}
    </FormSection>
  )
}

function Orders() {
  const { t } = useTranslation('admin')
  const [status, setStatus] = useState<'all' | 'failed'>('all')
  return (
    <>
      <SegmentedRadioGroup
        hideLabel
        size="sm"
        label={t('common:statusLabel', 'Status')}
        options={[
          { value: 'all', label: t('printConnections.all', 'All') },
          { value: 'failed', label: t('printConnections.refused', 'Refused') },
        ]}
        value={status}
        onChange={setStatus}
      />
      <QueryView
        query={useQuery(printOrdersQuery(status))}
        size="panel"
        errorTitle={t('printConnections.failed', 'The orders could not be loaded')}
        empty={<EmptyState size="panel" title={t('printConnections.none', 'No print orders')} />}
      >
        {(orders) => (
          <ul className="divide-y border-y text-sm">
            {orders.map((order) => (
              <li key={order.id} className="flex items-center gap-3 py-2">
                <span className="min-w-0 flex-1">
                  <span className="block truncate font-medium">
                    {[jsonText(jsonObject(order.totals_json).product), order.workspace_name]
                      .filter(Boolean)
                      .join(' · ')}
                  </span>
                  <span className="block wrap-break-word text-xs text-muted-foreground">
                    {[nameOf(order.provider_id), order.submission_error ?? order.fulfilment_error]
                      .filter(Boolean)
                      .join(' · ')}
                  </span>
                </span>
                <StatusBadge status={order.status} />
                <Moment value={order.created_at} />
              </li>
            ))}
          </ul>
        )}
      </QueryView>
    </>
  )
}
