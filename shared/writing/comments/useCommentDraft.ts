import { useUserId } from '~/packages/core/identity/useUserId'
import { usePersistedState } from '~/shared/ui/usePersistedState'

/** What is left of a text once a part of it has arrived: whatever was typed while that was on its way. */
const leftAfter = (text: string, sent: string): string => {
  const rest = text.trimStart()
  return rest.startsWith(sent) ? rest.slice(sent.length).trimStart() : text
}

/** A text that is sent once it is written, and outlives a reload until then. */
export function useTextDraft(key: string) {
  const [text, change, reset] = usePersistedState(key, '')
  /** Forgets it, or of it only what was sent: somebody may have gone on typing. */
  const forget = (sent?: string) => {
    let rest = ''
    if (sent !== undefined) change((now) => (rest = leftAfter(now, sent)))
    if (!rest) reset()
  }
  return [text, change, forget] as const
}

/** The comment that somebody is writing on a thing, and how to change and forget it. */
export const useCommentDraft = (place: string) => useTextDraft(`zorvex:comment:${useUserId()}:${place}`)
