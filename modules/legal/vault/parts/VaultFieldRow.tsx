import { Eye, EyeOff } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { CopySecretButton } from './CopySecretButton'

type Props = {
  label: string
  value: string
  /** Letters of one width, for what is typed sign by sign. */
  isMono?: boolean
  /** Dots stand in its place until somebody wants to see it. */
  isMasked?: boolean
  /** With its lines, as notes have them. */
  isLong?: boolean
  onCopied?: () => void
  children?: ReactNode
}

export function VaultFieldRow({ label, value, isMono, isMasked = false, isLong, onCopied, children }: Props) {
  const { t } = useTranslation('passwords')
  const [isShown, setShown] = useState(!isMasked)
  return (
    <div className="grid gap-1 border-b px-5 py-3 text-sm">
      <div className="text-xs text-muted-foreground">{label}</div>
      <div className={classes('flex min-h-7 gap-1', isLong && isShown ? 'items-start' : 'items-center')}>
        <span
          dir="auto"
          className={classes(
            'min-w-0 flex-1',
            isLong && isShown ? 'wrap-anywhere whitespace-pre-wrap' : 'truncate',
            isMono && isShown && 'font-mono',
          )}
        >
          {isShown ? value : <MaskedText />}
        </span>
        {isMasked && (
          <IconButton
            icon={isShown ? EyeOff : Eye}
            size="sm"
            label={isShown ? t('hide', 'Hide') : t('show', 'Show')}
            onClick={() => setShown(!isShown)}
          />
        )}
        <CopySecretButton
          value={value}
          label={t('copy.field', 'Copy: {{field}}', { field: label })}
          onCopied={onCopied}
        />
      </div>
      {children}
    </div>
  )
}

export function MaskedText() {
  const { t } = useTranslation('passwords')
  return (
    <>
      <span aria-hidden>••••••••••••••••</span>
      <span className="sr-only">{t('hidden', 'Hidden')}</span>
    </>
  )
}
