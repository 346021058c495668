import { Check, Copy } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'

/** Copies a text, and says so for a moment. */
export function CopyButton({ text, label }: { text: string; label?: string }) {
  const { t } = useTranslation('campaignBrief')
  const [isCopied, setCopied] = useState(false)
  const copy = async () => {
    if (!(await copyTextToClipboard(text))) {
      showToast({ kind: 'error', title: t('copyFailed', 'Copy failed') })
      return
    }
    setCopied(true)
    setTimeout(() => setCopied(false), 1500)
  }
  return (
    <Button variant="ghost" size="sm" icon={isCopied ? Check : Copy} onClick={copy}>
      {label ?? (isCopied ? t('copied', 'Copied') : t('copy', 'Copy'))}
    </Button>
  )
}
