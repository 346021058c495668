import type { MovedProject } from '~/modules/create/services/projects/listedProject'
import type { LibraryFolder } from '~/modules/files/services/folders'

export type Dragged = { projects: MovedProject[]; folder?: undefined } | { folder: LibraryFolder; projects?: undefined }

const type = 'application/x-zorvex-projects'
let dragged: Dragged | undefined

export function drag(transfer: DataTransfer, things: Dragged): void {
  dragged = things
  transfer.setData(type, 'projects')
  transfer.effectAllowed = 'move'
}

/** What is on its way to a folder; nothing where it comes from another window. */
export const draggedTo = (transfer: DataTransfer): Dragged | undefined =>
  transfer.types.includes(type) ? dragged : undefined
