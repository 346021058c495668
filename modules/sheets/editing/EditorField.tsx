import { type ClipboardEvent, type ComponentProps, useLayoutEffect, useRef } from 'react'
import { hasDecimalComma } from '~/modules/sheets/commands/cells'
import { findFormulaReferences } from '~/modules/sheets/formulas/references'
import { textRules } from '~/modules/sheets/grid/cellStyle'
import { referenceTones } from '~/modules/sheets/grid/gridMarks'
import type { RichTextRun } from '~/modules/sheets/model/sheet'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useObservable } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import type { Field } from './edited'
import type { EditableText } from './editableText'
import { useFieldKeys } from './useFieldKeys'

type Piece = { text: string; rules: string }

/** The pieces of a text that look alike: references in their colours, or styled runs. */
function piecesOf(text: string, runs: RichTextRun[] | undefined, isComma: boolean): Piece[] {
  if (runs && !text.startsWith('='))
    return runs.map(({ text: part, ...style }) => ({ text: part, rules: textRules(style).replace('--ink', 'color') }))
  const pieces: Piece[] = []
  let at = 0
  for (const { start, end, colorIndex } of findFormulaReferences(text, isComma)) {
    pieces.push({ text: text.slice(at, start), rules: '' })
    pieces.push({ text: text.slice(start, end), rules: `color:hsl(var(--${referenceTones[colorIndex]}-text))` })
    at = end
  }
  return [...pieces, { text: text.slice(at), rules: '' }].filter((piece) => piece.text !== '')
}

type Drawing = { isComposing: boolean; shown: string; isPlainPaste: boolean; isEdited: boolean }

/** Writes the pieces where they differ from what is there, and leaves the caret at its letter. */
function draw(element: EditableText, pieces: Piece[], drawing: Drawing, isEdited: boolean): void {
  const sign = JSON.stringify(pieces)
  const text = pieces.map((piece) => piece.text).join('')
  const isPlain = (drawn: string) => !/"rules":"[^"]/.test(drawn)
  const isThere = element.value === text && (drawing.shown === sign || (isPlain(sign) && isPlain(drawing.shown)))
  drawing.shown = sign
  if (isThere) return
  const [start, end] = [element.selectionStart, element.selectionEnd]
  const nodes = pieces.map(({ text, rules }) => {
    if (!rules) return document.createTextNode(text)
    const span = document.createElement('span')
    span.style.cssText = rules
    span.textContent = text
    return span
  })
  // A last line without letters shows only with something behind it.
  const last = pieces.at(-1)?.text.endsWith('\n') ? [document.createElement('br')] : []
  element.replaceChildren(...nodes, ...last)
  if (isEdited && document.activeElement === element) element.setSelectionRange(start, end)
}

type Props = Pick<ComponentProps<'div'>, 'className' | 'aria-label'> & {
  field: Field
  /** What it shows while nobody writes. */
  resting: string
  isReadOnly?: boolean
}

/** Where the text of a cell is written: within the grid, or above it. */
export function EditorField({ field, resting, isReadOnly, className, ...element }: Props) {
  const { book, editing, clipboard } = useSheetEditor()
  const place = useRef<HTMLDivElement>(null)
  const edited = useObservable(editing.edited)
  const press = useFieldKeys(field)
  const isComma = hasDecimalComma(book)

  useLayoutEffect(() => (place.current ? editing.register(field, place.current) : undefined), [editing, field])

  const drawing = useRef<Drawing>({ isComposing: false, shown: '', isPlainPaste: false, isEdited: false })
  // Before the next letter arrives, which would else be written into an older text.
  useLayoutEffect(() => {
    const target = editing.fields[field]
    // An input method keeps its own marks in the text until a word is finished.
    if (!target || drawing.current.isComposing) return
    const text = edited?.text ?? resting
    const pieces = edited ? piecesOf(text, edited.runs, isComma) : text ? [{ text, rules: '' }] : []
    draw(target, pieces, drawing.current, edited !== undefined)
    // A cell that was opened as it is goes on at its end; in the bar a click has placed the caret.
    const isOpened = edited !== undefined && !drawing.current.isEdited && !edited.isTyped && edited.field === 'cell'
    drawing.current.isEdited = edited !== undefined
    if (isOpened && document.activeElement === target) target.setSelectionRange(edited.caret, edited.caret)
  })

  const tell = () => {
    const target = editing.fields[field]
    if (target) editing.follow(target.value, target.selectionEnd, field)
  }
  /** While nobody writes, copying is about the chosen cells. */
  const handOver = (isCut: boolean) => (event: ClipboardEvent) => {
    if (editing.edited.get()) return
    event.preventDefault()
    clipboard.copy(event.clipboardData, isCut)
  }
  return (
    <div
      {...element}
      ref={place}
      // A formula is read from the left on every page.
      className={classes('[unicode-bidi:plaintext] rtl:text-right', className)}
      // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- a plain field shows no colours and no bold words
      role="textbox"
      tabIndex={0}
      aria-multiline
      aria-readonly={isReadOnly}
      contentEditable={isReadOnly ? undefined : 'plaintext-only'}
      suppressContentEditableWarning
      spellCheck={false}
      autoCapitalize="off"
      onInput={tell}
      onCompositionStart={() => {
        drawing.current.isComposing = true
      }}
      onCompositionEnd={() => {
        drawing.current.isComposing = false
        tell()
      }}
      onKeyDown={(event) => {
        if (event.key.toLowerCase() === 'v') drawing.current.isPlainPaste = event.shiftKey
        press(event)
      }}
      onCopy={handOver(false)}
      onCut={handOver(true)}
      onPaste={(event) => {
        if (editing.edited.get()) return
        event.preventDefault()
        clipboard.paste(event.clipboardData, drawing.current.isPlainPaste)
      }}
      onSelect={() => {
        const target = editing.fields[field]
        if (target && !drawing.current.isComposing && document.activeElement === target)
          editing.moveCaret(target.selectionEnd)
      }}
      onFocus={() => {
        if (field === 'bar' && !editing.edited.get()) editing.begin({ field: 'bar' })
      }}
    />
  )
}
