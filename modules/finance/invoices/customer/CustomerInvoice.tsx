import { LinkDoor } from '~/shared/sharing/LinkDoor'
import { CustomerInvoicePage } from './CustomerInvoicePage'

/** An invoice as its customer opens it, from the mail. */
export const CustomerInvoice = ({ token }: { token: string }) => (
  <LinkDoor kind="invoice" link={token}>
    {(access, openAgain) => <CustomerInvoicePage access={access} onRefused={openAgain} />}
  </LinkDoor>
)
