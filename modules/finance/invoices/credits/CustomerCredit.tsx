import { CustomerInvoicePage } from '~/modules/finance/invoices/customer/CustomerInvoicePage'
import { LinkDoor } from '~/shared/sharing/LinkDoor'

/** A credit note as its customer opens it, from the mail. */
export const CustomerCredit = ({ token }: { token: string }) => (
  <LinkDoor kind="credit_note" link={token}>
    {(access, openAgain) => <CustomerInvoicePage kind="credit_note" access={access} onRefused={openAgain} />}
  </LinkDoor>
)
