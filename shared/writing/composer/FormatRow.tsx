import type { Editor } from '@tiptap/core'
import { LinkField } from '~/shared/writing/editor/LinkField'
import { TextTools } from '~/shared/writing/editor/TextTools'

type Props = {
  editor: Editor
  isOpen: boolean
  isLinking: boolean
  onLinking: (isLinking: boolean) => void
}

/** Above the foot of the composer: how the text looks, and where its links lead. */
export function FormatRow({ editor, isOpen, isLinking, onLinking }: Props) {
  if (!isOpen && !isLinking) return null
  return (
    <div className="flex shrink-0 flex-wrap items-center gap-0.5 border-t px-3 py-1.5">
      {isLinking ? (
        <LinkField editor={editor} onDone={() => onLinking(false)} />
      ) : (
        <TextTools editor={editor} onLink={() => onLinking(true)} />
      )}
    </div>
  )
}
