import { useGuest } from '~/modules/events/services/guest'
import { type EventBoard, hasGoal } from '~/packages/core/events/socialEvents'

export const asksForAddress = ({ settings }: Pick<EventBoard, 'settings'>) => hasGoal(settings, 'capture_guests')

/** Whether a guest has said who they are. Each event that asks for addresses asks for itself. */
export function useIsKnown(board: Pick<EventBoard, 'id' | 'settings'>): boolean {
  const { name, toldEvents = [] } = useGuest()
  return name !== '' && (!asksForAddress(board) || toldEvents.includes(board.id))
}
