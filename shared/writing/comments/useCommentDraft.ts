import { useUserId } from '~/packages/core/identity/useUserId'
import { usePersistedState } from '~/shared/ui/usePersistedState'

/** The comment that somebody is writing on a thing, and how to change and forget it. It outlives a reload. */
export const useCommentDraft = (place: string) => usePersistedState(`zorvex:comment:${useUserId()}:${place}`, '')
