import { Check, Copy } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { TextField } from '~/shared/ui/TextField'
import { useClipboardCopy } from './useClipboardCopy'

type Props = {
  label: string
  value: string
  /** What the button says where it is no link. */
  action?: string
  disabled?: boolean
}

/** A link with the button that copies it. */
export function CopyField({ label, value, action, disabled }: Props) {
  const { t } = useTranslation('common')
  const { copy, copied, fallback, inputRef } = useClipboardCopy()
  return (
    <div className="flex items-start gap-2">
      <div className="min-w-0 flex-1">
        <TextField
          ref={inputRef}
          label={label}
          hideLabel
          readOnly
          value={value}
          onChange={() => undefined}
          onFocus={(event) => event.target.select()}
          disabled={disabled}
          help={
            fallback
              ? t('sharing.copyByHand', 'Your browser did not allow it. Copy the selected link yourself')
              : undefined
          }
        />
      </div>
      <Button icon={copied ? Check : Copy} disabled={disabled || !value} onClick={() => void copy(value)}>
        {copied ? t('sharing.copied', 'Copied') : (action ?? t('sharing.copyLink', 'Copy link'))}
      </Button>
    </div>
  )
}
