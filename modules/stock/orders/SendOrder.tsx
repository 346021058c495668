import { useOrderPaper } from './usePrintOrder'
import { paperFile } from '~/modules/finance/services/papers/paperFile'
import { SendPaper } from '~/modules/finance/services/papers/SendPaper'
import { useRefreshStock } from '~/shared/stock/useStockRights'
import { chosenCompany, useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { writeDay } from '~/shared/ui/days'
import { writeExactly } from '~/shared/ui/money'
import { showToast } from '~/shared/ui/showToast'
import type { PurchaseOrder } from './ordersData'

/** The mail with which a purchase order goes to its supplier. It counts as sent then. */
export function SendOrder({ order, onClose }: { order: PurchaseOrder; onClose: () => void }) {
  const { t } = useTranslation('erp')
  const draw = useOrderPaper()
  const refresh = useRefreshStock()
  const { entities } = useSelectedEntity()
  const buyer = chosenCompany(entities, order.entity_id)
  const buyerName = buyer?.legal_name || buyer?.entity_name
  const name = order.number ?? 'Purchase order'
  const [supplier] = order.company?.suppliers ?? []
  // Papers and their mails are English.
  const sum = writeExactly(order.total, order.currency, 'en')
  const text = [
    'Hi there,',
    `Please find our purchase order ${order.number ?? ''} for ${sum} attached.`,
    order.expected && `We expect the goods by ${writeDay(order.expected, 'en-GB')}.`,
    'Please confirm the order by answering this mail.',
    ['Thanks,', buyerName].filter(Boolean).join('\n'),
  ]
  return (
    <SendPaper
      name={name}
      to={supplier?.primary_contact_email || supplier?.email || order.company?.email}
      subject={[`Purchase order ${order.number ?? ''}`.trim(), buyerName].filter(Boolean).join(' from ')}
      text={text.filter(Boolean).join('\n\n')}
      departments={['operations', 'finance']}
      onSend={async (mail) => {
        const paper = await paperFile(await draw(order, 'purchase_order'), name)
        const { email } = await callFunction('send-paper', {
          ...mail,
          kind: 'purchase_order',
          id: order.id,
          name,
          paper,
        })
        refresh()
        showToast({ title: t('purchaseOrders.sentTo', 'Order sent to {{email}}', { email }) })
      }}
      onClose={onClose}
    />
  )
}
