import { Check, Copy } from 'lucide-react'
import { useState } from 'react'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'

type Props = {
  title: string
  help?: string
  code: string
  /** What the button says, before and after, in place of "Copy code". */
  words?: { copy: string; copied: string }
  onCopied?: (isCopied: boolean) => void
}

/** Lines for somebody's own website. */
export function CodeToCopy({ title, help, code, words, onCopied }: Props) {
  const { t } = useTranslation('forms')
  const [copied, setCopied] = useState('')
  const copy = async () => {
    const isCopied = await copyTextToClipboard(code)
    if (isCopied) setCopied(code)
    if (onCopied) onCopied(isCopied)
    else if (!isCopied) showToast({ kind: 'error', title: t('notCopied', 'Could not copy — select and copy manually') })
  }
  return (
    <section aria-label={title} className="grid min-w-0 gap-2">
      <h3 className="text-sm font-medium">{title}</h3>
      {help && <p className="text-xs text-muted-foreground">{help}</p>}
      <pre
        // Keys reach what a small window hides.
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex
        tabIndex={0}
        className="max-h-40 overflow-auto rounded-md border bg-muted p-3 font-mono text-xs whitespace-pre-wrap break-all"
      >
        {code}
      </pre>
      <div>
        <Button size="sm" icon={copied === code ? Check : Copy} onClick={() => void copy()}>
          {copied === code ? (words?.copied ?? t('copied', 'Copied')) : (words?.copy ?? t('copyCode', 'Copy code'))}
        </Button>
      </div>
    </section>
  )
}
