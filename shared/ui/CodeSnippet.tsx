import { Check, Copy } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { IconButton } from './IconButton'
import { showToast } from './showToast'

/** Code to be copied, as it is written. */
export function CodeSnippet({ label, code }: { label: string; code: string }) {
  const { t } = useTranslation('common')
  const [isCopied, setCopied] = useState(false)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(timer.current), [])
  const copy = async () => {
    if (!(await copyTextToClipboard(code))) {
      const title = t('forms.apiCopyFailed', 'Could not copy — select and copy manually')
      return showToast({ kind: 'error', title })
    }
    setCopied(true)
    clearTimeout(timer.current)
    timer.current = setTimeout(() => setCopied(false), 2000)
    return showToast({ title: t('forms.apiCopied', 'Copied to clipboard') })
  }
  return (
    <div className="grid min-w-0 gap-1.5">
      <div className="flex items-center justify-between gap-2 text-sm font-medium">
        {label}
        <IconButton
          size="xs"
          icon={isCopied ? Check : Copy}
          label={t('copyNamed', 'Copy {{name}}', { name: label })}
          onClick={() => void copy()}
        />
      </div>
      {/* Scrolled by keys as well. */}
      <pre {...{ tabIndex: 0 }} className="overflow-x-auto rounded-md bg-muted p-3 font-mono text-xs">
        {code}
      </pre>
    </div>
  )
}
