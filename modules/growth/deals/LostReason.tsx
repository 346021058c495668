import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Popover } from '~/shared/ui/Popover'
import { TextField } from '~/shared/ui/TextField'

type Props = {
  /** Closed without an answer, the deal stays where it was. */
  onClose: () => void
  onLose: (reason: string | null) => void
  align?: 'start' | 'end'
}

/** Asks why a deal was lost, beside the place where it was put away. */
export function LostReason({ onClose, onLose, align = 'end' }: Props) {
  const { t } = useTranslation('crm')
  const [reason, setReason] = useState('')
  const label = t('deals.whyLost', 'Why was this deal lost?')
  return (
    <Popover
      isOpen
      onOpenChange={(isOpen) => !isOpen && onClose()}
      align={align}
      label={label}
      trigger={<span aria-hidden className="pointer-events-none block" />}
    >
      <form
        className="grid gap-4"
        onSubmit={(event) => {
          event.preventDefault()
          onLose(reason.trim() || null)
        }}
      >
        <TextField label={label} value={reason} onChange={setReason} autoComplete="off" autoFocus />
        <div className="flex justify-end gap-2">
          <Button variant="ghost" onClick={onClose}>
            {t('common:cancel', 'Cancel')}
          </Button>
          <Button type="submit" variant="primary">
            {t('deals.markLost', 'Mark as lost')}
          </Button>
        </div>
      </form>
    </Popover>
  )
}
