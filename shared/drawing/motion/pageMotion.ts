import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { type ElementAnimation, usualDuration } from './elementAnimation'

/** How long a page stands where nothing is said, in milliseconds. */
export const usualStand = 5000

type MovingPage = Pick<DesignPage, 'elements' | 'defaultAnimation' | 'animateTogether' | 'pageDuration'>
type Movement = { id: string; animation: ElementAnimation }

const isMoving = (animation: ElementAnimation | undefined): animation is ElementAnimation =>
  !!animation && animation.type !== 'none' && animation.type !== 'inherit'

/** The movement of an element: its own, else that of its page. What lies in a group comes with the group. */
export function movementOf(element: CanvasElement, { defaultAnimation }: MovingPage): ElementAnimation | undefined {
  if (isMoving(element.animation)) return element.animation
  return !element.parentId && isMoving(defaultAnimation) ? defaultAnimation : undefined
}

/** How all of a page comes in: at once, or one element after the other from the top down. Each waits for its turn. */
export function pageMovements(page: MovingPage): Movement[] {
  let turn = 0
  return page.elements
    .filter(({ visible }) => visible !== false)
    .toSorted((one, other) => (one.y ?? 0) - (other.y ?? 0))
    .flatMap((element) => {
      const animation = movementOf(element, page)
      if (!animation) return []
      const { delay = 0, duration } = animation
      const start = turn + delay
      if (page.animateTogether === false) turn = start + (duration || usualDuration)
      return { id: element.id, animation: { ...animation, delay: start } }
    })
}

/** How long a page plays, in milliseconds: it goes out as it came in. */
export function pageTimes(page: MovingPage): { entrance: number; stand: number; total: number } {
  const ends = pageMovements(page).map(
    ({ animation }) => (animation.delay ?? 0) + (animation.duration || usualDuration),
  )
  const entrance = Math.max(0, ...ends)
  const stand = page.pageDuration?.duration || usualStand
  return { entrance, stand, total: entrance + stand + entrance }
}
