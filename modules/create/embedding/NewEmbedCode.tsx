import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CodeToCopy } from '~/shared/sharing/CodeToCopy'
import { FormSection } from '~/shared/ui/FormSection'
import { showToast } from '~/shared/ui/showToast'
import { embedAddress, embedSnippet } from './embedCodes'

type Props = { made: { token: string; expires_at: string | null }; name: string }

/** The only time that the secret of a code can be read. */
export function NewEmbedCode({ made: { token, expires_at }, name }: Props) {
  const { t, i18n } = useTranslation('embedding')
  const date =
    expires_at && new Date(expires_at).toLocaleString(i18n.language, { dateStyle: 'medium', timeStyle: 'short' })
  const tell = (copied: string) => (isCopied: boolean) =>
    isCopied ? showToast({ title: copied }) : showToast({ kind: 'error', title: t('failedToCopy', 'Failed to copy') })
  const copied = t('copied', 'Copied!')
  return (
    <FormSection
      columns={1}
      title={t('tokenGenerated', 'Token Generated')}
      text={t('shownOnce', 'Copy it now. It is not shown again.')}
    >
      <p className="text-sm">
        {date ? t('expires', 'Expires: {{date}}', { date }) : t('noExpiration', 'No expiration')}
      </p>
      <CodeToCopy
        title={t('htmlSnippet', 'HTML Snippet')}
        code={embedSnippet(token, name)}
        words={{ copy: t('copySnippet', 'Copy snippet'), copied }}
        onCopied={tell(t('snippetCopied', 'Snippet copied'))}
      />
      <CodeToCopy
        title={t('embedUrl', 'Embed URL')}
        code={embedAddress(token)}
        words={{ copy: t('copyUrl', 'Copy URL'), copied }}
        onCopied={tell(t('urlCopied', 'URL copied'))}
      />
      <CodeToCopy
        title={t('rawToken', 'Raw Token')}
        code={token}
        words={{ copy: t('copyToken', 'Copy token'), copied }}
        onCopied={tell(t('tokenCopied', 'Token copied'))}
      />
    </FormSection>
  )
}
