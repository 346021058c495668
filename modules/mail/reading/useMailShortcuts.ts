import { useState } from 'react'
import { askedMail } from '~/modules/mail/services/writeMail'
import { useShortcut } from '~/shared/ui/useShortcut'

type Handlers = Record<
  | 'next'
  | 'previous'
  | 'open'
  | 'reply'
  | 'replyAll'
  | 'forward'
  | 'archive'
  | 'delete'
  | 'spam'
  | 'star'
  | 'flag'
  | 'toggleRead'
  | 'select'
  | 'compose'
  | 'escape',
  () => void
>

/** A mail was begun, and its field for the text is still on its way: what is typed is meant for that. */
const isOpeningMail = () =>
  askedMail.get() !== undefined && document.querySelector('[role="dialog"] [contenteditable="true"]') === null

/** The keys of Mail. None of them acts while somebody types, or together with Ctrl or ⌘. */
export function useMailShortcuts(handlers: Handlers) {
  const [showHelp, setShowHelp] = useState(false)
  const when = (act: () => void) => () => isOpeningMail() || act()
  useShortcut('J', when(handlers.next))
  useShortcut('K', when(handlers.previous))
  useShortcut('O', when(handlers.open))
  useShortcut('R', when(handlers.reply))
  useShortcut('A', when(handlers.replyAll))
  useShortcut('F', when(handlers.forward))
  useShortcut('E', when(handlers.archive))
  useShortcut('#', when(handlers.delete))
  useShortcut('!', when(handlers.spam))
  useShortcut('S', when(handlers.star))
  useShortcut('G', when(handlers.flag))
  useShortcut('U', when(handlers.toggleRead))
  useShortcut('X', when(handlers.select))
  useShortcut('C', when(handlers.compose))
  useShortcut('Escape', when(handlers.escape))
  useShortcut('?', () => setShowHelp(true))
  return { showHelp, setShowHelp }
}
