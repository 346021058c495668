import type { Editor } from '@tiptap/core'
import { type ReactNode, useState } from 'react'
import { PopoverAt } from '~/shared/ui/PopoverAt'
import { LinkField } from './LinkField'
import { TextTools } from './TextTools'
import { useChosenPlace } from './useChosenPlace'

type Props = { editor: Editor; onPictures?: (files: File[]) => void; /** Further buttons. */ children?: ReactNode }

/** What can be done with the chosen text, above it. */
export function SelectionToolbar({ editor, onPictures, children }: Props) {
  const place = useChosenPlace(editor)
  /** The link is typed into a field of its own, which takes the focus. */
  const [linking, setLinking] = useState<DOMRect>()
  if (linking) {
    return (
      <PopoverAt place={linking} side="top">
        <LinkField editor={editor} onDone={() => setLinking(undefined)} />
      </PopoverAt>
    )
  }
  if (!place) return null
  return (
    <PopoverAt place={place} side="top">
      <TextTools editor={editor} onLink={() => setLinking(place)} onPictures={onPictures} />
      {children}
    </PopoverAt>
  )
}
