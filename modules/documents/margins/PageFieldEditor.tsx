import { Editor } from '@tiptap/core'
import { UndoRedo } from '@tiptap/extensions'
import { useEffect, useEffectEvent, useState } from 'react'
import { lineNodes, PageFields } from './pageFieldExtension'

type Props = {
  label: string
  value: string
  /** What the page fields say here. */
  values: { [field: string]: string }
  className: string
  /** Begins with the caret. */
  isFirst: boolean
  onChange: (text: string) => void
  /** Told of the part with the caret, for buttons beside it. */
  onEnter: (editor: Editor) => void
}

/** A part of a header or footer, in which page fields show what they say. */
export function PageFieldEditor({ label, value, values, className, isFirst, onChange, onEnter }: Props) {
  const [editor] = useState(() => {
    const made = new Editor({
      element: null,
      injectCSS: false,
      extensions: [...lineNodes, UndoRedo, PageFields],
      content: { type: 'doc', content: [{ type: 'line', content: value ? [{ type: 'text', text: value }] : [] }] },
      editorProps: {
        attributes: { 'aria-label': label, role: 'textbox', class: 'min-h-4 whitespace-pre-wrap outline-none' },
      },
    })
    made.storage.pageFields.values = values
    return made
  })
  const [place] = useState(() => (element: HTMLElement | null) => {
    if (!element) return undefined
    editor.mount(element)
    return () => editor.unmount()
  })
  const tell = useEffectEvent(() => onChange(editor.state.doc.textContent))
  const enter = useEffectEvent(() => onEnter(editor))
  useEffect(() => {
    const written = () => tell()
    const entered = () => enter()
    editor.on('update', written)
    editor.on('focus', entered)
    if (isFirst) editor.commands.focus('end')
    return () => {
      editor.off('update', written)
      editor.off('focus', entered)
    }
  }, [editor, isFirst])
  return <div ref={place} className={className} />
}
