import { type Doc, type Transaction, UndoManager, type YEvent, type AbstractType } from 'yjs'
import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import { actionsBetween } from '~/modules/canvas/history/undoSteps'
import { withConnectorWays } from '~/shared/drawing/elements/connector/syncConnectorBounds'
import { withFreshMedia } from '~/shared/drawing/media/withMediaAddresses'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { lacksFonts } from '~/shared/drawing/page/pageFonts'
import { text } from '~/packages/core/text'
import { isOwnWork } from '~/shared/editor/documentStore'
import type { Beside, Span } from '~/shared/editor/history/editorHistory'
import { createSharedHistory } from '~/shared/editor/history/sharedHistory'
import { elementsOf, orderOf, pageList, sharedMetadata } from '~/packages/core/designs/sharedDesign'
import { freeOfLost } from './freeOfLost'
import { lacksAddress } from './sharedElement'
import { layNew, readMetadata, readPages, writeMetadata, writePages } from './sharedPages'
import type { Written } from './lostWork'

/** Changes made here: the person's own, which the shared undo takes back, and older steps that were taken back. */
const [own, olderStep] = ['own', 'older step']
const label = text('editor:history.together', 'Collaborative Edit')
/** Changes that follow each other faster than this are one step of undo. */
const captureTimeout = 500

const lacksMedia = (page: DesignPage) =>
  (!!page.background?.imageStorageKey && !page.background.imageSrc) ||
  page.elements.some(lacksAddress) ||
  lacksFonts(page)

/** The pages with the addresses that were found for their files. */
function withMedia(pages: DesignPage[], fresh: DesignPage[]): DesignPage[] {
  const elements = new Map(fresh.flatMap((page) => page.elements.map((element) => [element.id, element])))
  const backgrounds = new Map(fresh.map(({ id, background }) => [id, background]))
  return pages.map((page) => {
    if (!lacksMedia(page)) return page
    const { imageStorageKey: key } = page.background ?? {}
    const found = backgrounds.get(page.id)
    return {
      ...page,
      background: key && key === found?.imageStorageKey ? found : page.background,
      elements: page.elements.map((element) => {
        const { imageSrc, videoSrc, tableConfig } = elements.get(element.id) ?? {}
        if (!lacksAddress(element)) return element
        return {
          ...element,
          ...(imageSrc && { imageSrc }),
          ...(videoSrc && { videoSrc }),
          ...(tableConfig && { tableConfig }),
        }
      }),
    }
  })
}

/**
 * Lets the open design and the shared document follow each other. `written` hears of one's own work, and of what others delete.
 * Gives back how to part them.
 */
export function bindDesign(design: OpenDesign, ydoc: Doc, designId: string, written?: Written): () => void {
  const { store, metadata } = design
  /** What others changed since the pages were read last; pages without ids are compared as a whole. */
  const changed = new Map<string, Set<string> | undefined>()
  const heard = new Set<string>()
  let isListChanged = false
  let isReading = false
  let isOver = false

  const isFromHere = ({ origin }: Transaction) => origin === own || origin === olderStep

  function adopt(pages: DesignPage[]): void {
    store.applyChange({ label, actions: [{ type: 'ADOPT_PAGES', pages }] }, 'colleague')
  }

  /** Files of pictures that came from others are asked for, and shown once they can be. */
  async function addMedia(): Promise<void> {
    const lacking = store.pages.get().filter(lacksMedia)
    if (!lacking.length) return
    const fresh = await withFreshMedia(
      lacking.map((page) => ({ ...page, elements: page.elements.filter(lacksAddress) })),
      designId,
    ).catch(() => [])
    adopt(withMedia(store.pages.get(), fresh))
  }

  function read(isUndone = false): void {
    const before = store.pages.get()
    const pages = readPages(ydoc, before, changed)
    changed.clear()
    isListChanged = false
    if (pages === before) return
    if (!isUndone) written?.tellOfLost(before, pages)
    // Two people may have moved the ends of one line at once, or one takes back a move after the other's.
    adopt(isUndone ? pages : withConnectorWays(pages, before))
    const whole = isUndone ? withConnectorWays(freeOfLost(before, pages), before) : pages
    if (whole !== pages) store.applyChange({ label, actions: actionsBetween(pages, whole) }, 'undo')
    void addMedia()
  }

  function readAgain(pageIds: string[]): void {
    for (const id of pageIds) changed.set(id, undefined)
    read()
  }

  function listen(pageId: string): void {
    if (heard.has(pageId)) return
    heard.add(pageId)
    const note = (events: YEvent<AbstractType<unknown>>[], transaction: Transaction) => {
      if (isFromHere(transaction)) return
      const ids = changed.has(pageId) ? changed.get(pageId) : new Set<string>()
      for (const { path, keys } of events) for (const id of path.length ? [String(path[0])] : keys.keys()) ids?.add(id)
      changed.set(pageId, ids)
    }
    elementsOf(ydoc, pageId).observeDeep(note)
    orderOf(ydoc, pageId).observe((_, transaction) => note([], transaction))
  }

  pageList(ydoc).observeDeep((_, transaction) => {
    for (const record of pageList(ydoc)) {
      const id = String(record.get('id'))
      // What a new page holds came before anybody listened.
      if (!heard.has(id) && !isFromHere(transaction)) changed.set(id, undefined)
      listen(id)
    }
    if (!isFromHere(transaction)) isListChanged = true
  })
  const afterTransaction = ({ origin }: Transaction) => {
    if (changed.size || isListChanged) read(origin instanceof UndoManager)
  }
  ydoc.on('afterTransaction', afterTransaction)

  const write = (change: () => void, isOwn: boolean) => ydoc.transact(change, isOwn ? own : olderStep)
  /** What the person has done last, by its name in the history. */
  let done = label
  let change: Span<DesignPage[]> & { beside?: Beside } = { before: store.pages.get(), after: store.pages.get() }
  const stopPages = store.onChange(({ from, before, after, label: name }) => {
    if (isOwnWork(from)) done = name
    change = { before, after }
    if (from === 'colleague' || from === 'opening') return
    let returning: string[] = []
    write(() => (returning = layNew(ydoc, before, after)), false)
    write(() => writePages(ydoc, before, after), isOwnWork(from))
    if (isOwnWork(from)) written?.note(before, after)
    // Others may have written in it since. The store tells all of this change first.
    if (returning.length > 0) queueMicrotask(() => (isOver ? undefined : readAgain(returning)))
  })
  let known = metadata.get()
  const stopMetadata = metadata.subscribe(() => {
    const [before, after] = [known, metadata.get()]
    known = after
    if (isReading) return
    const { label: name, beside, isOlderStep = false } = design.writing() ?? {}
    if (name) done = name
    change = { before: store.pages.get(), after: store.pages.get(), beside }
    write(() => writeMetadata(ydoc, before, after), !isOlderStep)
  })
  const readKnown = () => {
    isReading = true
    metadata.set(readMetadata(ydoc, metadata.get()))
    isReading = false
  }
  sharedMetadata(ydoc).observe((_, transaction) => {
    if (!isFromHere(transaction)) readKnown()
  })

  for (const record of pageList(ydoc)) {
    const id = String(record.get('id'))
    changed.set(id, undefined)
    listen(id)
  }
  read()
  readKnown()
  if (!design.isReadOnly) {
    const manager = new UndoManager(ydoc, { trackedOrigins: new Set([own]), captureTimeout })
    design.shareHistory(
      createSharedHistory(
        manager,
        () => done,
        () => change,
      ),
    )
  }
  return () => {
    isOver = true
    ydoc.off('afterTransaction', afterTransaction)
    stopPages()
    stopMetadata()
  }
}
