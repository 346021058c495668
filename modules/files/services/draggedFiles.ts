const type = 'application/x-zorvex-files'

/** Files of the list on their way to a folder, as opposed to files of the device. */
export const holdsFiles = (transfer: DataTransfer): boolean => transfer.types.includes(type)

export function dragFiles(transfer: DataTransfer, ids: string[]): void {
  transfer.setData(type, JSON.stringify(ids))
  transfer.effectAllowed = 'move'
}

export function draggedFiles(transfer: DataTransfer): string[] {
  const text = transfer.getData(type)
  const ids: unknown = text ? JSON.parse(text) : []
  return Array.isArray(ids) ? ids.filter((id) => typeof id === 'string') : []
}
