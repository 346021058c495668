/*
 * Opens the parts of the help by changing the shared state, then counts the opening without
 * waiting for the result.
 */
import { trackAnalyticsEvent } from '~/packages/core/activity/trackAnalyticsEvent'
import type { JsonObject } from '~/packages/db/jsonObject'
import type { LearningTab } from '~/shared/help/openHelp'
import { changeHelp } from './helpState'

const count = (workspaceId: string, action: string, metadata: JsonObject) =>
  void trackAnalyticsEvent({ workspaceId, module: 'help', entityType: 'help', action, metadata })

export function showAsk(workspaceId: string, query: string, source: string): void {
  // `changeHelp` merges, so the learning centre has to be cleared by name or it would stay open.
  changeHelp({ ask: { query }, learning: undefined })
  // Reports only whether there was a question, not its words.
  count(workspaceId, 'ask_ai_opened', { source, has_initial_query: query.trim() !== '' })
}

export function showLearningCentre(workspaceId: string, tab: LearningTab, source: string): void {
  changeHelp({ learning: { tab } })
  count(workspaceId, 'learning_center_opened', { tab, source })
}
