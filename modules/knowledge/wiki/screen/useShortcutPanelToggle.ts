import { useState } from 'react'
import { useShortcut } from '~/shared/ui/useShortcut'

/** "?" opens the list of keys and closes it again, as long as nobody is writing. */
export function useShortcutPanelToggle() {
  const [open, setOpen] = useState(false)
  useShortcut('?', () => setOpen((isOpen) => !isOpen))
  return { open, setOpen }
}
