import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { usePersistedState } from '~/shared/ui/usePersistedState'

/** Whether panels stand beside the stage, else over it: as somebody has chosen, or by the room there is. */
export function usePinning(): [isPinned: boolean, setPinned: (isPinned: boolean) => void] {
  const isSpacious = useMatchMedia('(min-width: 1280px)')
  const [chosen, setPinned] = usePersistedState<boolean | null>('zorvex:panel-pinned', null)
  return [chosen ?? isSpacious, setPinned]
}

export const useIsPinned = (): boolean => usePinning()[0]
