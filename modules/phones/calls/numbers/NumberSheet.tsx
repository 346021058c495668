import { useTranslation } from '~/packages/core/languages/useTranslation'
import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import { Button } from '~/shared/ui/Button'
import { Sheet } from '~/shared/ui/Sheet'
import { NumberConfig } from './NumberConfig'
import type { ManagedNumber } from './numbersData'

type Props = { number: ManagedNumber; onSetUp: () => void; onClose: () => void }

/** A number beside the list: how it is set up, where its calls go, and what its voice agent knows. */
export function NumberSheet({ number, onSetUp, onClose }: Props) {
  const { t } = useTranslation('calls')
  return (
    <Sheet
      title={formatPhoneForDisplay(number.phone_number)}
      isModal={false}
      onClose={onClose}
      footer={<Button onClick={onSetUp}>{t('numbers.setUp', 'Set up and test')}</Button>}
    >
      <NumberConfig number={number} onRemoved={onClose} />
    </Sheet>
  )
}
