import { readNumber } from '~/packages/core/readNumber'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { writeExactly } from '~/shared/ui/money'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { redeem, type Customer } from '~/modules/retail/services/sale/sale'

type Props = {
  customer: Customer
  /** What there is to pay before points. */
  due: number
  currency: string
  onRedeem: (points: number) => void
  onClose: () => void
}

/** Lets a customer pay with points, at most what there is to pay. */
export function PointsDialog({ customer, due, currency, onRedeem, onClose }: Props) {
  const { t, i18n } = useTranslation('retail')
  const [typed, setTyped] = useState(() => String(redeem(Infinity, customer.loyalty_points, due, currency).points))
  const wanted = readNumber(typed, i18n.language, 0) ?? 0
  const { points, value } = redeem(wanted, customer.loyalty_points, due, currency)
  const worth = writeExactly(value, currency, i18n.language)
  const redeemLoyaltyPoints = () => {
    if (points === 0) return
    onRedeem(points)
    onClose()
    showToast({
      title: t('terminal.pointsRedeemed', 'Points redeemed'),
      text: t('terminal.discountApplied', '{{amount}} discount applied', { amount: worth }),
    })
  }
  return (
    <Dialog
      title={t('usePoints', 'Use points')}
      text={t('pointsOf', '{{name}} has {{count}} points', { name: customer.name, count: customer.loyalty_points })}
      size="sm"
      onClose={onClose}
      action={{ label: t('usePoints', 'Use points'), onClick: redeemLoyaltyPoints, disabled: points === 0 }}
    >
      <TextField
        label={t('pointsToUse', 'Points')}
        value={typed}
        onChange={setTyped}
        inputMode="numeric"
        help={t('pointsWorth', '{{count}} points pay {{amount}}', { count: points, amount: worth })}
      />
    </Dialog>
  )
}
