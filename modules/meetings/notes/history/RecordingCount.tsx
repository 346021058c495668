import { useQuery } from '@tanstack/react-query'
import { recordingCountQuery } from '~/modules/meetings/notes/recordingsData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { CountBadge } from '~/shared/ui/CountBadge'

export function RecordingCount() {
  const { data } = useQuery(recordingCountQuery(useWorkspaceId()))
  return data ? <CountBadge count={data} /> : null
}
