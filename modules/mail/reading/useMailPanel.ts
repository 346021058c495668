import { useState } from 'react'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { usePersistedState } from '~/shared/ui/usePersistedState'

type Choices = { own?: boolean; shared?: boolean }
const noChoices: Choices = {}

/**
 * Whether the panel beside the reader is open, as the person left it: at first only where several people share the mail. Where it
 * has no room of its own it is a sheet, which opens when somebody asks for it.
 */
export function useMailPanel(isTogether: boolean) {
  const isBeside = useMatchMedia('(min-width: 80rem)')
  const [choices, keep] = usePersistedState('zorvex:mail-panel', noChoices)
  const [isSheetOpen, setSheetOpen] = useState(false)
  const kind = isTogether ? 'shared' : 'own'
  const isOpen = isBeside ? (choices[kind] ?? isTogether) : isSheetOpen
  return {
    isBeside,
    isOpen,
    toggle: () => (isBeside ? keep({ ...choices, [kind]: !isOpen }) : setSheetOpen(!isOpen)),
  }
}

export type MailPanelState = ReturnType<typeof useMailPanel>
