import { LinkDoor } from '~/shared/sharing/LinkDoor'
import { MeetingPage } from './MeetingPage'

/** Where anybody books the time of a colleague. */
export const PublicMeetingPage = ({ token }: { token: string }) => (
  <LinkDoor kind="booking" link={token}>
    {(access) => <MeetingPage access={access} />}
  </LinkDoor>
)
