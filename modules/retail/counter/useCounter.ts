import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import { openOrdersQuery } from '~/modules/retail/services/ordersData'
import { useTillOfDevice } from '~/modules/retail/services/useTillOfDevice'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { useOnline } from '~/packages/core/offline/useOnline'
import { useQueuedWrites } from '~/packages/core/offline/useQueuedWrites'
import { backendClient } from '~/packages/db/backendClient'
import { normalizeBackendError } from '~/packages/db/backendError'
import { reasonOf } from '~/shared/notices/reasonOf'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { writeExactly } from '~/shared/ui/money'
import { showToast } from '~/shared/ui/showToast'
import { closeSale, requestOf, type Counter } from './closeSale'
import { asKnownNow, unpaidLines, withoutOrder } from './changedSale'
import type { Place } from './ParkDialog'
import { parkedGroups } from './parking'
import { firstPaying, type Paying } from './PaymentPanel'
import { keepPayments, newSale, pay, totalsOf, type Sale } from '~/modules/retail/services/sale/sale'
import type { Finished } from './SaleFoot'
import { useRest } from './useRest'
import { useSale } from './useSale'
import { useStaffOperator } from './useStaffOperator'

const restBeforeLock = 2 * 60_000

/** The second tap of a double one meant the button that stood there before. */
const doubleTap = 400

/** What is said of a sale that has to wait, or cannot. */
function useClosingWords({ currency }: Venue) {
  const { t, i18n } = useTranslation('retail')
  return (whole: Sale) => ({
    label: t('saleOf', 'Sale of {{sum}}', {
      sum: writeExactly(totalsOf(whole, currency).total, currency, i18n.language),
    }),
    needsConnection: t('offlineCash', 'Cards and points need a connection. You can still sell for cash'),
    unanswered: t('unanswered', 'No answer came. Try again: the sale counts only once'),
    parkedNeedsConnection: t('offlineParked', 'Parked orders need a connection. You can still make other cash sales'),
  })
}

/** All that happens at a counter: who has taken it, what is rung up, and how it is paid. */
export function useCounter(venue: Venue) {
  const { t } = useTranslation('retail')
  const wordsFor = useClosingWords(venue)
  const staff = useStaffOperator(venue.id)
  const { sale, change } = useSale(venue.id)
  const [paying, setPaying] = useState(sale.payments.length > 0 ? firstPaying : undefined)
  const [finished, setFinished] = useState<Finished>()
  const [problem, setProblem] = useState<string>()
  const [isWithoutPin, setWithoutPin] = useState(false)
  const [till] = useTillOfDevice(venue.id)
  const orders = useQuery(openOrdersQuery(venue.workspace_id, venue.id))
  const waiting = useQueuedWrites('complete_sale').length
  const refresh = useTableRefresh()
  const queryClient = useQueryClient()
  const lastStep = useRef(0)
  const given = useRef<Paying>(undefined)
  const isOnline = useOnline()
  const counter: Counter = { venue, session: staff.operator?.session, till }

  // Without a connection nobody could come back.
  useRest(restBeforeLock, () => onlineMonitor.online && staff.clearOperator())

  async function correct(whole: Sale) {
    change(await asKnownNow(whole, venue, queryClient))
    setPaying((now) => now && firstPaying)
  }

  /** Leaves what was added after a sale was paid without an answer. */
  async function takeOutPaid(whole: Sale) {
    const lines = await unpaidLines(whole)
    begin()
    change((now) => ({ ...now, customer: whole.customer, lines }))
  }

  const tell = (error: unknown, whole: Sale) => {
    const { hint, details } = normalizeBackendError(error)
    setProblem(reasonOf(error))
    if (hint === 'operator') staff.clearOperator()
    if (hint === 'menu') void correct(whole).catch(() => undefined)
    if (hint === 'orders') {
      void refresh('epos_orders')
      void withoutOrder(whole).then(change, () => undefined)
    }
    if (hint === 'points') {
      const balance = Number(details ?? 0)
      void refresh('epos_customers')
      change(({ customer, ...now }) => ({
        ...now,
        customer: customer && { ...customer, loyalty_points: balance },
        points: Math.min(now.points, balance),
      }))
    }
    if (hint === 'paid') {
      showToast({ kind: 'error', title: reasonOf(error) })
      void takeOutPaid(whole).catch(() => undefined)
    }
  }

  const closing = useMutation({
    // Without a connection the sale waits by itself.
    networkMode: 'always',
    mutationFn: (whole: Sale) => closeSale(whole, counter, wordsFor(whole)),
    meta: { tellsFailure: true },
    onSuccess: (outcome, whole) => {
      const change_ = whole.payments.reduce((sum, { amount, received = amount }) => sum + received - amount, 0)
      setFinished({ id: whole.id, email: whole.customer?.email, change: change_, isWaiting: outcome === 'waiting' })
      begin()
      void refresh('epos_orders', 'epos_menu_items', 'epos_tables', 'epos_till_shifts', 'epos_customers')
    },
    onError: tell,
  })

  function begin() {
    change(newSale)
    setPaying(undefined)
    given.current = undefined
    setProblem(undefined)
  }

  /** Takes the amount that is given. What is enough closes the sale; the last part is given back if it is refused. */
  function takePayment(given: number | undefined) {
    if (!paying || closing.isPending || Date.now() - lastStep.current < doubleTap) return
    lastStep.current = Date.now()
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
      showToast({ kind: 'error', title: t('parkFailed', 'The sale could not be parked'), text: reasonOf(error) })
      tell(error, sale)
      return false
    }
    begin()
    await refresh('epos_orders', 'epos_tables')
    return true
  }

  const atCounter = new Set([sale.orderId, ...sale.orders.map(({ id }) => id)])
  return {
    staff,
    sale,
    counter,
    waiting,
    finished: finished && { ...finished, isWaiting: finished.isWaiting && waiting > 0 },
    problem,
    paying,
    setPaying: (next: typeof paying) => {
      // Whoever chooses something in between means the next tap.
      lastStep.current = paying ? 0 : Date.now()
      setProblem(undefined)
      setPaying(next)
    },
    backToSale: () => {
      given.current = paying
      setPaying(undefined)
    },
    /** Goes on with the cash that was typed before somebody went back to the sale. */
    beginPaying: () => {
      lastStep.current = Date.now()
      setProblem(undefined)
      change((now) => keepPayments(now, venue.currency))
      setPaying(given.current ?? firstPaying)
    },
    isClosing: closing.isPending,
    parked: parkedGroups((orders.data ?? []).filter(({ id }) => !atCounter.has(id))),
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
