const type = 'application/x-zorvex-template-places'

/** Templates on their way to a collection, or a category or collection on its way to another place. */
export type DraggedPlace = { templates: string[]; place?: undefined } | { place: string; templates?: undefined }

let dragged: DraggedPlace | undefined

export function startDrag(transfer: DataTransfer, things: DraggedPlace): void {
  dragged = things
  transfer.setData(type, 'templates')
  transfer.effectAllowed = 'move'
}

/** Nothing where it comes from another window. */
export const draggedHere = (transfer: DataTransfer): DraggedPlace | undefined =>
  transfer.types.includes(type) ? dragged : undefined
