import { useQuery } from '@tanstack/react-query'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'
import { CustomerFrame } from '~/shared/sharing/CustomerFrame'
import { LinkDoor, type LinkAccess } from '~/shared/sharing/LinkDoor'
import { QueryView } from '~/shared/ui/QueryView'
import { GroupAvailabilityForm } from './GroupAvailabilityForm'

export type OpenedWeek = {
  title: string
  first_day: string
  organiser: string
  workspace: WorkspaceSigns & { name: string; color: string | null }
}

/** Where people outside say when they have time. */
export const OfferTimesScreen = ({ token }: { token: string }) => (
  <LinkDoor kind="times" link={token}>
    {(access) => <Opened access={access} />}
  </LinkDoor>
)

function Opened({ access }: { access: LinkAccess }) {
  const week = useQuery({
    queryKey: ['offered-week', access.link],
    queryFn: () => callAsVisitor<OpenedWeek>('/functions/v1/group-availability', { ...access, action: 'view' }),
  })
  return (
    <QueryView query={week}>
      {(session) => (
        <CustomerFrame title={session.title} workspace={session.workspace} color={session.workspace.color}>
          <GroupAvailabilityForm access={access} session={session} />
        </CustomerFrame>
      )}
    </QueryView>
  )
}
