/*
 * Shows one switch per printer that has a product and, below it, a list of shop orders that can be
 * filtered by status. Each of the two parts appears only if the operator's areas open it, so an
 * operator may see both, one or neither. The switches read printSwitchesQuery and change through
 * setReady, which invalidates that query afterwards, so the shown state comes back from the
 * server. The chosen status becomes part of the query for orders, and each loaded order is drawn
 * as a row that can open its print file.
 */
import { useQuery } from '@tanstack/react-query'
import { FileDown } from 'lucide-react'
import { useState } from 'react'
import { printStates, usePrintFile } from '~/modules/brand/services/printOrders'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import { printReadinessKey } from '~/packages/core/platformKeys'
import { printProviders } from '~/packages/core/storefront/printProviders'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FormSection } from '~/shared/ui/FormSection'
import { IconButton } from '~/shared/ui/IconButton'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { Select } from '~/shared/ui/Select'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { Switch } from '~/shared/ui/Switch'
import { type PrintOrder, printOrdersQuery, printSwitchesQuery } from './credentialsData'
import { useCredentialActions } from './useCredentialActions'

/**
 * Falls back to the id for a printer that is not in the list, so an order still says who got it. A
 * null id stays null, and the row leaves it out.
 */
const nameOf = (id: string | null) => printProviders.find((provider) => provider.id === id)?.name ?? id

/** Which printers take orders of shops by themselves, and what became of the latest. */
export function PrintTab() {
  const { t } = useTranslation('admin')
  const operatorAreas = useOperatorAreas()
  // Checked here rather than inside Orders: without this area the component is not mounted, so its
  // query does not run.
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
  // Only a stored 'false' turns a printer off; a printer without a row counts as on. Before the
  // query has answered, undefined !== 'false' gives true as well, so the switch stays disabled
  // until there are rows to judge by.
  const isReady = (id: string) =>
    switches?.find(({ credential_key }) => credential_key === printReadinessKey(id))?.credential_value !== 'false'
  // While a change is under way, the printer concerned shows the value asked for instead of the
  // cached one, so it does not jump back before the reload. The other switches keep their cached
  // value, and all of them are locked until the change has settled.
  return (
    <FormSection
      columns={1}
      title={t('printConnections.providers', 'Printers')}
      text={t('printConnections.text', 'While a printer is off, new orders go to the shop’s own mailbox')}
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
  // The word 'all' is no status of an order: loadPrintOrders knows it and then sets no filter.
  const [status, setStatus] = useState('all')
  return (
    <>
      <div className="max-w-60">
        <Select
          hideLabel
          size="sm"
          label={t('common:statusLabel', 'Status')}
          options={[
            { value: 'all', label: t('printConnections.all', 'All') },
            ...Object.entries(printStates).flatMap(([value, state]) =>
              state ? { value, label: t(state.label.key, state.label.english) } : [],
            ),
          ]}
          value={status}
          onChange={setStatus}
        />
      </div>
      <QueryView
        query={useQuery(printOrdersQuery(status))}
        size="panel"
        errorTitle={t('printConnections.failed', 'The orders could not be loaded')}
        empty={<EmptyState size="panel" title={t('printConnections.none', 'No print orders')} />}
      >
        {(orders) => (
          <ul className="divide-y border-y text-sm">
            {orders.map((order) => (
              <OrderRow key={order.id} order={order} />
            ))}
          </ul>
        )}
      </QueryView>
    </>
  )
}

function OrderRow({ order }: { order: PrintOrder }) {
  const { t } = useTranslation('admin')
  // Each row has its own mutation, so opening one file disables the button of that row and leaves
  // the others usable.
  const file = usePrintFile()
  const customer = jsonObject(order.customer_json)
  // May be undefined for a status that printStates does not describe. The badge then gets the bare
  // status, without tone or label.
  const state = printStates[order.status]
  const number =
    order.provider_order_id && t('printConnections.number', 'No. {{number}}', { number: order.provider_order_id })
  // Two small lines under the product: who ordered in which workspace, then printer, number and
  // error. Missing parts are dropped before joining, so an order with a printer and an error but
  // no number reads "printer · error" without a stray dot. The refusal of a printer goes before
  // the error kept with the order itself.
  const lines = [
    [jsonText(customer.company) || jsonText(customer.name), order.workspace_name],
    [nameOf(order.provider_id), number, order.submission_error ?? order.fulfilment_error],
  ]
  return (
    <li className="flex items-center gap-3 py-2">
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium">{jsonText(jsonObject(order.totals_json).product)}</span>
        {lines.map((words, place) => (
          <span key={place} className="block text-xs wrap-break-word text-muted-foreground">
            {words.filter(Boolean).join(' · ')}
          </span>
        ))}
      </span>
      <StatusBadge
        status={order.status}
        variant={state?.tone}
        label={state && t(state.label.key, state.label.english)}
      />
      <Moment value={order.created_at} />
      {order.print_file_url && (
        <IconButton
          icon={FileDown}
          label={t('printConnections.file', 'Open print file')}
          disabled={file.isPending}
          onClick={() => file.mutate(order.id)}
        />
      )}
    </li>
  )
}
