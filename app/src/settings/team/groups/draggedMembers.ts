/**
 * Carries user ids through a drag under a type of its own, so that other dragged things are told
 * apart.
 */
const type = 'application/x-zorvex-members'

export const holdsMembers = (transfer: DataTransfer): boolean => transfer.types.includes(type)

export function dragMembers(transfer: DataTransfer, userIds: string[]): void {
  transfer.setData(type, userIds.join(' '))
  transfer.effectAllowed = 'move'
}

/**
 * Splitting an empty string gives one empty entry; the filter turns that into an empty list.
 */
export const draggedMembers = (transfer: DataTransfer): string[] => transfer.getData(type).split(' ').filter(Boolean)
