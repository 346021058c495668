import type { EditorState } from '@tiptap/pm/state'
import { Pencil, Unlink } from 'lucide-react'
import { Suspense, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { MakingDialog } from '~/modules/documents/making/MakingDialog'
import { TextMenu } from '~/modules/documents/menu/TextMenu'
import { ReferenceBubble } from '~/modules/documents/references/ReferenceBubble'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useObservable } from '~/shared/editor/observable'
import { IconButton } from '~/shared/ui/IconButton'
import { PopoverAt } from '~/shared/ui/PopoverAt'
import { LinkField } from '~/shared/writing/editor/LinkField'
import { useTextPart } from '~/shared/writing/editor/textState'
import { useChosenPlace } from '~/shared/writing/editor/useChosenPlace'
import { keepFocus } from '~/shared/writing/keepFocus'
import { CaretSuggestions } from '~/shared/writing/suggestions/CaretSuggestions'
import { insertSuggestion } from '~/shared/writing/suggestions/insertSuggestion'
import { usePeopleSuggestions } from '~/shared/writing/suggestions/usePeopleSuggestions'
import { useTextMentions } from '~/modules/documents/mentions/useTextMentions'
import { OpenSuggestion } from '~/modules/documents/suggestions/OpenSuggestion'
import { useDocumentEditor } from './DocumentEditorContext'
import { EquationField } from './EquationField'

const CitationManagerDialogs = lazyPart(() =>
  import('~/modules/documents/references/CitationManagerDialogs').then((file) => file.CitationManagerDialogs),
)

/** To be drawn after the text. What appears beside the caret while somebody writes: colleagues after "@", and where a link leads. */
export function TextHelpers() {
  const { editor } = useDocumentEditor()
  const dialog = useObservable(editor.storage.references.dialog)
  const people = usePeopleSuggestions()
  const tellMentioned = useTextMentions()
  const [field, setField] = useState<HTMLElement | null>(null)
  // Drawn after the text, which is on the page by then.
  const [follow] = useState(() => (mark: HTMLElement | null) => setField(mark && editor.view.dom))
  return (
    <>
      <span hidden ref={follow} />
      <CaretSuggestions
        field={field}
        sources={[people]}
        onChoose={(option, sign, length) => {
          insertSuggestion(editor, option, sign, length)
          if (sign === '@') tellMentioned(option.value)
        }}
      />
      {field && <LinkBubble />}
      {field && <OpenSuggestion />}
      {field && <TextMenu />}
      {field && <ReferenceBubble />}
      <Suspense>{dialog && <CitationManagerDialogs />}</Suspense>
      {field && <EquationField />}
      <MakingDialog />
    </>
  )
}

/** Where the link with the caret leads. */
function linkAt({ selection: { $from, empty } }: EditorState): string {
  const link = empty && $from.marks().find(({ type }) => type.name === 'link')
  return link ? String(link.attrs.href) : ''
}
const isInLink = (state: EditorState) => linkAt(state) !== ''

function LinkBubble() {
  const { t } = useTranslation('writing')
  const { editor } = useDocumentEditor()
  const href = useTextPart(editor, linkAt)
  const place = useChosenPlace(editor, isInLink)
  const [changing, setChanging] = useState<DOMRect>()
  if (changing) {
    return (
      <PopoverAt place={changing} side="top">
        <LinkField editor={editor} onDone={() => setChanging(undefined)} />
      </PopoverAt>
    )
  }
  if (!place || !href) return null
  return (
    <PopoverAt place={place} side="top">
      <a href={href} target="_blank" rel="noreferrer" className="max-w-60 truncate px-2 underline">
        {href.replace(/^(https?:\/\/|mailto:|tel:)/, '')}
      </a>
      <IconButton
        size="sm"
        icon={Pencil}
        label={t('changeLink', 'Change link')}
        onClick={() => setChanging(place)}
        {...keepFocus}
      />
      <IconButton
        size="sm"
        icon={Unlink}
        label={t('unlink', 'Remove link')}
        onClick={() => editor.chain().focus().extendMarkRange('link').unsetLink().run()}
        {...keepFocus}
      />
    </PopoverAt>
  )
}
