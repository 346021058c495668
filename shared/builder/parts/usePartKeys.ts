import type { Component, Editor } from 'grapesjs'
import { moveAmongSiblings } from '~/shared/builder/stage/toolbar'
import type { EditorKey } from '~/shared/editor/frame/useEditorKeys'
import { usePageEditor } from '~/shared/builder/pageEditor'

/** The keys for the chosen part of a page. */
export function usePartKeys(): EditorKey[] {
  const { pages, view } = usePageEditor()
  /** A key without anything to act on stays with the browser. */
  const withPart = (act: (builder: Editor, part: Component) => unknown) => () => {
    const [builder, part] = [pages.builder.get(), pages.selected.get()]
    // While somebody writes, the keys belong to the text.
    if (!builder || !part || part.is('wrapper') || builder.getModel().isEditing()) return false
    return act(builder, part) !== false
  }
  const command = (name: string) => withPart((builder) => void builder.runCommand(name))
  const move = (by: -1 | 1) => withPart((_, part) => moveAmongSiblings(part, by))
  const isAlt = (key: string) => (press: KeyboardEvent) => press.altKey && press.key === key
  return [
    { keys: isAlt('ArrowUp'), run: move(-1) },
    { keys: isAlt('ArrowDown'), run: move(1) },
    { keys: 'Delete', run: command('core:component-delete') },
    { keys: 'Backspace', run: command('core:component-delete') },
    { keys: '⌘D', run: command('tlb-clone') },
    {
      // The first press ends writing, the next ones lead outwards.
      keys: 'Escape',
      isAlways: true,
      run() {
        const text = pages.builder.get()?.getEditing()?.getView()
        if (!text || !('disableEditing' in text) || typeof text.disableEditing !== 'function') return false
        text.disableEditing()
        return true
      },
    },
    {
      keys: 'Escape',
      run: withPart((builder, part) => {
        const above = part.parent()
        builder.select(above && !above.is('wrapper') ? above : undefined)
      }),
    },
    { keys: '⌘0', run: () => view.zoom.set(undefined) },
  ]
}
