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
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { chooseFile } from '~/shared/files/chooseFile'
import { IconButton } from '~/shared/ui/IconButton'
import { keepFocus } from '~/shared/writing/keepFocus'
import { useTextPart } from './textState'

type Props = { editor: Editor; onLink: () => void; onPictures?: (files: File[]) => void }

/** How the chosen text looks, as a row of buttons. */
export function TextTools({ editor, onLink, onPictures }: Props) {
  const { t } = useTranslation('writing')
  const active = useTextPart(editor, () =>
    ['bold', 'italic', 'underline', 'strike', 'heading', 'bulletList', 'orderedList', 'link']
      .filter((name) => editor.isActive(name))
      .join(' '),
  ).split(' ')
  const { marks, nodes } = editor.schema
  const tool = (name: string, icon: LucideIcon, label: string, run: () => void, shortcut?: string) =>
    // Some texts cannot hold all of it.
    (name in marks || name in nodes) && (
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
  const text = () => editor.chain().focus()
  return (
    <>
      {tool('bold', Bold, t('bold', 'Bold'), () => text().toggleBold().run(), '⌘B')}
      {tool('italic', Italic, t('italic', 'Italic'), () => text().toggleItalic().run(), '⌘I')}
      {tool('underline', Underline, t('underline', 'Underline'), () => text().toggleUnderline().run(), '⌘U')}
      {tool('strike', Strikethrough, t('strike', 'Strikethrough'), () => text().toggleStrike().run())}
      {tool('heading', Heading2, t('heading', 'Heading'), () => text().toggleHeading({ level: 2 }).run())}
      {tool('bulletList', List, t('bulletList', 'Bulleted list'), () => text().toggleBulletList().run())}
      {tool('orderedList', ListOrdered, t('numberedList', 'Numbered list'), () => text().toggleOrderedList().run())}
      {tool('link', Link2, t('link', 'Link'), onLink)}
      {onPictures &&
        tool('image', ImagePlus, t('picture', 'Image'), () => chooseFile('image/*', (file) => onPictures([file])))}
    </>
  )
}
