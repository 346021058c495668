import {
  memo,
  Suspense,
  startTransition,
  useCallback,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import { useNavigate } from 'react-router'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { type Observable, useObservable } from '~/shared/editor/observable'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { hasText, headingLevel, typeOf } from '~/modules/knowledge/wiki/page/blocks'
import { fold, insertBlocks, writeFirstLine } from '~/modules/knowledge/wiki/page/blockCommands'
import { type BlockRow as BlockRowPlace, idsBelow, rowsInView } from '~/modules/knowledge/wiki/page/blockTree'
import type { PageVisitor } from '~/modules/knowledge/wiki/page/pageRoom'
import type { OpenPage } from '~/modules/knowledge/wiki/page/openPage'
import { setCaretOffset } from '~/modules/knowledge/wiki/text/caret'
import { BlockHandle } from './BlockHandle'
import { BlockRow } from './BlockRow'
import { type PageEditor, textField, writingPlace } from './pageEditor'
import { type ChosenText, chosenText, SelectionTools } from './SelectionTools'
import { useBlockKeys } from './useBlockKeys'

const Suggestions = lazyPart(() => import('./Suggestions').then((file) => file.Suggestions))
const PhoneTools = lazyPart(() => import('./PhoneTools').then((file) => file.PhoneTools))

/** More than fill a screen; the others follow when these stand. */
const firstRows = 80

type ShownRow = BlockRowPlace & { canFold: boolean; rank?: number }

/**
 * With each key the browser and React look at all rows beside the changed one: in a long page these are only those of its
 * group, and groups that are out of view cost nothing. Where one begins hangs on the ids alone, so that rows stay in theirs
 * when others come and go.
 */
function groupRows(page: OpenPage, rows: BlockRowPlace[]): ShownRow[][] {
  const groups: ShownRow[][] = []
  /** The headings under which one is. */
  const above: number[] = []
  for (const [index, row] of rows.entries()) {
    const [block, next] = [page.block(row.id), page.block(rows[index + 1]?.id ?? '')]
    const [level, nextLevel] = [block ? headingLevel(block) : 0, next ? headingLevel(next) : 0]
    const isSection = level > 0 && next !== undefined && (nextLevel === 0 || nextLevel > level)
    while (level > 0 && (above.at(-1) ?? 0) >= level) above.pop()
    if (level > 0) above.push(level)
    const shown = {
      ...row,
      canFold: row.isFolded === true || isSection || idsBelow(page.tree, row.id).length > 0,
      // Below the title, without a gap, whichever sizes the headings have.
      ...(level > 0 && { rank: above.length + 1 }),
    }
    const group = groups.at(-1)
    if (group && Number.parseInt(row.id.slice(-2), 16) % 32 !== 0) group.push(shown)
    else groups.push([shown])
  }
  return groups
}

type GroupProps = Pick<Props, 'editor' | 'isEditable' | 'visitors'> & {
  rows: ShownRow[]
  onFold: (id: string, isFolded: boolean) => void
}

const isSameRow = (a: ShownRow, b: ShownRow | undefined) =>
  a.id === b?.id &&
  a.depth === b.depth &&
  a.number === b.number &&
  a.rank === b.rank &&
  a.isFolded === b.isFolded &&
  a.canFold === b.canFold

const RowGroup = memo(
  function RowGroup({ rows, ...shared }: GroupProps) {
    return (
      <div className="-mx-8 px-8 [contain-intrinsic-size:auto_60rem] [content-visibility:auto] md:-mx-14 md:px-14">
        {rows.map((row) => (
          <BlockRow key={row.id} {...row} {...shared} />
        ))}
      </div>
    )
  },
  ({ rows: before, ...old }, { rows, ...now }) =>
    before.length === rows.length &&
    before.every((row, index) => isSameRow(row, rows[index])) &&
    old.editor === now.editor &&
    old.isEditable === now.isEditable &&
    old.visitors === now.visitors &&
    old.onFold === now.onFold,
)

type Props = {
  editor: PageEditor
  pageId: string
  isEditable: boolean
  visitors: Observable<PageVisitor[]>
  onWrite: (blockId: string | null, cell?: string) => void
  onLeaveAbove: () => void
}

/** The blocks of a page, in which one writes or reads. */
export const PageBody = memo(function PageBody({ editor, pageId, isEditable, visitors, onWrite, onLeaveAbove }: Props) {
  const { page } = editor
  const sheet = useRef<HTMLDivElement>(null)
  const order = useObservable(page.order)
  const [most, setMost] = useState(firstRows)
  /** What readers have folded or opened for themselves. */
  const [folded, setFolded] = useState<Record<string, boolean>>({})
  const [linking, setLinking] = useState<ChosenText>()
  const [field, setField] = useState<HTMLElement>()
  const isMobile = useIsMobile()
  const navigate = useNavigate()
  useBlockKeys(
    sheet,
    editor,
    isEditable,
    useMemo(() => ({ onLink: () => setLinking(chosenText()), onLeaveAbove }), [onLeaveAbove]),
  )
  useEffect(() => startTransition(() => setMost(Infinity)), [])

  const rows = useMemo(
    () => rowsInView(page.tree, ({ id, is_collapsed }) => folded[id] ?? is_collapsed === true),
    // The tree is changed in its place.
    // oxlint-disable-next-line react-hooks/exhaustive-deps
    [page, order, folded],
  )
  const onFold = useCallback(
    (id: string, isFolded: boolean) => {
      if (isEditable) fold(page, id, isFolded)
      else setFolded((now) => ({ ...now, [id]: isFolded }))
    },
    [page, isEditable],
  )
  const groups = useMemo(() => groupRows(page, rows.slice(0, most)), [page, rows, most])

  const writeBelow = () => {
    const last = rows.at(-1)
    if (!last) return writeFirstLine(page)
    const block = page.block(last.id)
    if (!block) return
    if (hasText(block) && !block.content.text) page.caretWish.set({ id: last.id, from: 0 })
    else
      insertBlocks(
        page,
        idsBelow(page.tree, null).at(-1) ?? last.id,
        [{ block_type: 'paragraph', content: { text: '' } }],
        'New block',
      )
  }
  const follow = (target: EventTarget): boolean => {
    const link = target instanceof Element ? target.closest<HTMLElement>('a[data-kind="page"]') : null
    if (link && document.getSelection()?.isCollapsed !== false) void navigate(`/knowledge/${link.dataset.link}`)
    return link !== null
  }

  return (
    <>
      {/* Keys and clicks are heard on the way up from the blocks. */}
      {/* oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/no-static-element-interactions */}
      <div
        ref={sheet}
        tabIndex={-1}
        data-sheet
        onClick={(event) => follow(event.target) && event.preventDefault()}
        onFocus={(event) => {
          const text = event.target.closest<HTMLElement>('[data-text]')
          if (isEditable) setField(text ?? undefined)
          const cell = event.target.closest<HTMLElement>('[data-property]')
          const row = cell?.closest<HTMLElement>('[data-row]')
          onWrite(
            event.target.closest<HTMLElement>('[data-block]')?.dataset.block ?? null,
            row ? `${row.dataset.row}/${cell?.dataset.property}` : undefined,
          )
        }}
        className="relative outline-none"
      >
        {groups.map((group) => (
          <RowGroup key={group[0]?.id} rows={group} {...{ editor, isEditable, visitors, onFold }} />
        ))}
        {isEditable && !isMobile && <BlockHandle editor={editor} sheet={sheet} />}
      </div>
      {isEditable && (
        <>
          <button
            type="button"
            tabIndex={-1}
            aria-hidden
            onClick={writeBelow}
            className="min-h-32 w-full flex-1 cursor-text"
          />
          <CaretKeeper page={page} />
          <SelectionTools editor={editor} isBar={isMobile} linking={linking} onLink={setLinking} />
          <Suspense fallback={null}>
            {field && <Suggestions key={field.dataset.text} editor={editor} field={field} pageId={pageId} />}
            {isMobile && field && <PhoneTools editor={editor} onLink={setLinking} />}
          </Suspense>
        </>
      )}
    </>
  )
})

/** Puts the caret where a change wants it, as soon as that is on screen. */
function CaretKeeper({ page }: { page: OpenPage }) {
  const wish = useObservable(page.caretWish)
  const order = useObservable(page.order)
  /** Where one wrote before the blocks changed: one that moves, or becomes a heading, loses the focus. */
  const before = useRef<ReturnType<typeof writingPlace>>(undefined)
  useEffect(() => page.order.subscribe(() => (before.current = writingPlace())), [page])
  useLayoutEffect(() => {
    const place = before.current
    before.current = undefined
    // One's own text went into a block of its own: one writes on there.
    const field = place && textField(page.takeBeside(place.id) ?? place.id)
    if (!field || document.activeElement === field || page.caretWish.get()) return
    field.focus()
    setCaretOffset(field, place.from, place.to)
  }, [page, order])
  useLayoutEffect(() => {
    if (!wish) return
    page.caretWish.set(undefined)
    const field = textField(wish.id)
    if (field) {
      if (document.activeElement !== field) field.focus()
      setCaretOffset(field, wish.from, wish.to)
      return
    }
    const block = page.block(wish.id)
    const row = document.querySelector<HTMLElement>(`[data-block="${wish.id}"]`)
    if (block && typeOf(block) === 'table') row?.querySelector<HTMLElement>('[contenteditable]')?.focus()
  }, [wish, page])
  return null
}
