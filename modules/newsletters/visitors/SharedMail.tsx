import { mailFile } from '~/modules/newsletters/content/mailFile'
import { mailDocument } from '~/modules/newsletters/content/mailHtml'
import { newsletterOf } from '~/modules/newsletters/content/newsletter'
import { SharedPages } from '~/modules/websites/services/visitors/SharedPages'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ShownProject } from '~/shared/nav/feature'

/** A newsletter with its subject, as its readers will have it. */
export function SharedMail(shown: ShownProject) {
  const { i18n } = useTranslation('sharing')
  const { name } = shown.share.design
  return (
    <SharedPages
      {...shown}
      kind="newsletter"
      contentOf={newsletterOf}
      documentOf={(mail) => mailDocument(mail, i18n.language)}
      files={async (mail) => [await mailFile(mail, { name, language: i18n.language })]}
      above={({ facts: { subject, previewText } }) =>
        subject && (
          <div className="shrink-0 border-b bg-card px-4 py-3">
            <p className="mx-auto max-w-160 truncate text-sm">
              <span className="font-semibold">{subject}</span>{' '}
              <span className="text-muted-foreground">{previewText}</span>
            </p>
          </div>
        )
      }
    />
  )
}
