import type { Editor } from '@tiptap/core'
import { LinkAddressField } from '~/shared/writing/LinkAddressField'

type Props = { editor: Editor; onDone: () => void }

/** Where the chosen text leads. */
export function LinkField({ editor, onDone }: Props) {
  const present: string = editor.getAttributes('link').href ?? ''
  const text = () => editor.chain().focus().extendMarkRange('link')
  return (
    <LinkAddressField
      present={present}
      onApply={(href, typed) => {
        if (editor.state.selection.empty && !present)
          editor.commands.insertContent({ type: 'text', text: typed, marks: [{ type: 'link', attrs: { href } }] })
        else text().setLink({ href }).run()
        onDone()
      }}
      onRemove={() => {
        text().unsetLink().run()
        onDone()
      }}
      onCancel={() => {
        editor.commands.focus()
        onDone()
      }}
    />
  )
}
