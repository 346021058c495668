import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import type { JsonObject } from '~/packages/db/jsonObject'
import type { StageMappings } from './dealStages'

const none: StageMappings = {}

/** The workspace's own words for the stages, from its setting `deal_stage_mappings`. */
export function dealStageMappings(settings: JsonObject): StageMappings {
  const stored = Object.entries(settings)
  if (stored.length === 0) return none
  return Object.fromEntries(stored.filter((entry): entry is [string, string] => typeof entry[1] === 'string'))
}

export const useDealStageMappings = () => dealStageMappings(useWorkspaceSettings('deal_stage_mappings').settings)
