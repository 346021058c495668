import type { Editor } from '@tiptap/core'
import { isInTable } from '@tiptap/pm/tables'
import { ClipboardPaste, ClipboardType, Copy, Image, Link2, Scissors, Table } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCommentAction } from '~/modules/documents/comments/useCommentAction'
import { changePicture, choosePictures, pictureAt, wraps } from '~/modules/documents/ribbon/pictureActions'
import { deletions, insertions, merging } from '~/modules/documents/ribbon/tableActions'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { useOpenSuggestion } from '~/modules/documents/suggestions/useOpenSuggestion'
import { useInsertPictures } from '~/modules/documents/screen/useInsertPictures'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { IconButton } from '~/shared/ui/IconButton'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { SelectionToolbar } from '~/shared/writing/editor/SelectionToolbar'
import { keepFocus } from '~/shared/writing/keepFocus'
import { PopoverAt } from '~/shared/ui/PopoverAt'
import { showToast } from '~/shared/ui/showToast'
import { LinkField } from '~/shared/writing/editor/LinkField'
import { correctionsFor } from '~/packages/core/languages/commonSlips'
import { pasteFromMenu } from './pasteFromMenu'
import { selectWordAtCaret, type Word, wordAtPoint } from './words'

type Opened = { x: number; y: number; word: Word | undefined }

/** Whether tools stand beside the chosen text: on phones they are above the keyboard, and the card of a suggestion may need their place. */
function useToolsBeside(editor: Editor): boolean {
  const isWide = useMatchMedia('(min-width: 48rem)')
  const suggestion = useOpenSuggestion(editor)
  return isWide && !suggestion
}

const CommentButton = () => <IconButton {...useCommentAction()} {...keepFocus} size="sm" />

/** What can be done at the place of a right click in the text. */
export function TextMenu() {
  const { t } = useTranslation('editor')
  const { editor, view } = useDocumentEditor()
  const insertPictures = useInsertPictures()
  const [opened, setOpened] = useState<Opened>()
  const [linking, setLinking] = useState<DOMRect>()
  const close = () => setOpened(undefined)
  const hasTools = useToolsBeside(editor)

  const open = useEffectEvent((event: MouseEvent) => {
    // Whoever wants the browser's own menu holds a key.
    if (event.ctrlKey || event.metaKey) return
    // Fields and the long press of a finger have menus of their own.
    const isField = event.target instanceof HTMLInputElement
    if (isField || (event instanceof PointerEvent && event.pointerType === 'touch')) return
    event.preventDefault()
    const { clientX: x, clientY: y } = event
    const at = editor.view.posAtCoords({ left: x, top: y })?.pos
    const { from, to, empty } = editor.state.selection
    const isOnChosen = !empty && at !== undefined && at >= from && at <= to
    if (at !== undefined && !isOnChosen && !pictureAt(editor.state)) editor.commands.setTextSelection(at)
    setOpened({ x, y, word: wordAtPoint(editor, x, y) })
  })
  useEffect(() => {
    const { dom } = editor.view
    dom.addEventListener('contextmenu', open)
    return () => dom.removeEventListener('contextmenu', open)
  }, [editor])
  useEffect(() => {
    if (!opened) return undefined
    document.addEventListener('scroll', close, { capture: true, passive: true })
    return () => document.removeEventListener('scroll', close, { capture: true })
  }, [opened])

  if (linking) {
    return (
      <PopoverAt place={linking} side="top">
        <LinkField editor={editor} onDone={() => setLinking(undefined)} />
      </PopoverAt>
    )
  }
  const paste = async (isPlain: boolean) => {
    if (await pasteFromMenu(editor, isPlain)) return
    showToast({
      kind: 'info',
      title: t('contextMenu.pasteHint', 'Use Ctrl+V to paste'),
      text: t('contextMenu.pasteHintDescription', 'Clipboard access is not available in this environment.'),
      duration: 3000,
    })
  }
  const ways = [
    { icon: ClipboardPaste, label: t('contextMenu.paste', 'Paste'), shortcut: '⌘V', isPlain: false },
    {
      icon: ClipboardType,
      label: t('contextMenu.pastePlain', 'Paste as plain text'),
      shortcut: '⌘⇧V',
      isPlain: true,
    },
  ]
  if (!opened) {
    if (!hasTools) return null
    return (
      <SelectionToolbar editor={editor}>
        <CommentButton />
        {ways.map(({ isPlain, ...way }) => (
          <IconButton key={way.label} {...way} {...keepFocus} size="sm" onClick={() => void paste(isPlain)} />
        ))}
      </SelectionToolbar>
    )
  }
  const { x, y, word } = opened

  /** As its key does: the text itself says what is copied. */
  const byKey = (command: 'cut' | 'copy') => () => {
    editor.view.focus()
    document.execCommand(command)
  }
  const { state } = editor
  const isChosen = !state.selection.empty
  const entries: MenuEntry[] = [
    ...(word ? correctionsFor(word.word, view.get().language || document.documentElement.lang) : []).map((meant) => ({
      label: meant,
      onSelect: () => void editor.chain().focus().insertContentAt(word!, meant).run(),
    })),
    'line',
    { icon: Scissors, label: t('contextMenu.cut', 'Cut'), shortcut: '⌘X', disabled: !isChosen, onSelect: byKey('cut') },
    { icon: Copy, label: t('contextMenu.copy', 'Copy'), shortcut: '⌘C', disabled: !isChosen, onSelect: byKey('copy') },
    ...ways.map(({ isPlain, ...way }) => ({ ...way, onSelect: () => void paste(isPlain) })),
    'line',
    pictureAt(state)
      ? {
          icon: Image,
          label: t('ribbon.tab.picture', 'Image'),
          entries: wraps.map(({ wrap, icon, label }) => ({
            icon,
            label: t(label.key, label.english),
            onSelect: () => changePicture(editor, { dataWrap: wrap }),
          })),
        }
      : {
          icon: Link2,
          label: t('ribbon.link', 'Link'),
          onSelect: () => {
            selectWordAtCaret(editor)
            setLinking(new DOMRect(x, y, 0, 0))
          },
        },
    isInTable(state) && {
      icon: Table,
      label: t('ribbon.tab.table', 'Table'),
      entries: [...insertions, 'line' as const, ...merging, 'line' as const, ...deletions].map((action) =>
        action === 'line'
          ? action
          : {
              icon: action.icon,
              label: t(action.label.key, action.label.english),
              disabled: !action.run(editor.can().chain()).run(),
              onSelect: () => void action.run(editor.chain().focus()).run(),
            },
      ),
    },
    {
      icon: Image,
      label: t('contextMenu.insertImage', 'Insert image'),
      onSelect: () => choosePictures(insertPictures),
    },
  ]
  return (
    <DropdownMenu
      key={`${x} ${y}`}
      isOpen
      align="start"
      onOpenChange={(isOpen) => {
        if (isOpen) return
        close()
        // What an entry has opened keeps the focus.
        if (!document.activeElement?.matches('input')) editor.view.focus()
      }}
      trigger={
        <button
          type="button"
          aria-label={t('contextMenu.label', 'At this place')}
          className="fixed size-0"
          style={{ left: x, top: y }}
        />
      }
      entries={entries}
    />
  )
}
