import { useState } from 'react'
import type { ReminderSuggestion } from './detectReminderTime'

/** Follows what is being written, and keeps the reminder that goes with it. */
export function useReminderOffer() {
  const [suggestion, setSuggestion] = useState<ReminderSuggestion>()
  const [dismissed, setDismissed] = useState('')
  const [remindAt, setRemindAt] = useState<Date>()
  const look = async (text: string) => {
    const { detectReminderTime } = await import('./detectReminderTime')
    setSuggestion(detectReminderTime(text) ?? undefined)
    if (text.trim()) return
    setDismissed('')
    setRemindAt(undefined)
  }
  return {
    look,
    remindAt,
    offer: {
      suggestion: suggestion?.detectedPhrase === dismissed ? undefined : suggestion,
      remindAt,
      onChoose: setRemindAt,
      onDismiss: () => setDismissed(suggestion?.detectedPhrase ?? ''),
    },
  }
}
