import { AtSign, Ellipsis, IndentDecrease, IndentIncrease, Link2, Plus, Redo2, Undo2 } from 'lucide-react'
import { type ReactNode, useEffect, useState } from 'react'
import { createPortal } from 'react-dom'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { useVisibleRoom } from '~/shared/ui/useVisibleRoom'
import { keepFocus } from '~/shared/writing/keepFocus'
import { indent, outdent } from '~/modules/knowledge/wiki/page/blockCommands'
import { blockChoices } from './blockChoices'
import { useBlockEntries } from './BlockHandle'
import { chooseBlock } from './chooseBlock'
import { applyInlineFormat, currentIds, type PageEditor, writingPlace } from './pageEditor'
import { type ChosenText, chosenText, useFormatTools } from './SelectionTools'

type Props = { editor: PageEditor; onLink: (chosen: ChosenText | undefined) => void }

/** On phones all tools stand in one bar, right above the keyboard, while somebody writes. */
export function PhoneTools({ editor, onLink }: Props) {
  const { t } = useTranslation('kb')
  const { page } = editor
  const { keyboard } = useVisibleRoom()
  const formats = useFormatTools()
  const [isWriting, setWriting] = useState(() => writingPlace() !== undefined)
  /** A menu takes the focus: what was written in is kept for it. */
  const [held, setHeld] = useState<string[]>([])
  const entries = useBlockEntries(editor, () => held)
  const [isMenuOpen, setMenuOpen] = useState(false)
  const [place, setPlace] = useState<ReturnType<typeof writingPlace>>()
  useEffect(() => {
    const follow = () =>
      setWriting(document.activeElement?.closest('[data-text]') !== null && writingPlace() !== undefined)
    document.addEventListener('selectionchange', follow)
    document.addEventListener('focusout', follow)
    return () => {
      document.removeEventListener('selectionchange', follow)
      document.removeEventListener('focusout', follow)
    }
  }, [])
  if (!isWriting && !isMenuOpen) return null
  const type = (sign: string) => document.execCommand('insertText', false, sign)
  const open = (isOpen: boolean) => {
    setMenuOpen(isOpen)
    if (isOpen) {
      setHeld(currentIds(editor))
      setPlace(writingPlace())
    } else if (place && !page.caretWish.get() && writingPlace()?.field !== document.activeElement) {
      // One goes on writing, and the keyboard stays.
      page.caretWish.set({ id: place.id, from: place.from, to: place.to })
    }
  }
  const tool = (props: Parameters<typeof IconButton>[0]): ReactNode => (
    <IconButton key={props.label} size="lg" iconSize={20} {...props} {...keepFocus} />
  )
  return createPortal(
    <div
      role="toolbar"
      aria-label={t('wiki.tools', 'Tools')}
      style={{ bottom: keyboard > 0 ? keyboard : 'var(--inset-bottom, 0px)' }}
      className={classes(
        'fixed inset-x-0 z-dock flex items-center gap-0.5 overflow-x-auto border-t bg-background px-1 [scrollbar-width:none]',
        // Without a keyboard on the screen it covers the bar of tabs.
        keyboard > 0 ? 'h-12' : 'h-tabbar',
      )}
    >
      <DropdownMenu
        align="start"
        side="top"
        onOpenChange={open}
        trigger={tool({ icon: Plus, label: t('wiki.blocks', 'Blocks') }) as never}
        entries={blockChoices(t).map(({ value, label, icon }) => ({
          label,
          icon,
          onSelect: () => chooseBlock(editor, held, value),
        }))}
      />
      {formats.map(({ kind, icon, label }) => tool({ icon, label, onClick: () => applyInlineFormat(editor, kind) }))}
      {tool({ icon: Link2, label: t('writing:link', 'Link'), onClick: () => onLink(chosenText()) })}
      {tool({ icon: AtSign, label: t('wiki.mention', 'Mention'), onClick: () => type('@') })}
      {tool({
        icon: IndentIncrease,
        label: t('wiki.indent', 'Indent'),
        onClick: () => indent(page, currentIds(editor)),
      })}
      {tool({
        icon: IndentDecrease,
        label: t('wiki.outdent', 'Outdent'),
        onClick: () => outdent(page, currentIds(editor)),
      })}
      {tool({ icon: Undo2, label: t('common:undo', 'Undo'), onClick: page.undo })}
      {tool({ icon: Redo2, label: t('common:redo', 'Redo'), onClick: page.redo })}
      <DropdownMenu
        align="end"
        side="top"
        onOpenChange={open}
        trigger={tool({ icon: Ellipsis, label: t('wiki.blockMenu', 'This block') }) as never}
        entries={entries}
      />
    </div>,
    document.body,
  )
}
