/*
 * Shows a value that can be copied but not edited, with a button that puts it on the clipboard and
 * reports the outcome in a toast.
 */
import { Copy } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { IconButton } from '~/shared/ui/IconButton'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'

/** A value to take over into another system. */
export function SamlValueField({ label, value }: { label: string; value: string }) {
  const { t } = useTranslation('ui-settings')
  // A refused copy arrives as a falsy result and gets its own message. The person can still copy
  // by hand, because focusing the field selects the whole value.
  const copy = async () => {
    if (await copyTextToClipboard(value)) showToast({ title: t('security.saml.copied', 'Copied') })
    else showToast({ kind: 'error', title: t('security.saml.copyFailed', 'Your browser did not allow copying') })
  }
  return (
    <div className="flex items-end gap-2">
      <TextField
        label={label}
        value={value}
        onChange={() => undefined}
        readOnly
        onFocus={(event) => event.target.select()}
      />
      <IconButton icon={Copy} label={t('security.saml.copy', 'Copy')} onClick={() => void copy()} />
    </div>
  )
}
