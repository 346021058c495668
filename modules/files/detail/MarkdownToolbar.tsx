import { Bold, Italic, Link, List, type LucideIcon } from 'lucide-react'
import type { RefObject } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { keepFocus } from '~/shared/writing/keepFocus'

type Props = { value: string; onChange: (value: string) => void; field: RefObject<HTMLElement | null> }
type Mark = { icon: LucideIcon; label: string; before: string; after: string; placeholder: string }

/** What a button adds to a text in which nothing is chosen. */
export function withMark(value: string, { before, after, placeholder }: Omit<Mark, 'icon' | 'label'>): string {
  return `${value}${value && !value.endsWith('\n') ? '\n' : ''}${before}${placeholder}${after}`
}

/** Marks for a comment. Pressing one leaves the text where it is, and the browser's undo takes it back. */
export function MarkdownToolbar({ value, onChange, field }: Props) {
  const { t } = useTranslation('studio')
  const marks: Mark[] = [
    {
      icon: Bold,
      label: t('markdownToolbar.bold', 'Bold'),
      before: '**',
      after: '**',
      placeholder: t('markdownToolbar.boldText', 'bold text'),
    },
    {
      icon: Italic,
      label: t('markdownToolbar.italic', 'Italic'),
      before: '*',
      after: '*',
      placeholder: t('markdownToolbar.italicText', 'italic text'),
    },
    {
      icon: List,
      label: t('markdownToolbar.list', 'List'),
      before: '\n- ',
      after: '',
      placeholder: t('markdownToolbar.item', 'item'),
    },
    {
      icon: Link,
      label: t('markdownToolbar.link', 'Link'),
      before: '[',
      after: '](url)',
      placeholder: t('markdownToolbar.linkText', 'link text'),
    },
  ]
  const apply = (mark: Mark) => {
    const selection = getSelection()
    if (!selection?.anchorNode || !field.current?.contains(selection.anchorNode)) return onChange(withMark(value, mark))
    field.current.focus()
    // The one way that the browser's own undo knows of.
    const chosen = selection.toString()
    document.execCommand('insertText', false, `${mark.before}${chosen || mark.placeholder}${mark.after}`)
    if (chosen) return
    // What is typed next takes the place of the placeholder.
    for (const _ of mark.after) selection.modify('move', 'backward', 'character')
    for (const _ of mark.placeholder) selection.modify('extend', 'backward', 'character')
  }
  return marks.map((mark) => (
    <IconButton
      key={mark.label}
      {...keepFocus}
      icon={mark.icon}
      size="sm"
      label={mark.label}
      onClick={() => apply(mark)}
    />
  ))
}
