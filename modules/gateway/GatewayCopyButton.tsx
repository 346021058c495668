import { Check, Copy } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useClipboardCopy } from '~/shared/sharing/useClipboardCopy'
import { IconButton } from '~/shared/ui/IconButton'

/** Shows its tick only where the browser has let it copy. */
export function GatewayCopyButton({ text }: { text: string }) {
  const { t } = useTranslation('gateway')
  const { copy, copied } = useClipboardCopy()
  return (
    <IconButton
      size="sm"
      icon={copied ? Check : Copy}
      label={t('i18n.copyToClipboard', 'Copy to clipboard')}
      onClick={() => void copy(text)}
    />
  )
}
