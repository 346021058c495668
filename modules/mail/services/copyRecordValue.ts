import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'

/** Copies a value of a DNS record, and says which. */
export async function copyRecordValue(value: string, label: string): Promise<void> {
  const { t } = translations
  const isCopied = await copyTextToClipboard(value)
  showToast(
    isCopied
      ? {
          title: t('ui-settings:mail.domains.copied', 'Copied!'),
          text: t('ui-settings:mail.domains.copiedToClipboard', '{{label}} copied to clipboard', { label }),
        }
      : { kind: 'error', title: t('ui-settings:mail.domains.notCopied', 'Your browser does not let Zorvex copy this') },
  )
}
