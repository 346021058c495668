import { type EditorState, Plugin, PluginKey } from '@tiptap/pm/state'
import { Decoration, DecorationSet } from '@tiptap/pm/view'
import {
  absolutePositionToRelativePosition,
  relativePositionToAbsolutePosition,
  ySyncPluginKey,
} from '@tiptap/y-tiptap'
import { compareRelativePositions, createRelativePositionFromJSON, type RelativePosition } from 'yjs'
import type { Colleague } from '~/shared/editor/together/Colleagues'
import type { SharedDocument } from '~/shared/editor/together/sharedDocument'

type Caret = { anchor: RelativePosition; head: RelativePosition }
type Present = { user?: Colleague; caret?: Caret | null }

const key = new PluginKey<DecorationSet>('colleagueCarets')

function drawCaret({ name, color }: Colleague): HTMLElement {
  const caret = document.createElement('span')
  caret.className = 'colleague-caret'
  caret.style.setProperty('--colleague', color)
  // Drawn by the style: it is no part of the text.
  caret.dataset.name = name
  return caret
}

/** Where colleagues are in the text, with their names and what they have chosen. It shows one's own place to them, too. */
export function colleagueCarets({
  awareness,
  ydoc,
}: Pick<SharedDocument, 'awareness' | 'ydoc'>): Plugin<DecorationSet> {
  function placeOf(state: EditorState, position: RelativePosition): number | undefined {
    const sync = ySyncPluginKey.getState(state)
    if (!sync) return undefined
    const { binding, type } = sync
    const found = relativePositionToAbsolutePosition(
      ydoc,
      type,
      createRelativePositionFromJSON(position),
      binding.mapping,
    )
    return found === null ? undefined : Math.min(found, state.doc.content.size)
  }
  function draw(state: EditorState): DecorationSet {
    const shown: Decoration[] = []
    for (const [clientId, { user, caret }] of awareness.getStates() as Map<number, Present>) {
      if (clientId === ydoc.clientID || !user || !caret) continue
      const [anchor, head] = [placeOf(state, caret.anchor), placeOf(state, caret.head)]
      if (anchor === undefined || head === undefined) continue
      // Drawn anew with each move: its name fades after a moment.
      const name = `${clientId} ${user.name} ${JSON.stringify(caret.head)}`
      shown.push(Decoration.widget(head, () => drawCaret(user), { key: name, side: 10 }))
      const style = `background-color: color-mix(in srgb, ${user.color} 25%, transparent)`
      if (anchor !== head) shown.push(Decoration.inline(Math.min(anchor, head), Math.max(anchor, head), { style }))
    }
    return DecorationSet.create(state.doc, shown)
  }
  return new Plugin<DecorationSet>({
    key,
    state: {
      init: () => DecorationSet.empty,
      apply: (tr, carets, _before, state) =>
        tr.getMeta(key) || tr.getMeta(ySyncPluginKey) ? draw(state) : carets.map(tr.mapping, tr.doc),
    },
    props: { decorations: (state) => key.getState(state) },
    view(view) {
      let frame = 0
      let drawn = ''
      const follow = () => {
        // One's own caret comes back from the others, too.
        const others = [...(awareness.getStates() as Map<number, Present>)].filter(([id]) => id !== ydoc.clientID)
        const next = JSON.stringify(others.map(([id, { user, caret }]) => [id, user?.name, caret]))
        if (next === drawn) return
        drawn = next
        frame ||= requestAnimationFrame(() => {
          frame = 0
          view.dispatch(view.state.tr.setMeta(key, true))
        })
      }
      let told: Caret | null = null
      const tell = () => {
        const sync = ySyncPluginKey.getState(view.state)
        if (!sync) return
        const { binding, type } = sync
        const { anchor, head } = view.state.selection
        const relative = (place: number) => absolutePositionToRelativePosition(place, type, binding.mapping)
        const next = view.hasFocus() ? { anchor: relative(anchor), head: relative(head) } : null
        const isSame =
          next && told
            ? compareRelativePositions(next.anchor, told.anchor) && compareRelativePositions(next.head, told.head)
            : next === told
        if (isSame) return
        told = next
        awareness.setLocalStateField('caret', next)
      }
      follow()
      awareness.on('change', follow)
      view.dom.addEventListener('focusin', tell)
      view.dom.addEventListener('focusout', tell)
      return {
        update: tell,
        destroy() {
          cancelAnimationFrame(frame)
          awareness.off('change', follow)
          view.dom.removeEventListener('focusin', tell)
          view.dom.removeEventListener('focusout', tell)
        },
      }
    },
  })
}
