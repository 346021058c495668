import { useQuery } from '@tanstack/react-query'
import { StageDot } from '~/modules/growth/services/StageName'
import { useDealStageMappings } from '~/shared/customers/useDealStageMappings'
import { useStageName } from '~/shared/customers/useStageName'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Option } from '~/shared/ui/options'
import { stagesInOrder } from '~/modules/growth/services/deals/deals'
import { distinctDealStagesQuery, groupStages } from '~/modules/growth/services/deals/dealsData'

/** By each stage the texts with which the deals of the workspace name it. */
export function useDistinctDealStages(): Map<string, string[]> {
  const { data: stored = [] } = useQuery(distinctDealStagesQuery(useWorkspaceId()))
  return groupStages(stored, useDealStageMappings())
}

/** All stages that a deal can be in, in their order. */
export function useStageOptions(): Option[] {
  const stageName = useStageName()
  const stages = stagesInOrder([...useDistinctDealStages().keys()])
  return stages.map((value) => ({ value, label: stageName(value), mark: <StageDot stage={value} /> }))
}
