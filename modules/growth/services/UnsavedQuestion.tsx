import { useOnline } from '~/packages/core/offline/useOnline'
import { LeaveQuestion } from '~/shared/ui/LeaveQuestion'
import type { SavedState } from './createFieldSaver'

/** Asks before somebody leaves what saves itself, where it can't: what they typed last would be lost. */
export function UnsavedQuestion({ state }: { state: SavedState }) {
  const isOnline = useOnline()
  return <LeaveQuestion isChanged={state === 'failed' || (state === 'saving' && !isOnline)} />
}
