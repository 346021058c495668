import { useQuery } from '@tanstack/react-query'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { huddlesQuery } from './huddlesData'

const Ring = promptPart(() => import('./Ring').then((file) => file.Ring))

/** A colleague wants to talk with this person alone: it rings on every page, until they answer or decline. */
export function HuddleRing() {
  const userId = useUserId()
  const { data = [] } = useQuery(huddlesQuery(useWorkspaceId()))
  const call = data.find(({ rings }) => rings && userId && !rings.notFor.includes(userId))
  return call?.rings && <Ring key={call.id} id={call.id} channelId={call.channelId} from={call.rings.from} />
}
