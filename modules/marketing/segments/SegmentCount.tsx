import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { matchQuery, type Segment } from './segmentsData'

/** How many people are in a list. One that keeps itself is counted once it is in view. */
export function SegmentCount({ segment }: { segment: Segment }) {
  const { i18n } = useTranslation()
  const rules = (segment.filter_criteria ?? {}) as Record<string, string[]>
  const { data } = useQuery({ ...matchQuery(useWorkspaceId(), rules), enabled: segment.is_dynamic, staleTime: 60_000 })
  const count = segment.is_dynamic ? data?.count : segment.contact_count
  return <span className="tnum">{count?.toLocaleString(i18n.language) ?? '…'}</span>
}
