/*
 * Shows a row of emojis and marks the one in use. The choice lives in the design's state as stamp:
 * a click replaces it there, and the row follows through usePart.
 */
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { usePart } from '~/shared/editor/observable'
import { stampEmojis } from './whiteboardElements'

/**
 * At most eight are offered here; StampFields shows the whole list.
 */
const firstOnes = stampEmojis.slice(0, 8)

/** What the stamp leaves, above the tools while it is in the hand. */
export function StampChoice() {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const stamp = usePart(design.state, (now) => now.stamp)
  // As long as no stamp is stored, the first emoji is marked and the size is 48. A click writes
  // the size along with the emoji, or a stored size of, say, 72 would be lost with the old object.
  const { emoji: current = firstOnes[0]?.emoji, size = 48 } = stamp ?? {}
  return (
    <fieldset className="on-ink absolute bottom-full left-1/2 mb-2 flex -translate-x-1/2 gap-0.5 rounded-lg p-1 shadow-md">
      <legend className="sr-only">{t('whiteboard.emoji', 'Emoji')}</legend>
      {firstOnes.map(({ emoji, label }) => (
        <button
          key={emoji}
          type="button"
          aria-label={t(label.key, label.english)}
          title={t(label.key, label.english)}
          aria-pressed={emoji === current}
          onClick={() => design.update({ stamp: { emoji, size } })}
          className="touch-target relative flex size-9 items-center justify-center rounded-md text-xl leading-none hover:bg-hover aria-pressed:bg-pressed"
        >
          {emoji}
        </button>
      ))}
    </fieldset>
  )
}
