import { backendClient } from '~/packages/db/backendClient'
import type { JsonObject } from '~/packages/db/jsonObject'
import { getOmnarSession } from '~/packages/db/sessionStore'

export type BoardEvent = 'board_created' | 'collaboration_session_start' | 'template_used'
type Options = { boardId?: string; templateId?: string; details?: JsonObject }

const onceEach = new Set<BoardEvent>(['board_created', 'collaboration_session_start'])

/** Writes down how a board is used. What happens to it once is written once; a line that is refused is missing. */
export function createBoardEvents() {
  const seen = new Set<string>()
  return async (event: BoardEvent, { boardId, templateId, details }: Options = {}): Promise<void> => {
    const user_id = getOmnarSession()?.user_id
    const key = `${event}:${boardId ?? ''}`
    if (!user_id || (onceEach.has(event) && seen.has(key))) return
    seen.add(key)
    const metadata = { board_id: boardId ?? null, template_id: templateId ?? null, ...details }
    try {
      await backendClient.from('platform_user_activity').insert({ user_id, action: `whiteboard:${event}`, metadata })
    } catch {
      // The work goes on.
    }
  }
}
export const trackBoardEvent = createBoardEvents()
