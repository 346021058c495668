import { type KeyboardEvent, useEffect, useLayoutEffect, useMemo, useRef } from 'react'
import { flushSync } from 'react-dom'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { removeElements, updateElements } from '~/modules/canvas/commands/changeElements'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import type { ListType } from '~/shared/drawing/page/textFields'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { labelOf } from '~/shared/drawing/elements/text/LabelDrawing'
import { textBoxClass, textBoxStyle } from '~/shared/drawing/elements/text/TextDrawing'
import { text as label } from '~/packages/core/text'
import { isShortcut } from '~/shared/ui/shortcut'
import { fittedSize } from '~/shared/drawing/elements/text/fittedHeight'
import { fitWritten } from './fitWritten'
import { joinLines } from './joinLines'
import { normalizeNoWrapText } from './lineHeight'
import { tellMissingLetters } from './missingLetters'
import { pasteText } from './pasteText'
import { readText } from '~/shared/drawing/elements/text/readText'
import { beforeFormat, setTextLook } from './setTextLook'
import { createTextHistory } from './textHistory'
import { applyAutoList, linesIn, markLines, showText } from '~/shared/drawing/elements/text/textLinesField'
import { rangeOf, spanAfter, spanOf } from '~/shared/drawing/elements/text/textPlaces'
import { sameWords, withRest } from '~/shared/drawing/elements/text/story'
import { followWords, lengthOf, rememberThread, walkThread } from './threadCaret'
import { toggleDecoration } from './textControls'
import { markedRange, saveTextSelection, savedTextRange } from './textSelection'
import { summarizeSelectionStyle } from './useTextLook'

type Props = { view: StageView; element: CanvasElement }

const writing = label('editor:history.write', 'Typing')

const listStart: Record<string, ListType> = {
  '-': 'bullet',
  '*': 'bullet',
  '•': 'bullet',
  '1.': 'ordered',
  '1)': 'ordered',
}

function choose(range: Range): void {
  getSelection()?.removeAllRanges()
  getSelection()?.addRange(range)
}

function chooseAll(node: HTMLElement): void {
  const range = document.createRange()
  range.selectNodeContents(node)
  choose(range)
}

/** The fill of a note or a shape is that of its ground. */
const lettersOf = (element: CanvasElement) => (element.type === 'text' ? element : labelOf(element))

/** False after a change from elsewhere, such as another look for the whole text. */
const isSameText = (element: CanvasElement, written: ElementPatch) =>
  (!!element.textThreadId && sameWords(element, { ...element, ...written })) ||
  (['richText', 'text', 'listType', 'lineBullets', 'bulletStyle', 'orderedStyle'] as const).every(
    (field) => written[field] === element[field],
  )

/** The lines of a text in which something is marked, or the caret stands. */
function chosenLines(root: HTMLElement): HTMLElement[] {
  const selection = getSelection()
  return selection?.rangeCount ? linesIn(root).filter((line) => selection.getRangeAt(0).intersectsNode(line)) : []
}

/** The width at which a text that grows with its words has reached the edge of its page. */
function roomOnPage(element: CanvasElement, page: DesignPage | undefined): number | undefined {
  const { textResize, parentId, rotation, x = 0, width = 0, fontSize = 16 } = element
  if (textResize !== 'auto-width' || parentId || rotation || !page || x + width <= page.width) return undefined
  const room = page.width - x
  // One that stands beside the page goes on there.
  return x >= 0 && room > fontSize * 2 ? room : undefined
}

/** The text itself, written where it stands. Each letter is in the design at once, all of them are one step of undo. */
export function TextEditing({ view, element: stored }: Props) {
  const element = useMemo(() => withRest(stored), [stored])
  const { design } = view
  const { t } = useTranslation('editor')
  const field = useRef<HTMLDivElement>(null)
  const start = useRef(element)
  /** The text as the field shows it. */
  const written = useRef<ElementPatch>(element)
  const history = useRef<ReturnType<typeof createTextHistory>>(undefined)
  const isPlainPaste = useRef(false)

  const write = (node: HTMLElement) => {
    const before = design.store.find(element.id) ?? element
    markLines(node, before)
    const text = readText(node, lettersOf(before))
    written.current = { ...before, ...text }
    // Whoever writes in an imported text needs lines that wrap. Those that stand by themselves, as in a heading, grow
    // with their words: nothing says how wide they may be.
    const isLine = before.type === 'text' && before.noWrap && !joinLines({ ...before, ...text })
    const wrapping: ElementPatch | undefined = isLine
      ? { noWrap: false, textResize: 'auto-width' }
      : normalizeNoWrapText({ ...before, ...text })
    const all = { ...text, ...wrapping, ...(before.textThreadRest && { textThreadRest: undefined }) }
    const { pageId } = design.state.get()
    const put = () => design.runLive(updateElements(design.store, pageId, [element.id], all, writing))
    if (wrapping) {
      // The field shows the joined lines at once, with the caret where it stands now.
      if (document.activeElement === node) saveTextSelection()
      flushSync(put)
    } else put()
    const now = wrapping ? (design.store.find(element.id) ?? before) : before
    const mayWiden = design.may(element.id, 'resize')
    const size = fittedSize(now, node.parentElement ?? undefined, mayWiden, design.store.page(pageId))
    const room = roomOnPage({ ...now, ...size }, design.store.page(pageId))
    if (room && mayWiden) {
      const wrapped = { ...size, textResize: undefined, width: room }
      // It is as high as its lines are in that width.
      flushSync(() => design.runLive(updateElements(design.store, pageId, [element.id], wrapped, writing)))
      Object.assign(size, wrapped, fittedSize({ ...now, ...wrapped }, node.parentElement ?? undefined, false))
    }
    if (Object.keys(size).length) design.runLive(updateElements(design.store, pageId, [element.id], size, writing))
    // From a menu or a field the marked words stay as they are.
    if (document.activeElement === node) saveTextSelection()
  }

  useEffect(() => {
    const node = field.current
    const { id } = start.current
    const { pageId } = design.state.get()
    if (!node) return undefined
    showText(node, start.current)
    node.focus({ preventScroll: true })
    const { caret } = design.state.get()
    if (caret === undefined) chooseAll(node)
    else {
      const at = Math.min(caret, lengthOf(node))
      choose(rangeOf(node, { start: at, end: at }))
      design.update({ caret: undefined })
    }
    const rewrite = () => node.dispatchEvent(new Event('input', { bubbles: true }))
    const steps = createTextHistory(node, rewrite, () => {
      const putBack = rememberThread(design, id)
      const textDecoration = design.store.find(id)?.textDecoration
      return () => {
        putBack()
        // A line under the whole text may have become one of its words.
        if (textDecoration !== design.store.find(id)?.textDecoration)
          design.runLive(updateElements(design.store, pageId, [id], { textDecoration }))
      }
    })
    history.current = steps
    const keepMarked = () => document.activeElement === node && saveTextSelection()
    const before = (event: InputEvent) => steps.before(event)
    document.addEventListener('selectionchange', keepMarked)
    node.addEventListener('beforeinput', before)
    node.addEventListener('compositionstart', steps.keep)
    node.addEventListener(beforeFormat, steps.keep)
    const finish = (isSaving: boolean) => {
      // All letters are in the design already, and more may follow.
      if (isSaving) return
      const now = design.store.find(id)
      if (design.state.get().editingId !== id || !now) return
      design.update({ editingId: undefined })
      const isEmpty = !node.textContent?.trim() && now.type === 'text' && !now.textThreadId && !now.hint
      if (isEmpty) design.runLive(removeElements(design.store, pageId, [id]))
      else if (now.type === 'text') fitWritten(design, pageId, start.current, writing)
    }
    const stop = design.onCommit(finish)
    return () => {
      stop()
      document.removeEventListener('selectionchange', keepMarked)
      savedTextRange.set(undefined)
    }
  }, [design])

  useLayoutEffect(() => {
    const node = field.current
    if (!node || isSameText(element, written.current)) return
    const range = savedTextRange.get()
    const stood = range && node.contains(range.startContainer) ? spanOf(node, range) : undefined
    const words = element.textThreadId ? undefined : written.current.text
    const marked = stood && words !== undefined ? spanAfter(stood, words, element.text ?? '') : stood
    showText(node, element)
    written.current = element
    if (!marked) return
    // Only a caret goes along with its words: what is marked stays marked as far as this box shows it.
    const isCaret = marked.start === marked.end && document.activeElement === node
    if (isCaret && followWords(design, element, marked.end - lengthOf(node))) return
    const next = rangeOf(node, marked)
    savedTextRange.set(next)
    if (document.activeElement === node) choose(next.cloneRange())
  }, [element, design])

  /** "- " or "1. " before a line begins a list. */
  function beginList(node: HTMLElement): boolean {
    const selection = getSelection()
    if (!selection?.isCollapsed || !selection.rangeCount) return false
    const caret = selection.getRangeAt(0)
    const line = linesIn(node).find((each) => each.contains(caret.startContainer)) ?? node
    if (line.dataset.list) return false
    const typed = document.createRange()
    typed.selectNodeContents(line)
    typed.setEnd(caret.startContainer, caret.startOffset)
    const listType = listStart[typed.toString().replace(/[ \u00a0]$/, '')]
    if (!listType || !/[ \u00a0]$/.test(typed.toString())) return false
    history.current?.keep()
    typed.deleteContents()
    if (!line.textContent && line !== node) line.innerHTML = '<br>'
    const isList = node.querySelector('[data-list]')
    if (isList) Object.assign(line.dataset, { list: listType, level: '0' })
    write(node)
    if (isList) return true
    const { pageId } = design.state.get()
    const now = design.store.find(element.id)
    if (now) design.runLive(updateElements(design.store, pageId, [element.id], applyAutoList(now, listType)))
    return true
  }

  /** Tab sets a point further in; Enter on an empty one, or the key that deletes at its start, ends the list there. */
  function listKey(event: KeyboardEvent<HTMLElement>): boolean {
    const node = event.currentTarget
    const lines = chosenLines(node).filter(({ dataset }) => dataset.list)
    const [line] = lines
    if (!line) return false
    if (event.key === 'Tab') {
      history.current?.keep()
      for (const { dataset } of lines) {
        dataset.level = String(Math.min(8, Math.max(0, Number(dataset.level ?? 0) + (event.shiftKey ? -1 : 1))))
      }
      write(node)
      return true
    }
    const range = getSelection()?.getRangeAt(0)
    const isAtStart = range?.collapsed && spanOf(line, range).start === 0
    const ends = (event.key === 'Enter' && !line.textContent) || (event.key === 'Backspace' && isAtStart)
    if (!ends) return false
    history.current?.keep()
    delete line.dataset.list
    line.dataset.level = '0'
    write(node)
    return true
  }

  /** The keys for bold, italic and underline: browsers would write marks of their own. */
  function formatKey(key: globalThis.KeyboardEvent): boolean {
    // Browsers tell of a new selection a moment later.
    saveTextSelection()
    const range = markedRange()
    const now = design.store.find(element.id) ?? element
    const look = range ? summarizeSelectionStyle(range) : now
    const set = (next: (each: CanvasElement) => ElementPatch) => {
      setTextLook({ design, view }, [element.id], next)
      return true
    }
    if (isShortcut(key, '⌘B')) return set(() => ({ fontWeight: Number(look.fontWeight) >= 600 ? '400' : '700' }))
    if (isShortcut(key, '⌘I')) return set(() => ({ fontStyle: look.fontStyle === 'italic' ? undefined : 'italic' }))
    const isOn = !!look.textDecoration?.includes('underline')
    return isShortcut(key, '⌘U') && set(toggleDecoration('underline', isOn))
  }

  function press(event: KeyboardEvent<HTMLElement>): void {
    const { nativeEvent: key } = event
    if (key.isComposing) return
    isPlainPaste.current = isShortcut(key, '⌘⇧V')
    const undo = isShortcut(key, '⌘Z') ? 'undo' : isShortcut(key, '⌘⇧Z') || isShortcut(key, '⌘Y') ? 'redo' : undefined
    // Shared with colleagues, only one's own words go.
    if (undo) (design.sharedHistory() ?? history.current)?.[undo]()
    if (event.key === 'Escape') design.commitInteraction()
    if (undo || walkThread(design, element.id, event.currentTarget, key) || listKey(event) || formatKey(key))
      event.preventDefault()
    // What belongs to the window, such as finding and saving, still gets there.
    if (!(key.metaKey || key.ctrlKey) || /^[zyaxcv]$/i.test(key.key) || key.key.startsWith('Arrow'))
      event.stopPropagation()
  }

  return (
    <div
      ref={field}
      data-rich-text-root
      data-canvas-richtext-active
      data-justified={element.textAlign === 'justify' || undefined}
      // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- a plain field has one look for all of its text
      role="textbox"
      tabIndex={0}
      aria-multiline="true"
      aria-label={t('text.writing', 'Text')}
      contentEditable
      suppressContentEditableWarning
      onInput={(event) => {
        const input: Event = event.nativeEvent
        const isSpace = input instanceof InputEvent && input.inputType === 'insertText' && input.data === ' '
        if (!isSpace || !beginList(event.currentTarget)) write(event.currentTarget)
        if (input instanceof InputEvent && input.data) tellMissingLetters(input.data)
      }}
      onKeyDown={press}
      onPaste={(event) => {
        event.preventDefault()
        const html = isPlainPaste.current ? '' : event.clipboardData.getData('text/html')
        isPlainPaste.current = false
        history.current?.keep()
        const isPlain = !design.may(element.id, 'styleTextStyle')
        pasteText(event.currentTarget, { html, text: event.clipboardData.getData('text/plain'), isPlain })
        write(event.currentTarget)
      }}
      className={`cursor-text outline-none select-text ${textBoxClass}`}
      style={{ ...textBoxStyle(lettersOf(element)), minHeight: '1em' }}
    />
  )
}
