/*
 * Binds single keys to the actions for mail that the caller hands in, and holds whether the help
 * for these keys is open. The handlers run as they come, with no state of their own here; only the
 * question mark acts on the state of this hook, which goes back to the caller to show and close
 * the help.
 */
import { useState } from 'react'
import { useShortcut } from '~/shared/ui/useShortcut'

/**
 * A Record over these names makes the caller pass a handler for each of them, so no key is bound
 * to nothing.
 */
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

/** The keys of Mail. None of them acts while somebody types, or together with Ctrl or ⌘. */
export function useMailShortcuts(handlers: Handlers) {
  const [showHelp, setShowHelp] = useState(false)
  useShortcut('J', handlers.next)
  useShortcut('K', handlers.previous)
  useShortcut('O', handlers.open)
  useShortcut('R', handlers.reply)
  useShortcut('A', handlers.replyAll)
  useShortcut('F', handlers.forward)
  useShortcut('E', handlers.archive)
  useShortcut('#', handlers.delete)
  useShortcut('!', handlers.spam)
  useShortcut('S', handlers.star)
  useShortcut('G', handlers.flag)
  useShortcut('U', handlers.toggleRead)
  useShortcut('X', handlers.select)
  useShortcut('C', handlers.compose)
  useShortcut('Escape', handlers.escape)
  useShortcut('?', () => setShowHelp(true))
  return { showHelp, setShowHelp }
}
