/*
 * Draws three things over the open page: arrows between the linked boxes of the chosen text, a
 * handle to drag from it, and a count of hidden words at each box that overflows. The store is
 * watched through joined strings, so a render follows only when those strings or the editor state
 * change. Positions are written directly to the nodes in a layout effect, which finds each element
 * again by `data-text`.
 */
import { Link, Plus } from 'lucide-react'
import { useLayoutEffect, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { addLinkedBox, threadFrames } from '~/modules/canvas/commands/threads'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { classes } from '~/shared/ui/classes'
import { useObservable, usePart } from '~/shared/editor/observable'
import { drawMark } from './drawMark'
import { frameOf, lastCorner, pointOf } from './selectionShape'

const wordsIn = ({ textThreadRest }: CanvasElement): number => {
  if (!textThreadRest) return 0
  // The space before each closing tag keeps neighbouring blocks apart: `<p>one</p><p>two</p>`
  // would otherwise read as "onetwo" and count as one word instead of two.
  const words = new DOMParser().parseFromString(textThreadRest.markup.replaceAll('</', ' </'), 'text/html').body
  return words.textContent?.match(/\S+/g)?.length ?? 0
}

const fullBoxes = (page: DesignPage | undefined) => page?.elements.filter(({ textThreadRest }) => textThreadRest) ?? []
const isOn = (page: DesignPage | undefined, id: string) => !!page?.elements.some((element) => element.id === id)

/** From the end of each box to the start of the next, with a small head. */
function arrowsBetween(view: StageView, frames: string[]): string {
  // Leaving out the first box makes `index` point at the box before `next`. Three boxes give two
  // arrows, and a single box gives an empty path.
  return frames
    .slice(1)
    .map((next, index) => {
      const [start, end] = [frameOf(view, frames[index] ?? ''), frameOf(view, next)]
      // A box that has no frame costs only the arrows that touch it; the others are still drawn.
      if (!start || !end) return ''
      const [from, to] = [pointOf(start, { x: 1, y: 1 }), pointOf(end, { x: 0, y: 0 })]
      const angle = Math.atan2(to.y - from.y, to.x - from.x)
      // Each wing ends 8 pixels back from the tip, turned 0.4 radians to one side. For an arrow
      // running straight right to (100, 50), the wings end near (92.6, 46.9) and (92.6, 53.1).
      const wing = (turn: number) => `${to.x - 8 * Math.cos(angle + turn)} ${to.y - 8 * Math.sin(angle + turn)}`
      return `M${from.x} ${from.y}L${to.x} ${to.y}M${wing(0.4)}L${to.x} ${to.y}L${wing(-0.4)}`
    })
    .join('')
}

/** How texts run through their boxes: the way between them, a mark to lead them on, and what has no room. */
export function TextThreads({ view }: { view: StageView }) {
  const { t } = useTranslation('editor')
  const { design } = view
  const { store, state } = design
  const { pageId, selectedIds, editingId, tool } = useObservable(state)
  const [only = ''] = selectedIds
  // With several elements chosen, `only` still holds the first id, but `chosen` stays undefined,
  // and so neither handle nor arrows appear.
  const chosen = selectedIds.length === 1 ? store.find(only) : undefined
  const isText = chosen?.type === 'text' && !chosen.textPath && tool === 'select'
  const canLead = isText && !editingId && design.may(only, 'editContent')
  // Ids alone: most changes are of no concern here.
  const linked = usePart(store.pages, () =>
    threadFrames(store, store.find(only))
      .flatMap(({ id }) => (isOn(store.page(pageId), id) ? id : []))
      .join(),
  )
  // The markup is part of the string so that a change in the hidden words alone also brings a
  // render and a new count. Below, the string only tells whether there are any; the elements
  // themselves are read from the store again.
  const rests = usePart(store.pages, () =>
    fullBoxes(store.page(pageId))
      .map(({ id, textThreadRest }) => id + textThreadRest?.markup)
      .join(),
  )
  // A comma means at least two linked boxes on this page. This holds only as long as no id
  // contains a comma itself.
  const frames = isText && linked.includes(',') ? linked.split(',') : []
  const full = rests ? fullBoxes(store.page(pageId)) : []
  const arrows = useRef<SVGPathElement>(null)
  const root = useRef<HTMLDivElement>(null)

  // Without a dependency list this runs after every render, since `frames` and `full` may be new
  // arrays each time. The placing function registered before is given up through the returned
  // cleanup, and the new one sees the current boxes.
  useLayoutEffect(() => {
    const place = () => {
      // With no frames the path becomes empty, which also wipes arrows left from an earlier
      // choice.
      drawMark(arrows.current, arrowsBetween(view, frames))
      for (const node of root.current?.children ?? []) {
        const frame = frameOf(view, node.getAttribute('data-text') ?? '')
        if (!frame || !(node instanceof HTMLElement)) continue
        // The handle and the count of one box share this point: the handle hangs to its right, the
        // count to its left.
        const { x, y } = lastCorner(frame)
        node.style.transform = `translate(${x}px, ${y}px)`
      }
    }
    place()
    return view.onFrame(place)
  })

  const add = (lastId: string) => {
    // The id is made up front because both the command and the list handed to `run` need the same
    // one.
    const id = crypto.randomUUID()
    design.commitInteraction()
    design.run(addLinkedBox(store, pageId, lastId, id), [id])
  }
  return (
    <>
      <svg className="absolute inset-0 size-full fill-none stroke-primary/60 stroke-[1.5]" aria-hidden="true">
        <path ref={arrows} strokeDasharray="4 3" />
      </svg>
      <div ref={root}>
        {canLead && (
          <span data-text={chosen.id} className="absolute top-0 left-0">
            <span
              data-handle="link"
              title={t('threads.link', 'Drag to another text box to let the text run on there')}
              className="pointer-events-auto absolute top-2 left-2 flex size-6 cursor-crosshair items-center justify-center rounded-full border bg-card text-muted-foreground shadow-sm hover:text-foreground pointer-coarse:size-9"
            >
              <Link size={12} aria-hidden="true" />
            </span>
          </span>
        )}
        {full.map((element) => (
          <span key={element.id} data-text={element.id} className="absolute top-0 left-0">
            <span
              className={classes(
                'absolute right-0 flex items-center gap-1 whitespace-nowrap',
                // Below the handle by which a chosen box is turned.
                element.id === only ? 'top-11' : 'top-2',
              )}
            >
              <output
                title={t('threads.hidden', 'Words that have no room')}
                aria-label={t('threads.hidden', 'Words that have no room')}
                className="tnum rounded-sm bg-amber px-1.5 py-0.5 text-2xs font-semibold text-frame"
              >
                {`+${wordsIn(element)}`}
              </output>
              {!design.isReadOnly && (
                <button
                  type="button"
                  onClick={() => add(element.id)}
                  className="pointer-events-auto flex items-center gap-1 rounded-sm border bg-card px-1.5 py-0.5 text-2xs shadow-sm hover:bg-muted"
                >
                  <Plus size={12} aria-hidden="true" />
                  {t('threads.add', 'Add a linked box')}
                </button>
              )}
            </span>
          </span>
        ))}
      </div>
    </>
  )
}
