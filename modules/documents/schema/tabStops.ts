import { Extension } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { Plugin, PluginKey } from '@tiptap/pm/state'
import { Decoration, DecorationSet, type EditorView } from '@tiptap/pm/view'
import type { TabStop } from '~/modules/documents/margins/rulerMoves'
import { finderWhere } from './findNodes'

const stopsOf = ({ attrs }: Node): TabStop[] => attrs.tabStops ?? []
const aligned = finderWhere((node) => node.isTextblock && stopsOf(node).length > 0 && node.textContent.includes('\t'))

/** Where there is no stop any more. */
const usualStep = 48
const least = 4

type Gap = { position: number; width: number }

/** How wide each tab of a line has to be to reach its stop. */
function gapsOf(view: EditorView, block: Node, position: number): Gap[] {
  const element = view.nodeDOM(position)
  const section = element instanceof Element && element.closest('section')
  if (!section) return []
  const scale = section.getBoundingClientRect().width / section.offsetWidth || 1
  const inset = Number.parseFloat(section.style.getPropertyValue('--page-inset')) || 0
  const page = section.getBoundingClientRect().left + inset * scale
  const widthOf = (from: number, to: number) => {
    const range = document.createRange()
    const [start, end] = [view.domAtPos(from), view.domAtPos(to)]
    range.setStart(start.node, start.offset)
    range.setEnd(end.node, end.offset)
    return range.getBoundingClientRect().width / scale
  }
  const stops = stopsOf(block)
    .map((stop) => stop.position * 96)
    .toSorted((one, other) => one - other)
  const gaps: Gap[] = []
  let x = (view.coordsAtPos(position + 1).left - page) / scale
  let written = position + 1
  block.forEach((node, offset) => {
    for (const { index } of node.text?.matchAll(/\t/g) ?? []) {
      const tab = position + 1 + offset + index
      if (tab > written) x += widthOf(written, tab)
      const from = x
      const next = stops.find((stop) => stop > from + least) ?? (Math.floor(x / usualStep) + 1) * usualStep
      gaps.push({ position: tab, width: Math.round((next - x) * 10) / 10 })
      x = next
      written = tab + 1
    }
  })
  return gaps
}

const key = new PluginKey<DecorationSet>('tabStops')

/** Places at which tabs of a paragraph end, counted in inches from the left edge of the page. */
export const TabStops = Extension.create({
  name: 'tabStops',
  addGlobalAttributes: () => [
    {
      types: ['paragraph', 'heading'],
      attributes: {
        tabStops: {
          default: null,
          parseHTML: (element) => {
            const stops = (element.dataset.tabStops ?? '').split(' ').map(Number).filter(Boolean)
            return stops.length > 0 ? stops.map((position) => ({ id: String(position), position })) : null
          },
          renderHTML: ({ tabStops }: { tabStops?: TabStop[] | null }) =>
            tabStops?.length ? { 'data-tab-stops': tabStops.map(({ position }) => position).join(' ') } : {},
        },
      },
    },
  ],
  addProseMirrorPlugins: () => [
    new Plugin<DecorationSet>({
      key,
      state: {
        init: () => DecorationSet.empty,
        apply: (tr, drawn) => tr.getMeta(key) ?? (tr.docChanged ? drawn.map(tr.mapping, tr.doc) : drawn),
      },
      props: { decorations: (state) => key.getState(state) },
      view(view) {
        let frame = 0
        const align = () => {
          frame = 0
          if (view.isDestroyed || view.composing) return
          const { doc, tr } = view.state
          const gaps = aligned(doc).flatMap(({ node, position }) => gapsOf(view, node, position))
          const drawn = key.getState(view.state)?.find() ?? []
          const isSame =
            drawn.length === gaps.length &&
            gaps.every(({ position, width }, at) => drawn[at]?.from === position && drawn[at].spec.width === width)
          if (isSame) return
          const set = DecorationSet.create(
            doc,
            gaps.map(({ position, width }) =>
              Decoration.inline(position, position + 1, { class: 'doc-tab', style: `width: ${width}px` }, { width }),
            ),
          )
          view.dispatch(tr.setMeta(key, set).setMeta('addToHistory', false))
        }
        const schedule = () => void (frame ||= requestAnimationFrame(align))
        schedule()
        return {
          update: (_, before) => {
            if (before.doc !== view.state.doc) schedule()
          },
          destroy: () => cancelAnimationFrame(frame),
        }
      },
    }),
  ],
})
