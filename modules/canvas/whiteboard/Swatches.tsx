/*
 * Shows a row of round colour buttons and gives the pressed colour to all the elements. Unless
 * told otherwise it offers the note colours, reads with colorOf and writes with recolored; a
 * caller can replace these to reach another field, as the edge of a shape does with stroke. A
 * colour is marked only when the strings are equal, so "#3050D8" would not mark "#3050d8".
 */
import { sharedValue, useElementChange } from '~/modules/canvas/editor/inspector/useElementChange'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type Text, text } from '~/packages/core/text'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { colorOf, recolored } from './recolored'
import { noteColors } from './whiteboardElements'

type Swatch = { color: string; label: Text }

/** Lines and letters want to be seen on any ground. */
export const strongColors: Swatch[] = [
  { color: '#566072', label: text('editor:whiteboard.grey', 'Gray') },
  { color: '#3050d8', label: text('editor:whiteboard.blue', 'Blue') },
  { color: '#1f8a5b', label: text('editor:whiteboard.green', 'Green') },
  { color: '#d9822b', label: text('editor:whiteboard.orange', 'Orange') },
  { color: '#cf3a45', label: text('editor:whiteboard.red', 'Red') },
  { color: '#8457c9', label: text('editor:whiteboard.purple', 'Purple') },
]

/**
 * swatches, read and write each have their own default. Whoever replaces only read must make sure
 * that recolored still writes the field that is read.
 */
type Props = {
  label: string
  elements: CanvasElement[]
  swatches?: Swatch[]
  read?: (element: CanvasElement) => unknown
  write?: (element: CanvasElement, color: string) => ElementPatch
  /** A second press on a colour takes it away. */
  canBeNone?: boolean
  /** Told of the colour that was chosen. */
  onColor?: (color: string) => void
}

/** A row of colours for all chosen elements. */
export function Swatches(props: Props) {
  const { label, elements, swatches = noteColors, read = colorOf, write = recolored, canBeNone, onColor } = props
  const { t } = useTranslation('editor')
  // The patch only names a field for useElementChange; the colour itself comes with the press.
  const { canChange, change } = useElementChange(elements, { fill: '' })
  const current = sharedValue(elements, read)
  return (
    <fieldset disabled={!canChange} className="flex min-w-0 flex-wrap gap-2.5 disabled:opacity-50">
      <legend className="sr-only">{label}</legend>
      {swatches.map(({ color, label: name }) => (
        <button
          key={color}
          type="button"
          aria-label={t(name.key, name.english)}
          title={t(name.key, name.english)}
          aria-pressed={color === current}
          onClick={() => {
            // Taking a colour away clears fill directly and passes by write, so canBeNone suits
            // only a colour that is kept in fill. Otherwise change is given a function, so that
            // the patch is made for each element by itself.
            if (canBeNone && color === current) change({ fill: undefined })
            else change((element) => write(element, color))
            onColor?.(color)
          }}
          style={{ background: color }}
          className="touch-target relative size-7 rounded-full ring-1 ring-foreground/15 ring-inset aria-pressed:outline-2 aria-pressed:outline-offset-2 aria-pressed:outline-primary"
        />
      ))}
    </fieldset>
  )
}
