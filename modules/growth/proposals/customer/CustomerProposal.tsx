import { LinkDoor } from '~/shared/sharing/LinkDoor'
import { CustomerProposalPage } from './CustomerProposalPage'

/** A proposal as its customer opens it, from the mail. */
export const CustomerProposal = ({ token }: { token: string }) => (
  <LinkDoor kind="proposal" link={token}>
    {(access, openAgain) => <CustomerProposalPage access={access} onRefused={openAgain} />}
  </LinkDoor>
)
