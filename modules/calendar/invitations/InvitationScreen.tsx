import { LinkDoor } from '~/shared/sharing/LinkDoor'
import { InvitationPage } from './InvitationPage'

/** An event as somebody outside reads it, by the link in their mail. */
export const InvitationScreen = ({ token }: { token: string }) => (
  <LinkDoor kind="invitation" link={token}>
    {(access, openAgain) => <InvitationPage access={access} onRefused={openAgain} />}
  </LinkDoor>
)
