import type { PlacedDocument } from './useDocumentChanges'

const type = 'application/x-zorvex-documents'

/** Documents of the list on their way to a folder, as opposed to files of the device. */
export const holdsDocuments = (transfer: DataTransfer): boolean => transfer.types.includes(type)

export function dragDocuments(transfer: DataTransfer, documents: PlacedDocument[]): void {
  transfer.setData(type, JSON.stringify(documents))
  transfer.effectAllowed = 'move'
}

export const draggedDocuments = (transfer: DataTransfer): PlacedDocument[] => JSON.parse(transfer.getData(type) || '[]')
