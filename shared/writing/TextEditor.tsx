import { Editor } from '@tiptap/core'
import { closeHistory } from '@tiptap/pm/history'
import type { Transaction } from '@tiptap/pm/state'
import { X } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { showToast } from '~/shared/ui/showToast'
import { isShortcut } from '~/shared/ui/shortcut'
import { SelectionToolbar } from './editor/SelectionToolbar'
import { Picture, textKit } from './editor/textKit'
import { useTextPart } from './editor/textState'
import { FindFields } from './find/FindFields'
import { cleanPastedHtml } from './pastedHtml'
import { CaretSuggestions, type SuggestionSource } from './suggestions/CaretSuggestions'
import { insertSuggestion } from './suggestions/insertSuggestion'
import './writing.css'

type Props = {
  /** What is written here, for screen readers. */
  label: string
  /** Markup; an empty text while nothing is written. Another one than was last told replaces the text. */
  value: string
  onChange: (html: string) => void
  placeholder?: string
  /** What is offered while typing: `usePeopleSuggestions()` for colleagues after "@". */
  suggestions?: SuggestionSource[]
  /** Stores a picture and answers its address, or also how wide it is shown. Without it the text takes none. */
  storePicture?: (file: File) => Promise<string | { src: string; width?: number }>
  isReadOnly?: boolean
  /** The text has only paragraphs with bold and slanted words and links. */
  isPlain?: boolean
  /** Told once, for tools that stand elsewhere. */
  onEditor?: (editor: Editor) => void
}

const withoutForms = {
  heading: false,
  bulletList: false,
  orderedList: false,
  listItem: false,
  listKeymap: false,
  blockquote: false,
  codeBlock: false,
  code: false,
  horizontalRule: false,
  strike: false,
  underline: false,
} as const

const htmlOf = (editor: Editor) => (editor.isEmpty ? '' : editor.getHTML())

/** A field for text with marks, headings, lists, links and pictures. Import it lazily: it brings the text framework. */
export function TextEditor({
  label,
  value,
  onChange,
  placeholder,
  suggestions = [],
  storePicture,
  isReadOnly = false,
  isPlain = false,
  onEditor,
}: Props) {
  const { t } = useTranslation('writing')
  const [isFinding, setFinding] = useState(false)
  const [field, setField] = useState<HTMLElement | null>(null)
  const [editor] = useState(
    () =>
      new Editor({
        element: null,
        extensions: isPlain ? textKit(withoutForms) : [...textKit(), Picture],
        content: value,
        editable: !isReadOnly,
        injectCSS: false,
        editorProps: { transformPastedHTML: cleanPastedHtml },
      }),
  )
  const [place] = useState(() => (node: HTMLElement | null) => {
    if (!node) return undefined
    editor.mount(node)
    setField(editor.view.dom)
    return () => editor.unmount()
  })
  const isEmpty = useTextPart(editor, () => editor.isEmpty)

  const tell = useEffectEvent(() => onChange(htmlOf(editor)))
  const insert = async (files: File[]) => {
    for (const file of files) {
      try {
        // oxlint-disable-next-line no-await-in-loop -- they keep their order
        const stored = await storePicture?.(file)
        const picture = typeof stored === 'string' ? { src: stored } : stored
        if (picture && !editor.isDestroyed) {
          editor.commands.insertContent({ type: 'image', attrs: { ...picture, alt: '' } })
        }
      } catch {
        showToast({ kind: 'error', title: t('pictureFailed', 'Failed to upload image') })
      }
    }
  }
  /** Pictures from the clipboard or dragged in; whatever else there is stays with the framework. */
  const takeFiles = useEffectEvent((event: ClipboardEvent | DragEvent) => {
    const data = event instanceof ClipboardEvent ? event.clipboardData : event.dataTransfer
    const pictures = Array.from(data?.files ?? []).filter(({ type }) => type.startsWith('image/'))
    if (!pictures.length || !storePicture || data?.types.includes('text/html')) return
    event.preventDefault()
    event.stopPropagation()
    void insert(pictures)
  })
  useEffect(() => {
    editor.on('update', tell)
    return () => void editor.off('update', tell)
  }, [editor])
  const tellEditor = useEffectEvent(() => onEditor?.(editor))
  useEffect(() => tellEditor(), [editor])
  useEffect(() => {
    if (value === htmlOf(editor)) return
    // A step of its own: undo brings back the text from before, and nothing that was typed.
    const isAlone = ({ tr }: { tr: Transaction }) => Boolean(closeHistory(tr))
    editor.chain().command(isAlone).setContent(value, { emitUpdate: false }).run()
  }, [editor, value])
  useEffect(() => editor.setEditable(!isReadOnly, false), [editor, isReadOnly])
  useEffect(() => {
    if (!field) return undefined
    const listening = new AbortController()
    const options = { signal: listening.signal, capture: true }
    field.addEventListener('paste', takeFiles, options)
    field.addEventListener('drop', takeFiles, options)
    return () => listening.abort()
  }, [field])
  useEffect(() => {
    const names = { 'aria-label': label, role: 'textbox', 'aria-multiline': 'true' }
    for (const [name, text] of Object.entries(names)) field?.setAttribute(name, text)
  }, [field, label])

  return (
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- the keys belong to the field within
    <div
      className="relative min-w-0"
      onKeyDown={(event) => {
        if (isShortcut(event, '⌘F')) setFinding(true)
        else if (event.key === 'Escape' && isFinding) setFinding(false)
        else return
        event.preventDefault()
        event.stopPropagation()
      }}
    >
      {isFinding && (
        <div className="sticky top-0 z-sticky mb-2 flex items-start gap-2 rounded-md border bg-popover p-3 shadow-sm">
          <div className="min-w-0 flex-1">
            <FindFields editor={editor} />
          </div>
          <IconButton size="sm" icon={X} label={t('find.close', 'Close search')} onClick={() => setFinding(false)} />
        </div>
      )}
      <div className="relative">
        {isEmpty && placeholder && (
          <span aria-hidden className="pointer-events-none absolute inset-x-0 top-0 text-subtle-foreground">
            {placeholder}
          </span>
        )}
        <div ref={place} className="written-text" />
      </div>
      {!isReadOnly && (
        <>
          <SelectionToolbar editor={editor} onPictures={storePicture && ((files) => void insert(files))} />
          <CaretSuggestions
            field={field}
            sources={suggestions}
            onChoose={(...choice) => insertSuggestion(editor, ...choice)}
          />
        </>
      )}
    </div>
  )
}
