import type { Editor } from '@tiptap/core'
import {
  Bold,
  Heading2,
  ImagePlus,
  Italic,
  Link2,
  List,
  ListOrdered,
  type LucideIcon,
  Strikethrough,
  Underline,
} from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { chooseFile } from '~/shared/files/chooseFile'
import { IconButton } from '~/shared/ui/IconButton'
import { PopoverAt } from '~/shared/ui/PopoverAt'
import { keepFocus } from '~/shared/writing/keepFocus'
import { LinkField } from './LinkField'
import { useTextPart } from './textState'

type Props = { editor: Editor; onPictures?: (files: File[]) => void }

/** Where the chosen text lies in the window, while some is chosen and nobody is still dragging over it. */
function useChosenPlace(editor: Editor): DOMRect | undefined {
  const [place, setPlace] = useState<DOMRect>()
  const read = useEffectEvent((isPressed: boolean) => {
    const selection = getSelection()
    const isChosen = !isPressed && !editor.state.selection.empty && editor.isFocused && selection?.rangeCount
    setPlace(isChosen ? selection.getRangeAt(0).getBoundingClientRect() : undefined)
  })
  useEffect(() => {
    const listening = new AbortController()
    const { signal } = listening
    let isPressed = false
    const follow = () => read(isPressed)
    const press = (event: PointerEvent) => {
      isPressed = event.type === 'pointerdown' && event.target instanceof Node && editor.view.dom.contains(event.target)
      requestAnimationFrame(follow)
    }
    document.addEventListener('pointerdown', press, { signal })
    document.addEventListener('pointerup', press, { signal })
    document.addEventListener('selectionchange', follow, { signal })
    document.addEventListener('scroll', follow, { signal, capture: true, passive: true })
    return () => listening.abort()
  }, [editor])
  return place
}

/** What can be done with the chosen text, above it. */
export function SelectionToolbar({ editor, onPictures }: Props) {
  const { t } = useTranslation('writing')
  const place = useChosenPlace(editor)
  /** The link is typed into a field of its own, which takes the focus. */
  const [linking, setLinking] = useState<DOMRect>()
  const active = useTextPart(editor, () =>
    ['bold', 'italic', 'underline', 'strike', 'heading', 'bulletList', 'orderedList', 'link']
      .filter((name) => editor.isActive(name))
      .join(' '),
  ).split(' ')
  const tool = (name: string, icon: LucideIcon, label: string, run: () => void, shortcut?: string) => (
    <IconButton
      key={name}
      size="sm"
      icon={icon}
      label={label}
      shortcut={shortcut}
      aria-pressed={active.includes(name)}
      onClick={run}
      {...keepFocus}
    />
  )
  if (linking) {
    return (
      <PopoverAt place={linking} side="top">
        <LinkField editor={editor} onDone={() => setLinking(undefined)} />
      </PopoverAt>
    )
  }
  if (!place) return null
  const text = () => editor.chain().focus()
  return (
    <PopoverAt place={place} side="top">
      {tool('bold', Bold, t('bold', 'Bold'), () => text().toggleBold().run(), '⌘B')}
      {tool('italic', Italic, t('italic', 'Italic'), () => text().toggleItalic().run(), '⌘I')}
      {tool('underline', Underline, t('underline', 'Underline'), () => text().toggleUnderline().run(), '⌘U')}
      {tool('strike', Strikethrough, t('strike', 'Strikethrough'), () => text().toggleStrike().run())}
      {tool('heading', Heading2, t('heading', 'Heading'), () => text().toggleHeading({ level: 2 }).run())}
      {tool('bulletList', List, t('bulletList', 'Bulleted list'), () => text().toggleBulletList().run())}
      {tool('orderedList', ListOrdered, t('numberedList', 'Numbered list'), () => text().toggleOrderedList().run())}
      {tool('link', Link2, t('link', 'Link'), () => setLinking(place))}
      {onPictures &&
        tool('image', ImagePlus, t('picture', 'Picture'), () => chooseFile('image/*', (file) => onPictures([file])))}
    </PopoverAt>
  )
}
