/*
 * Edits a script in which pauses stand as small marks between the words. The field's content lives
 * in the DOM, not in React state: it is filled once on opening, changed by typing or by the
 * handlers, and parsed into segments after each change. Those segments go to the editor's shared
 * script, which keeps the draft when this component is closed, and to onUse when the script is
 * applied. Any handler that changes the DOM itself must call read afterwards.
 */
import { Pause } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import type { ScriptSegment } from '~/shared/recording/sound/timeScript'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { NumberField } from '~/shared/ui/NumberField'
import { caretToSegment, parseScriptSegments } from './script'

/** Its length is written by a style, so that it is no text of the script. */
function pauseMark(seconds: number): HTMLElement {
  const mark = document.createElement('span')
  // Makes the mark a single unit in the text: the caret can't enter it, and it is deleted as a
  // whole.
  mark.contentEditable = 'false'
  // The length is stored in this attribute alone: the parser reads it from here, and the style
  // displays it.
  mark.dataset.breakSeconds = String(seconds)
  mark.className =
    "mx-0.5 inline-block cursor-pointer rounded-sm bg-primary-soft px-1.5 text-xs text-primary-text before:content-[attr(data-break-seconds)_'_s'] data-chosen:ring-2 data-chosen:ring-ring"
  return mark
}

const nodesOf = (segments: ScriptSegment[]) =>
  segments.map((segment) => (segment.type === 'text' ? segment.value : pauseMark(segment.seconds)))

/** A script with pauses of a length between its words. */
export function ScriptEditor({ onUse }: { onUse: (segments: ScriptSegment[]) => void }) {
  const { t } = useTranslation('videos')
  const { content, script } = useFilmEditor()
  const field = useRef<HTMLDivElement>(null)
  // The chosen mark is a DOM node that React does not render, so it is held in a ref and
  // highlighted through its dataset.
  const chosen = useRef<HTMLElement>(undefined)
  const [seconds, setSeconds] = useState(2)
  const [isEmpty, setEmpty] = useState(true)

  const read = () => {
    const segments = field.current ? parseScriptSegments(field.current) : []
    script.set(segments)
    // Only blank text counts as empty. A script with nothing but a pause in it can still be used.
    setEmpty(segments.every((segment) => segment.type === 'text' && !segment.value.trim()))
    return segments
  }
  useEffect(() => {
    // A draft from earlier in this session goes before the script stored in the film, so
    // unfinished typing is not lost.
    field.current?.replaceChildren(...nodesOf(script.get() ?? content.get().script ?? []))
    read()
    // oxlint-disable-next-line react-hooks/exhaustive-deps -- what is typed later belongs to the field
  }, [])

  const choose = (mark?: HTMLElement) => {
    // The highlight is taken off the former mark first, so that at most one mark is chosen.
    delete chosen.current?.dataset.chosen
    if (mark) {
      mark.dataset.chosen = ''
      // A length that is 0 or no number is shown as 1, which is also what the parser makes of an
      // unreadable one.
      setSeconds(Number(mark.dataset.breakSeconds) || 1)
    }
    chosen.current = mark
  }
  const addPause = () => {
    const box = field.current
    if (!box) return
    // Only whether the caret lies in the script matters here; the place itself comes from the
    // selection. Without a caret the pause goes to the end.
    const caret = caretToSegment(box, parseScriptSegments(box))
    const range = caret && getSelection()?.getRangeAt(0)
    const mark = pauseMark(seconds)
    if (range) {
      // Selected text is replaced by the pause, as typing would do. The caret then moves behind
      // the mark, so that writing goes on after it.
      range.deleteContents()
      range.insertNode(mark)
      range.setStartAfter(mark)
      range.collapse(true)
    } else box.append(mark)
    // Changes made by code fire no input event, so the segments must be read by hand.
    read()
  }
  const changeLength = (next: number | null) => {
    // An emptied field gives null. The last length stays, as a pause of no length makes no sense.
    if (!next) return
    setSeconds(next)
    // With no mark chosen, the length is only remembered for the next pause to be inserted.
    if (!chosen.current) return
    chosen.current.dataset.breakSeconds = String(next)
    read()
  }
  return (
    <div className="grid gap-3">
      {/* oxlint-disable-next-line jsx-a11y/click-events-have-key-events -- a pause is chosen to change its length, which can be typed, too */}
      <div
        ref={field}
        // A field of its own kind can't hold the pauses.
        // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role
        role="textbox"
        tabIndex={0}
        aria-multiline
        aria-label={t('captions.script', 'Script')}
        contentEditable="plaintext-only"
        suppressContentEditableWarning
        data-placeholder={t('captions.pasteHere', 'Paste what is said')}
        onInput={read}
        onClick={({ target }) =>
          choose(target instanceof HTMLElement && target.dataset.breakSeconds !== undefined ? target : undefined)
        }
        className="max-h-64 min-h-32 overflow-y-auto rounded-md border border-input bg-card px-2.5 py-1.5 text-sm whitespace-pre-wrap outline-none pointer-coarse:text-lg empty:before:text-subtle-foreground empty:before:content-[attr(data-placeholder)] focus-visible:ring-2 focus-visible:ring-ring"
      />
      <div className="flex items-center gap-2">
        <div className="w-24">
          <NumberField
            label={t('captions.pauseLength', 'Length of the pause')}
            mark={t('captions.pause', 'Pause')}
            inset
            size="sm"
            unit=" s"
            min={0.1}
            max={60}
            step={0.5}
            decimals={1}
            value={seconds}
            onChange={changeLength}
          />
        </div>
        {/* The caret stays where it is. */}
        <Button size="sm" icon={Pause} onMouseDown={(event) => event.preventDefault()} onClick={addPause}>
          {t('captions.addPause', 'Insert pause')}
        </Button>
      </div>
      <Button variant="primary" disabled={isEmpty} onClick={() => onUse(read())}>
        {t('captions.useScript', 'Spread over the video')}
      </Button>
    </div>
  )
}
