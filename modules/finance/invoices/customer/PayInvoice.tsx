import { useMutation, useQuery } from '@tanstack/react-query'
import { CreditCard } from 'lucide-react'
import { useEffect, useEffectEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { Button } from '~/shared/ui/Button'
import { askInvoice } from './openedInvoice'

type Props = {
  access: LinkAccess
  /** "€553.50" */
  amount: string
  onPaid: () => void
}

/** Leads to the page on which the card is typed, and sees here when it has been paid there. */
export function PayInvoice({ access, amount, onPaid }: Props) {
  const { t } = useTranslation('bill')
  const open = useMutation({
    mutationFn: async () => {
      // Browsers let a window open only at the click itself.
      const tab = window.open('', '_blank')
      try {
        const { url } = await askInvoice<{ url: string }>(access, 'pay')
        if (tab) tab.location.href = url
        return url
      } catch (error) {
        tab?.close()
        throw error
      }
    },
  })
  const { data } = useQuery({
    queryKey: ['customer-invoice-paid', access],
    queryFn: () => askInvoice<{ isPaid: boolean }>(access, 'ask'),
    enabled: open.isSuccess,
    refetchInterval: ({ state }) => (state.data?.isPaid ? false : 3000),
    refetchOnWindowFocus: true,
    retry: false,
  })
  const isPaid = data?.isPaid === true
  const tell = useEffectEvent(onPaid)
  useEffect(() => {
    if (isPaid) tell()
  }, [isPaid])
  return (
    <div className="mt-5">
      <Button variant="primary" size="lg" icon={CreditCard} loading={open.isPending} onClick={() => open.mutate()}>
        {t('pay', 'Pay {{amount}}', { amount })}
      </Button>
      {open.isError && (
        <p role="alert" className="mt-2 text-sm text-red-text">
          {t('payFailed', 'The payment could not be opened. Try again')}
        </p>
      )}
      {open.isSuccess && (
        <p className="mt-2 text-sm text-muted-foreground">
          {t('payWaits', 'Pay in the window that has opened. This page updates once you have paid.')}{' '}
          <a href={open.data} target="_blank" rel="noreferrer" className="text-primary-text hover:underline">
            {t('payHere', 'Open the payment')}
          </a>
        </p>
      )}
    </div>
  )
}
