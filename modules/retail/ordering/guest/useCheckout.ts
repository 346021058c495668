import { useMutation } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { goTo } from '~/modules/retail/services/guests/useGuestPath'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { OrderAnswer } from '~/packages/core/ordering/guestVenue'
import { readJson, tabText } from '~/packages/db/textStore'
import { useForm } from '~/shared/records/useForm'
import { isShownInOwnPage, trackAddressOf } from './addresses'
import { detailsProblems, type CheckoutDetails } from './checkoutDetails'
import { orderTypesOf, sendOrder, type OpenedMenu, type pricesAt } from './orderingData'
import { keepOrder, type GuestCart } from './useCart'

/** Of this visit: nobody types it twice, and the next one on this phone does not read it. */
const typedKey = 'zorvex:guest-details'

type Props = {
  menu: OpenedMenu
  cart: GuestCart
  prices: ReturnType<typeof pricesAt>
  /** Fetches the menu anew. */
  onChanged: () => Promise<unknown>
}

export function useCheckout({ menu, cart, prices, onChanged }: Props) {
  const { t } = useTranslation('guests')
  const types = orderTypesOf(menu)
  const [notice, setNotice] = useState<{ text?: string; link?: { label: string; href: string; target?: string } }>({})
  const [isPaying, setPaying] = useState(false)
  // The total that the guest has agreed to; undefined once the venue asks another one.
  const [agreed, setAgreed] = useState<number | undefined>(prices.total)
  const isNewTotal = agreed !== prices.total
  const changedAt = useRef(0)
  useEffect(() => void (changedAt.current = Date.now()), [prices.total])
  const form = useForm<CheckoutDetails>(
    () => {
      const typed = readJson<Partial<CheckoutDetails>>(tabText.get(typedKey))
      const empty = { name: '', phone: '', deliveryAddress: '', deliveryPostcode: '', email: '' }
      const orderType = types.find((type) => type === typed?.orderType) ?? types[0] ?? 'collection'
      return { ...empty, ...typed, orderType, wantsOffers: false }
    },
    (details) => detailsProblems(details, t, menu.workspace.country),
  )
  const { values } = form
  useEffect(() => void tabText.set(typedKey, JSON.stringify(values)), [values])

  // Whoever comes back from paying by "Back" finds the page as it was left, which still waits.
  useEffect(() => {
    const wake = (event: PageTransitionEvent) => event.persisted && location.reload()
    window.addEventListener('pageshow', wake)
    return () => window.removeEventListener('pageshow', wake)
  }, [])

  const take = async (answer: OrderAnswer) => {
    if (answer.outcome === 'pay') {
      setPaying(true)
      try {
        // Cards are taken on a page that stands in no frame.
        if (isShownInOwnPage()) throw new Error('The page around has to stay')
        window.top!.location.href = answer.payAt
      } catch {
        // The website around keeps its frames inside. A tap may lead out of them.
        setPaying(false)
        const link = { label: t('track.pay', 'Pay now'), href: answer.payAt, target: '_blank' }
        return setNotice({ link, text: t('track.unpaidText', 'The kitchen begins once it is paid.') })
      }
      // The page goes away now; until then nothing can be tapped again.
      return new Promise<void>(() => undefined)
    }
    if (answer.outcome === 'placed') {
      keepOrder(menu.slug, answer.key)
      cart.clear()
      return goTo(trackAddressOf(menu.slug, answer.key), true)
    }
    if (answer.outcome === 'earlier') {
      keepOrder(menu.slug, answer.key)
      cart.beginAnew()
      const link = { label: t('seeOrder', 'See that order'), href: trackAddressOf(menu.slug, answer.key) }
      return setNotice({
        link,
        text: t(
          'checkout.earlier',
          'An earlier order of yours has arrived. Take out what it has before you order again.',
        ),
      })
    }
    if (answer.outcome === 'missing') {
      const words = answer.items.map(({ id, left }) => {
        const name = prices.lines.find((line) => line.id === id)?.name ?? ''
        cart.setQuantity(id, left)
        return left > 0
          ? t('checkout.fewer', 'Only {{count}} of {{name}} left.', { name, count: left })
          : t('checkout.gone', '{{name}} has just sold out.', { name })
      })
      setNotice({ text: [...words, t('checkout.rest', 'The rest of your order is still here.')].join(' ') })
    } else if (answer.outcome === 'unpaid') {
      const venue = menu.name
      setNotice({
        text: menu.table
          ? t('checkout.unpaidTable', 'This table has a lot that is not paid yet. Pay for it, or ask the staff.')
          : t(
              'checkout.unpaid',
              'We can’t take more until something is paid. Order less, pay for earlier orders, or call {{venue}}.',
              { venue },
            ),
      })
    } else if (answer.outcome === 'closed') {
      setNotice({
        text: t(
          'checkout.closed',
          'No orders can be taken right now. Your order stays here until ordering opens again.',
        ),
      })
    } else setAgreed(undefined)
    await onChanged()
  }

  const send = useMutation({
    mutationFn: async (wish: object) => take(await sendOrder(wish)),
    onError: () =>
      setNotice({
        text: t('checkout.failed', 'Your order did not get through. Nothing is lost: try again in a moment.'),
      }),
    meta: { tellsFailure: true },
  })

  /** As it stands at the tap: what changes a moment later nobody has agreed to. */
  const wishOf = () => {
    const { name, phone, orderType, deliveryAddress, deliveryPostcode, wantsOffers, email } = values
    const isDelivery = orderType === 'delivery'
    return {
      slug: menu.slug,
      id: cart.cart.id,
      type: orderType,
      table: menu.table?.number ?? null,
      lines: prices.lines.map(({ id, quantity }) => ({ item_id: id, quantity })),
      total: prices.total,
      name,
      phone,
      address: isDelivery ? deliveryAddress : null,
      postcode: isDelivery ? deliveryPostcode : null,
      email: wantsOffers ? email : null,
    }
  }

  /** What the guest typed is looked through first; then they pay, or the kitchen has the order. */
  const submitCheckoutDetails = () => {
    // Nobody has read a total that changes while they tap.
    if (isNewTotal && Date.now() - changedAt.current < 1000) return
    setAgreed(prices.total)
    setNotice({})
    if (form.check()) send.mutate(wishOf())
    else setTimeout(() => document.querySelector<HTMLElement>('form [aria-invalid]')?.focus())
  }
  return { form, notice, isNewTotal, isPaying, isSending: send.isPending, submitCheckoutDetails }
}
