import { AlarmClock, X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { promptPart } from '~/packages/core/boot/promptPart'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { applyReminderSuggestion, type ReminderSuggestion } from './detectReminderTime'
import { formatReminderLabel } from './formatReminderLabel'

const MomentDialog = promptPart(() => import('~/shared/moments/MomentDialog').then((file) => file.MomentDialog))

type Props = {
  suggestion?: ReminderSuggestion
  /** When the message will come back, once that is chosen. */
  remindAt?: Date
  onChoose: (at: Date | undefined) => void
  onDismiss: () => void
}

/** Offers to bring a message back at the time of which it speaks. */
export function ReminderOffer({ suggestion, remindAt, onChoose, onDismiss }: Props) {
  const { t } = useTranslation('chat')
  const [isOpen, setOpen] = useState(false)
  if (!suggestion && !remindAt) return null
  return (
    <output className="flex items-center gap-2 px-3 pb-2 text-xs text-muted-foreground">
      <AlarmClock size={14} aria-hidden />
      <span className="min-w-0 flex-1 truncate">
        {remindAt
          ? t('reminder.willCome', 'Reminder: {{time}}', { time: formatReminderLabel(remindAt) })
          : t('reminder.offer', '“{{phrase}}”: would you like a reminder?', { phrase: suggestion?.detectedPhrase })}
      </span>
      {!remindAt && (
        <Button size="xs" onClick={() => setOpen(true)}>
          {t('reminder.remind', 'Remind me')}
        </Button>
      )}
      <IconButton
        size="xs"
        icon={X}
        label={remindAt ? t('reminder.remove', 'Remove reminder') : t('reminder.no', 'No reminder')}
        onClick={() => (remindAt ? onChoose(undefined) : onDismiss())}
      />
      {isOpen && suggestion && (
        <MomentDialog
          title={t('reminder.remind', 'Remind me')}
          action={t('reminder.action', 'Set reminder')}
          first={applyReminderSuggestion(suggestion)}
          onChoose={onChoose}
          onClose={() => setOpen(false)}
        />
      )}
    </output>
  )
}
