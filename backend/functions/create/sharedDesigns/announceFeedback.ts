import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import type { DesignShare } from './openShare'

/** Lets everybody who looks at the design now read its comments and reactions anew. */
export function announceFeedback({ backend }: FunctionCall, { id }: DesignShare): void {
  backend.realtime.send(`shared-design:${id}`, { event: 'feedback', payload: {} })
}
