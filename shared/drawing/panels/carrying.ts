import type { DragEvent } from 'react'
import { goOnAtStage } from '~/shared/editor/frame/goOnAtStage'

const carriedType = 'application/x-zorvex-element'

let carried: ((place: unknown) => void) | undefined

/** Lets something be dragged out of a panel; `put` hears where it was dropped. */
export function carry(event: DragEvent, put: (place: unknown) => void): void {
  carried = put
  event.dataTransfer.setData(carriedType, '')
  event.dataTransfer.effectAllowed = 'copy'
}

export const isCarried = ({ dataTransfer }: DragEvent): boolean => dataTransfer.types.includes(carriedType)

/** Puts down what was dragged here from a panel. */
export function putDown(event: DragEvent, place: unknown): void {
  event.preventDefault()
  carried?.(place)
  carried = undefined
  goOnAtStage()
}
