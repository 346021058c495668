import { type EditorState, NodeSelection } from '@tiptap/pm/state'
import { List, Pencil } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { IconButton } from '~/shared/ui/IconButton'
import { PopoverAt } from '~/shared/ui/PopoverAt'
import { useTextPart } from '~/shared/writing/editor/textState'
import { useChosenPlace } from '~/shared/writing/editor/useChosenPlace'
import { keepFocus } from '~/shared/writing/keepFocus'

/** The chosen citation or table of figures. */
const chosenIn = ({ selection }: EditorState) =>
  selection instanceof NodeSelection && ['citation', 'tableOfFigures'].includes(selection.node.type.name)
    ? selection.node
    : undefined
const isChosen = (state: EditorState) => chosenIn(state) !== undefined

/** What can be changed of the chosen citation or table of figures. */
export function ReferenceBubble() {
  const { t } = useTranslation('editor')
  const { editor, references } = useDocumentEditor()
  const node = useTextPart(editor, chosenIn)
  const place = useChosenPlace(editor, isChosen)
  const { dialog } = editor.storage.references
  if (!node || !place) return null
  if (node.type.name === 'tableOfFigures') {
    return (
      <PopoverAt place={place} side="top">
        <IconButton
          size="sm"
          icon={List}
          label={t('caption.changeTable', 'Change table of figures')}
          onClick={() => dialog.set({ kind: 'tableOfFigures', blockId: String(node.attrs.blockId) })}
          {...keepFocus}
        />
      </PopoverAt>
    )
  }
  const tag = String(node.attrs.tag)
  const source = references.get().sources.find((one) => one.tag === tag)
  return (
    <PopoverAt place={place} side="top">
      <span className="max-w-60 truncate px-2">
        {source ? source.title || tag : t('citations.noSource', 'Its source is no longer in this document')}
      </span>
      <IconButton
        size="sm"
        icon={Pencil}
        label={t('citations.options', 'Change citation')}
        onClick={() => dialog.set({ kind: 'editCitation', tag, pos: editor.state.selection.from, options: node.attrs })}
        {...keepFocus}
      />
    </PopoverAt>
  )
}
