import { LinkDoor } from '~/shared/sharing/LinkDoor'
import { SharedFilePage } from './SharedFilePage'

/** A file or folder as people outside see it. */
export const SharedFile = ({ token }: { token: string }) => (
  <LinkDoor kind="file" link={token}>
    {(access, openAgain) => <SharedFilePage access={access} onRefused={openAgain} />}
  </LinkDoor>
)
