import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { jsonObject } from '~/packages/db/jsonObject'
import type { StageMappings } from './dealStages'

const none: StageMappings = {}

/** The workspace's own words for the stages, from its setting `deal_stage_mappings`. */
export function useDealStageMappings(): StageMappings {
  const { currentWorkspace } = useCurrentWorkspace()
  const stored = Object.entries(jsonObject(currentWorkspace?.settings.deal_stage_mappings))
  if (stored.length === 0) return none
  return Object.fromEntries(stored.filter((entry): entry is [string, string] => typeof entry[1] === 'string'))
}
