import { type DesignComment, movedWith } from '~/modules/create/services/comments/designComment'
import type { Box, Point } from '~/shared/drawing/page/element'

/** A thread with its place on the page. */
export type CommentPin = DesignComment & { position: Point }

const beside = 20

/**
 * Where a thread is pinned: at its own point, or beside the element that it is about, along with which it moves. Nothing where
 * there is neither.
 */
export function commentToPin(
  thread: DesignComment,
  boxOf: (elementId: string) => Box | undefined,
  page: { width: number; height: number } | undefined,
): CommentPin | undefined {
  const box = thread.elementId ? boxOf(thread.elementId) : undefined
  const position = movedWith(thread, page).position ?? (box && { x: box.x + box.width + beside, y: box.y })
  return position && { ...thread, position }
}
