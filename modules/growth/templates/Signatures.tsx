import { wholeName } from '~/packages/core/people/wholeName'
import { Copy } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { copyFormattedText } from '~/packages/core/clipboard/copyTextToClipboard'
import { useUserId } from '~/packages/core/identity/useUserId'
import { buildSenderMergeFields, senderRecord } from '~/packages/core/marketing/senderFields'
import { useProfile } from '~/packages/core/people/useProfile'
import { useWorkspaceBranding } from '~/packages/core/workspace/useWorkspaceBranding'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { jsonObject } from '~/packages/db/jsonObject'
import { renderBrandedTemplate } from '~/shared/documents/renderBrandedTemplate'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { signatureStyles, type SignatureStyle } from './signatureStyles'

/** Mail signatures in the look of the company, to be taken along into any mail program. */
export function Signatures() {
  const { t } = useTranslation('proposals')
  const { branding } = useWorkspaceBranding()
  const { settings } = useWorkspaceSettings()
  const { profile } = useProfile(useUserId())
  const htmlOf = ({ id, html }: SignatureStyle) => {
    const display_name = profile?.display_name || wholeName(profile ?? {}) || profile?.email
    const senderFields = buildSenderMergeFields({ ...profile, display_name })
    const sender = senderRecord(senderFields)
    const company = jsonObject(settings.company_details)
    return renderBrandedTemplate(
      html,
      { branding, company, sender, senderFields, styleId: id },
      { injectBrandStyle: false },
    )
  }
  const copy = async (style: SignatureStyle) => {
    const html = htmlOf(style)
    const isCopied = await copyFormattedText(html, html)
    showToast(
      isCopied
        ? { title: t('signatureCopied', 'Signature HTML copied') }
        : { kind: 'error', title: t('signatureCopyFailed', 'Failed to copy signature') },
    )
  }
  return (
    <ul className="grid gap-5 lg:grid-cols-2">
      {signatureStyles.map((style) => (
        <li key={style.id} className="rounded-lg border bg-card">
          <div className="flex items-center justify-between border-b px-4 py-2.5">
            <h2 className="text-sm font-medium">{t(style.name.key, style.name.english)}</h2>
            <Button size="sm" icon={Copy} onClick={() => void copy(style)}>
              {t('copy', 'Copy')}
            </Button>
          </div>
          {/* The values are escaped where they stand, and the rest is ours. Mail programs show it on white. */}
          <div
            className="min-h-32 overflow-x-auto rounded-b-lg bg-[white] p-5"
            // oxlint-disable-next-line react/no-danger
            dangerouslySetInnerHTML={{ __html: htmlOf(style) }}
          />
        </li>
      ))}
    </ul>
  )
}
