import { Check, Copy } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useClipboardCopy } from '~/shared/sharing/useClipboardCopy'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'

/** Copies a caption, to be pasted into a network. */
export function CopyButton({ text, label }: { text: string; label?: string }) {
  const { t } = useTranslation('glinto')
  const { copy, copied } = useClipboardCopy()
  const press = async () => {
    if (!(await copy(text))) showToast({ kind: 'error', title: t('copyFailed', 'The browser does not let us copy') })
  }
  return (
    <Button size="sm" icon={copied ? Check : Copy} onClick={() => void press()}>
      {copied ? t('copied', 'Copied') : (label ?? t('copyCaption', 'Copy caption'))}
    </Button>
  )
}
