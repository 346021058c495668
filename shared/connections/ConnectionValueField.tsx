import { Check, Copy } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { IconButton } from '~/shared/ui/IconButton'

type Props = { label: string; value: string; onCopied?: () => void }

/** A value that belongs into another program, ready to be copied. */
export function ConnectionValueField({ label, value, onCopied }: Props) {
  const { t } = useTranslation('common')
  const [isCopied, setCopied] = useState(false)
  useEffect(() => {
    if (!isCopied) return
    const timer = setTimeout(() => setCopied(false), 2000)
    return () => clearTimeout(timer)
  }, [isCopied])
  return (
    <div className="flex min-h-8 items-center gap-3 py-1 text-sm sm:py-0">
      <span className="grid min-w-0 flex-1 gap-x-3 sm:grid-cols-[7rem_1fr] sm:items-center">
        <span className="text-muted-foreground">{label}</span>
        <span className="font-mono text-xs wrap-anywhere">{value}</span>
      </span>
      <IconButton
        size="sm"
        icon={isCopied ? Check : Copy}
        label={t('copyOf', 'Copy {{name}}', { name: label })}
        onClick={(event) => {
          event.stopPropagation()
          void copyTextToClipboard(value).then((isDone) => {
            setCopied(isDone)
            if (isDone) onCopied?.()
          })
        }}
      />
    </div>
  )
}
