/*
 * Changes the emoji and the size of the chosen stamps and remembers the choice. Each press does
 * two things: change patches the chosen elements, and keep writes the same value to the design's
 * stamp, which StampChoice reads as well.
 */
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { sharedValue, useElementChange } from '~/modules/canvas/editor/inspector/useElementChange'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { stampEmojis, stampSizes } from './whiteboardElements'

export function StampFields({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const { canChange, change } = useElementChange(elements, { stampEmoji: '' })
  const current = sharedValue(elements, ({ stampEmoji }) => stampEmoji)
  // Width alone stands for the size, since width and height are set to the same number below.
  const size = sharedValue(elements, ({ width }) => width)
  // Replaces the part that is given and takes the other from the stored stamp, or else from the
  // first emoji and 48. With size 48 stored, keep({ size: 72 }) leaves the emoji and changes only
  // the size.
  const keep = (next: { emoji?: string; size?: number }) => {
    // Read at the moment of the press and not subscribed to, as nothing drawn here depends on it.
    const { emoji = stampEmojis[0]?.emoji ?? '', size: usual = 48 } = design.state.get().stamp ?? {}
    design.update({ stamp: { emoji: next.emoji ?? emoji, size: next.size ?? usual } })
  }
  return (
    <>
      <fieldset disabled={!canChange} className="min-w-0">
        <legend className="pb-1 text-xs text-muted-foreground">{t('whiteboard.emoji', 'Emoji')}</legend>
        <div className="grid grid-cols-5 gap-1">
          {stampEmojis.map(({ emoji, label }) => (
            <button
              key={emoji}
              type="button"
              aria-label={t(label.key, label.english)}
              title={t(label.key, label.english)}
              aria-pressed={emoji === current}
              onClick={() => {
                // The element's name contains the emoji, so both go in one patch; otherwise the
                // name would still tell of the old one.
                change({ stampEmoji: emoji, name: `Stamp ${emoji}` })
                keep({ emoji })
              }}
              className="flex h-9 items-center justify-center rounded-md text-xl leading-none hover:bg-hover aria-pressed:bg-primary-soft aria-pressed:ring-1 aria-pressed:ring-primary"
            >
              {emoji}
            </button>
          ))}
        </div>
      </fieldset>
      <SegmentedRadioGroup
        label={t('whiteboard.size', 'Size')}
        size="sm"
        isWide
        options={stampSizes.map((each) => ({ value: String(each), label: String(each) }))}
        value={size === undefined ? undefined : String(size)}
        onChange={(next) => {
          // The radio group works with strings, so "72" is turned back into a number here. Its
          // value above stays undefined when there is no shared size, as String would make a word
          // of it.
          change({ width: Number(next), height: Number(next) })
          keep({ size: Number(next) })
        }}
        disabled={!canChange}
      />
    </>
  )
}
