/*
 * Centres the element's emoji in its box and sizes it at 0.8 of the box's width: 80 pixels for
 * 100, 38.4 where no width is set.
 */
import type { CanvasElement } from '~/shared/drawing/page/element'
import { emojiFamily } from '~/shared/fonts/emojiFamily'

/** One emoji, as large as its box. */
export function StampDrawing({ element }: { element: CanvasElement }) {
  return (
    <span
      className="flex size-full items-center justify-center leading-none"
      style={{ fontSize: (element.width ?? 48) * 0.8, fontFamily: `"${emojiFamily}", sans-serif` }}
    >
      {element.stampEmoji}
    </span>
  )
}
