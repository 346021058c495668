import { Copy } from 'lucide-react'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showToast } from '~/shared/ui/showToast'

export const shortId = (value: string): string => (value.length > 12 ? `${value.slice(0, 8)}…` : value)

/** An id by its beginning; a click copies all of it. */
export function CopyIdChip({ value, label }: { value: string; label: string }) {
  const { t } = useTranslation('common')
  const copy = async () => {
    const isCopied = await copyTextToClipboard(value)
    showToast(
      isCopied
        ? {
            title: t('audit.copied', 'Copied'),
            text: t('audit.copiedToClipboard', '{{label}} copied to clipboard', { label }),
          }
        : { kind: 'error', title: t('audit.notCopied', 'It could not be copied') },
    )
  }
  return (
    <button
      type="button"
      title={value}
      onClick={() => void copy()}
      className="inline-flex h-6 items-center gap-1 rounded-sm px-1.5 font-mono text-xs text-muted-foreground hover:bg-hover"
    >
      <span className="sr-only">{t('audit.copy', 'Copy {{label}}', { label })} </span>
      {shortId(value)}
      <Copy size={12} aria-hidden />
    </button>
  )
}
