import { usePaper } from '~/modules/finance/services/invoiceDocument'
import { printDocument } from '~/shared/documents/printDocument'
import type { PurchaseOrder, SalesOrder } from './ordersData'

/** Prints an order in the look of the company whose order it is. */
export function usePrintOrder() {
  const paper = usePaper()
  const print = (
    order: SalesOrder | PurchaseOrder,
    type: 'order_form' | 'purchase_order',
    number: string | null,
    expected: string | null,
  ) =>
    void printDocument(async () => {
      const { drawPrintablePage } = await import('~/shared/documents/drawDocument')
      const { company, currency, subtotal, tax_amount, total, payment_terms, notes, order_date } = order
      const contact = 'contact' in order ? order.contact : null
      const items = order.lines.map((line) => ({
        name: line.description,
        quantity: line.quantity,
        unit_price: 'unit_price' in line ? line.unit_price : line.unit_cost,
        total: line.line_total,
      }))
      const records = paper(
        {
          type: 'quote',
          number,
          title: null,
          issue_date: order_date,
          until: null,
          currency,
          items,
          subtotal,
          discount: 0,
          tax_amount,
          tax_rate: null,
          total,
          terms: payment_terms,
          notes,
          company,
          contact,
        },
        order.entity_id,
      )
      const document = { ...records.document, delivery_date: expected, payment_terms }
      return drawPrintablePage({ ...records, type, document })
    })
  return {
    printSalesOrder: (order: SalesOrder) => print(order, 'order_form', order.order_number, order.expected_ship_date),
    printPurchaseOrder: (order: PurchaseOrder) => print(order, 'purchase_order', order.po_number, order.expected_date),
  }
}
