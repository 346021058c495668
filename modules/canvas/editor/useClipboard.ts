import { useEffect, useEffectEvent, useRef } from 'react'
import { copyElements, pasteElements, takeCopy } from '~/modules/canvas/commands/copyElements'
import { withFreshMedia } from '~/shared/drawing/media/withMediaAddresses'
import { blankPage } from '~/shared/drawing/page/blankPage'
import type { PageFont } from '~/shared/drawing/page/designPage'
import { fontsOf } from '~/shared/drawing/page/drawPagePicture'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { withUsedFonts } from '~/shared/drawing/page/pageFonts'
import { readJson } from '~/packages/db/textStore'
import { isSvgText } from '~/modules/canvas/import/readDrawing'
import { newTable } from '~/modules/canvas/tools/newTable'
import { newText } from '~/modules/canvas/tools/newElements'
import { type Taken, withOwnFiles } from '~/modules/canvas/tools/withOwnFiles'
import { insertInView, wayOfCopies } from '~/modules/canvas/whiteboard/insertTemplate'
import { notesOfTable } from '~/modules/canvas/whiteboard/whiteboardElements'
import { whileUnderWay } from '~/packages/core/boot/workUnderWay'
import { bringsFile, shownIn } from '~/packages/core/templates/rules/designParts'
import { copiedCells, withTexts } from '~/shared/drawing/elements/table/lines'
import { isTyping } from '~/shared/ui/useShortcut'
import { type CanvasEditor, useCanvasEditor } from './CanvasEditorContext'
import { useBrandLookHere } from './panels/elements/useBrandLookHere'
import { opensSource } from './permissions/pictureSources'
import type { SelectionActions } from './selectionActions'

const format = 'application/x-zorvex-elements'
/** In which their words are written, where their own file brought them along. */
const typefaces = 'application/x-zorvex-typefaces'
/** The workspace from which they were taken. */
const origin = 'application/x-zorvex-workspace'

function readList<One>(text: string, isOne: (one: Partial<One> | null) => boolean): One[] {
  const list = readJson<One[]>(text)
  return Array.isArray(list) ? list.filter(isOne) : []
}
const readElements = (text: string) => readList<CanvasElement>(text, (element) => typeof element?.id === 'string')
const readFonts = (text: string) =>
  readList<PageFont>(text, (font) => typeof font?.family === 'string' && typeof font.storageKey === 'string')

/** The same with addresses that work, and with files that everybody here may open. */
async function readyToPaste(
  taken: Taken,
  from: string,
  { effectiveWorkspaceId, storeMedia }: CanvasEditor,
): Promise<CanvasElement[]> {
  const isFromOthers = from !== '' && from !== effectiveWorkspaceId
  const own = isFromOthers ? await whileUnderWay(() => withOwnFiles(taken, storeMedia)) : taken
  const [fresh = own] = await withFreshMedia([own])
  return fresh.elements
}

/** Copies elements for this and other designs, and takes in pictures and text from anywhere. */
export function useClipboard(actions: SelectionActions, insertFiles: (files: File[]) => void): void {
  const editor = useCanvasEditor()
  const { design } = editor
  const { store, state } = design
  const lookHere = useBrandLookHere()
  /** Pasted again, copies do not cover each other. */
  const pasted = useRef({ text: '', count: 0 })

  const copy = useEffectEvent((event: ClipboardEvent) => {
    const { pageId, selectedIds } = state.get()
    if (isTyping(event.target) || !selectedIds.length || getSelection()?.isCollapsed === false) return
    const elements = takeCopy(store, pageId, selectedIds)
    const { fonts = [] } = withUsedFonts({ ...blankPage({ width: 1, height: 1 }, ''), elements }, fontsOf)
    const words = elements.flatMap(({ text }) => text ?? []).join('\n')
    event.clipboardData?.setData(format, JSON.stringify(elements))
    event.clipboardData?.setData(typefaces, JSON.stringify(fonts))
    event.clipboardData?.setData(origin, editor.effectiveWorkspaceId)
    event.clipboardData?.setData('text/plain', words)
    event.preventDefault()
    pasted.current = { text: '', count: 0 }
    if (event.type === 'cut') actions.remove()
  })

  const paste = useEffectEvent((event: ClipboardEvent) => {
    const { clipboardData } = event
    if (isTyping(event.target) || design.isReadOnly || !clipboardData) return
    const { pageId } = state.get()
    const page = store.page(pageId)
    const stored = clipboardData.getData(format)
    const elements = readElements(stored)
    const files = Array.from(clipboardData.files)
    const words = clipboardData.getData('text/plain').trim()
    const isTable = clipboardData.getData('text/html').includes('<table')
    const cells = isTable ? copiedCells(clipboardData.getData('text/plain')) : undefined
    if (elements.length) {
      const count = pasted.current.text === stored ? pasted.current.count + 1 : 1
      pasted.current = { text: stored, count }
      const isInPlace = !elements.some(({ id }) => page?.elements.some((element) => element.id === id))
      const step = isInPlace && count === 1 ? 0 : Math.max(1, Math.round((page?.width ?? 0) / 100)) * count
      const shown = new Set(store.pages.get().flatMap((each) => each.elements.flatMap((one) => shownIn(one) ?? [])))
      const isFromElsewhere = elements.some((one) => bringsFile(one, { takesFiles: false }, shown))
      // A file of another design is one of the workspace.
      if (isFromElsewhere && !opensSource(design, 'workspace')) return event.preventDefault()
      // They may come from a larger page, and would lie where this one has ended.
      const paper = isInPlace && page && { x: 0, y: 0, width: page.width, height: page.height }
      const taken = { elements, fonts: readFonts(clipboardData.getData(typefaces)) }
      void readyToPaste(taken, clipboardData.getData(origin), editor).then((fresh) => {
        const room = page?.isEndless ? editor.view.seen() : paper
        const way = room ? wayOfCopies(room, fresh, step) : { x: step, y: step }
        const copied = copyElements(fresh, way)
        const placed = editor.isOpenCanvas ? copied.elements.map(editor.intoFrame) : copied.elements
        design.run(pasteElements(pageId, { ...copied, elements: placed }), copied.rootIds)
      })
    } else if (files.length) insertFiles(files)
    else if (isSvgText(words)) insertFiles([new File([words], 'SVG.svg', { type: 'image/svg+xml' })])
    else if (editor.isWhiteboard && words.includes('\n') && isTable) insertInView(editor.view, notesOfTable(words))
    else if (page && cells) {
      const { tableConfig, ...table } = newTable(editor.pageBox(), cells.length, cells[0]?.length, lookHere())
      const filled = withTexts(tableConfig?.cells ?? [], cells, {}, (text, cell) => ({ ...cell, text }))
      editor.guardedAddElement('table', { ...table, tableConfig: { ...tableConfig, cells: filled } })
    } else if (words && page) editor.guardedAddElement('text', newText({ x: 0, y: 0, ...page }, words, 0.03))
    else return
    event.preventDefault()
  })

  useEffect(() => {
    const listening = new AbortController()
    const { signal } = listening
    document.addEventListener('copy', copy, { signal })
    document.addEventListener('cut', copy, { signal })
    document.addEventListener('paste', paste, { signal })
    return () => listening.abort()
  }, [])
}
