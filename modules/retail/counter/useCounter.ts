import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { openOrdersQuery } from '~/modules/retail/services/ordersData'
import { useTillOfDevice } from '~/modules/retail/services/useTillOfDevice'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { useOnline } from '~/packages/core/offline/useOnline'
import { useQueuedWrites } from '~/packages/core/offline/useQueuedWrites'
import { backendClient } from '~/packages/db/backendClient'
import { errorMessageOf, normalizeBackendError } from '~/packages/db/backendError'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { writeExactly } from '~/shared/ui/money'
import { showToast } from '~/shared/ui/showToast'
import { closeSale, requestOf, type Counter } from './closeSale'
import type { Place } from './ParkDialog'
import { parkedGroups } from './parking'
import { firstPaying } from './PaymentPanel'
import { newSale, pay, totalsOf, type Sale } from '~/modules/retail/services/sale/sale'
import type { Finished } from './SaleFoot'
import { useRest } from './useRest'
import { useSale } from './useSale'
import { useStaffOperator } from './useStaffOperator'

const restBeforeLock = 2 * 60_000

/** All that happens at a counter: who has taken it, what is rung up, and how it is paid. */
export function useCounter(venue: Venue) {
  const { t, i18n } = useTranslation('retail')
  const staff = useStaffOperator(venue.id)
  const { sale, change } = useSale(venue.id)
  const [paying, setPaying] = useState<typeof firstPaying>()
  const [finished, setFinished] = useState<Finished>()
  const [problem, setProblem] = useState<string>()
  const [isWithoutPin, setWithoutPin] = useState(false)
  const [till] = useTillOfDevice(venue.id)
  const orders = useQuery(openOrdersQuery(venue.workspace_id, venue.id))
  const waiting = useQueuedWrites('complete_sale').length
  const refresh = useTableRefresh()
  const isOnline = useOnline()
  const counter: Counter = { venue, session: staff.operator?.session, till }

  // Without a connection nobody could come back.
  useRest(restBeforeLock, () => onlineMonitor.online && staff.clearOperator())

  const tell = (error: unknown) => {
    const { hint } = normalizeBackendError(error)
    if (hint === 'operator') staff.clearOperator()
    if (hint === 'menu' || hint === 'stock') void refresh('epos_menu_items')
    if (hint === 'orders') void refresh('epos_orders')
    setProblem(errorMessageOf(error))
  }

  const closing = useMutation({
    // Without a connection the sale waits by itself.
    networkMode: 'always',
    mutationFn: (whole: Sale) =>
      closeSale(whole, counter, {
        label: t('saleOf', 'Sale of {{sum}}', {
          sum: writeExactly(totalsOf(whole, venue.currency).total, venue.currency, i18n.language),
        }),
        needsConnection: t('offlineCash', 'Cards and points need a connection. Cash sales go on'),
      }),
    meta: { tellsFailure: true },
    onSuccess: (outcome, whole) => {
      const change_ = whole.payments.reduce((sum, { amount, received = amount }) => sum + received - amount, 0)
      setFinished({ change: change_, isWaiting: outcome === 'waiting' })
      begin()
      void refresh('epos_orders', 'epos_menu_items', 'epos_tables', 'epos_till_shifts', 'epos_customers')
    },
    onError: tell,
  })

  function begin() {
    change(newSale)
    setPaying(undefined)
    setProblem(undefined)
  }

  /** Takes the amount that is given. What is enough closes the sale; the last part is given back if it is refused. */
  function takePayment(given: number | undefined) {
    if (!paying || closing.isPending) return
    const next = given === undefined ? sale : pay(sale, venue.currency, paying.method, given)
    setProblem(undefined)
    if (totalsOf(next, venue.currency).due <= 0) return closing.mutate(next)
    change(() => next)
    setPaying({ method: paying.method === 'cash' && onlineMonitor.online ? 'card' : 'cash', typed: '', isOther: false })
  }

  async function park({ tableId, name, isUrgent }: Place) {
    const request = {
      ...requestOf(sale, counter),
      table_id: tableId,
      name: name || null,
      priority: isUrgent ? 'urgent' : 'normal',
    }
    try {
      await backendClient.rpc('park_order', { p_sale: request }).throwOnError()
    } catch (error) {
      showToast({ kind: 'error', title: t('parkFailed', 'The sale could not be parked'), text: errorMessageOf(error) })
      return false
    }
    begin()
    await refresh('epos_orders', 'epos_tables')
    return true
  }

  return {
    staff,
    sale,
    counter,
    waiting,
    finished: finished && { ...finished, isWaiting: finished.isWaiting && waiting > 0 },
    problem,
    paying,
    setPaying: (next: typeof paying) => {
      setProblem(undefined)
      setPaying(next)
    },
    isClosing: closing.isPending,
    parked: parkedGroups(orders.data ?? []),
    change: (next: (now: Sale) => Sale) => {
      setFinished(undefined)
      change(next)
    },
    begin,
    takePayment,
    park,
    isOpen: staff.operator !== undefined || (isWithoutPin && !isOnline),
    goOnWithoutPin: () => setWithoutPin(true),
  }
}
