import { Bookmark, Check, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { bookmarksOf, deleteBookmark, goToBookmark, setBookmark } from '~/modules/documents/schema/bookmarks/bookmarks'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { IconButton } from '~/shared/ui/IconButton'
import { Input } from '~/shared/ui/Input'
import { useTextPart } from '~/shared/writing/editor/textState'
import { RibbonPopover } from './RibbonPopover'

/** Gives the place at the caret a name, and leads to those that have one. */
export function BookmarkButton() {
  const { t } = useTranslation('editor')
  return (
    <RibbonPopover icon={Bookmark} label={t('ribbon.bookmark', 'Bookmark')}>
      {(close) => (
        <div className="w-64">
          <BookmarkFields onDone={close} />
        </div>
      )}
    </RibbonPopover>
  )
}

export function BookmarkFields({ onDone }: { onDone: () => void }) {
  const { t } = useTranslation('editor')
  const { editor } = useDocumentEditor()
  const names = useTextPart(editor, ({ doc }) => JSON.stringify(bookmarksOf(doc).map(({ name }) => name)))
  const [name, setName] = useState(() => {
    const { from, to } = editor.state.selection
    return editor.state.doc.textBetween(from, to, ' ').trim().slice(0, 40)
  })
  const add = () => {
    if (!name.trim()) return
    setBookmark(editor, name.trim())
    onDone()
    editor.commands.focus()
  }
  return (
    <>
      <form
        className="flex items-center gap-1"
        onSubmit={(event) => {
          event.preventDefault()
          add()
        }}
      >
        <Input
          size="sm"
          autoFocus
          aria-label={t('bookmark.name', 'Name of the bookmark')}
          placeholder={t('bookmark.placeholder', 'Name this place')}
          maxLength={80}
          value={name}
          onChange={setName}
        />
        <IconButton size="sm" icon={Check} label={t('bookmark.set', 'Set bookmark')} onClick={add} />
      </form>
      <ul className="mt-1 max-h-60 overflow-y-auto empty:hidden">
        {(JSON.parse(names) as string[]).map((one, index) => (
          // oxlint-disable-next-line react/no-array-index-key -- a copied place has the same name
          <li key={`${one} ${index}`} className="flex items-center gap-1">
            <button
              type="button"
              className="ring-inset-focus h-8 min-w-0 flex-1 truncate rounded-md px-2 text-start hover:bg-hover"
              onClick={() => {
                onDone()
                goToBookmark(editor, one)
              }}
            >
              {one}
            </button>
            <IconButton
              size="sm"
              icon={Trash2}
              label={t('bookmark.delete', 'Delete bookmark “{{name}}”', { name: one })}
              onClick={() => deleteBookmark(editor, one)}
            />
          </li>
        ))}
      </ul>
    </>
  )
}
