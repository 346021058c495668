import type { ComponentProps } from 'react'
import { CustomerLink } from '~/shared/customers/CustomerLink'
import { text } from '~/packages/core/text'
import type { RecordColumn } from '~/shared/records/RecordTable'

/** For whom an invoice, a quote or a credit is. */
export const customerColumn: RecordColumn<ComponentProps<typeof CustomerLink>> = {
  id: 'customer',
  label: text('sales:customer', 'Customer'),
  width: 180,
  cell: ({ company, contact }) => (
    <span className="font-medium">
      <CustomerLink {...{ company, contact }} />
    </span>
  ),
}
