import { useOrderPaper } from './usePrintOrder'
import { paperFile } from '~/modules/finance/services/papers/paperFile'
import { SendPaper } from '~/modules/finance/services/papers/SendPaper'
import { useRefreshStock } from '~/shared/stock/useStockRights'
import { chosenCompany, useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { fromSeller, greeting, thanks } from '~/packages/core/documents/buildInvoiceEmailMessage'
import { paperWord } from '~/packages/core/documents/paperWords'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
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
  const [supplier] = order.company?.suppliers ?? []
  return (
    <SendPaper
      to={supplier?.primary_contact_email || supplier?.email || order.company?.email}
      language={null}
      write={({ t: say, money, day }) => {
        const number = order.number ?? ''
        const here = say('letters:order.here', 'Please find our purchase order {{number}} for {{amount}} attached.', {
          number,
          amount: money(order.total, order.currency),
        })
        const expected =
          order.expected &&
          say('letters:order.expected', 'We expect the goods by {{day}}.', { day: day(order.expected) })
        const confirm = say('letters:order.confirm', 'Please confirm the order by answering this email.')
        const subject = say('letters:order.subject', 'Purchase order {{number}}', { number }).trim()
        return {
          name: order.number ?? paperWord('Purchase order', say),
          subject: fromSeller(say, subject, buyerName),
          text: [greeting(say), here, expected, confirm, thanks(say, buyerName)].filter(Boolean).join('\n\n'),
        }
      }}
      departments={['operations', 'finance']}
      onSend={async (mail, { name }) => {
        const paper = await paperFile(await draw(order, 'purchase_order', mail.language), name)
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
