import { DragDropManager, Draggable, Droppable, Feedback, PointerSensor } from '@dnd-kit/dom'
import type { Held } from './useBoardMove'

type Steps = {
  lift: (id: string) => void
  hold: (held: Held) => void
  drop: () => void
  putBack: () => void
}

export type BoardDragging = ReturnType<typeof startDragging>

/** Lets the pointer carry cards between columns. What it carries is drawn within `carried`. */
export function startDragging(carried: HTMLElement, steps: Steps) {
  const manager = new DragDropManager({
    sensors: [PointerSensor],
    // The first one tells screen readers of every card in English. The board says it itself.
    plugins: (usual) => usual.slice(1),
  })
  const feedback = manager.plugins.find((plugin) => plugin instanceof Feedback)
  if (feedback) Object.assign(feedback, { overlay: carried, dropAnimation: null })
  const { monitor } = manager
  monitor.addEventListener('dragstart', ({ operation }) => steps.lift(String(operation.source?.id)))
  monitor.addEventListener('dragover', ({ operation }) => steps.hold(operation))
  monitor.addEventListener('dragmove', ({ operation }) => steps.hold(operation))
  monitor.addEventListener('dragend', ({ canceled }) => (canceled ? steps.putBack() : steps.drop()))
  return {
    /** Both give back what takes the element out again. */
    addCard: (id: string, element: Element) => new Draggable({ id, element, register: false }, manager).register(),
    addColumn: (id: string, element: Element, collisionPriority?: number) =>
      new Droppable({ id, element, collisionPriority, register: false }, manager).register(),
    stop: () => manager.destroy(),
  }
}
