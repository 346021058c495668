import { mailFile } from '~/modules/newsletters/content/mailFile'
import { mailDocument } from '~/modules/newsletters/content/mailHtml'
import { newsletterOf } from '~/modules/newsletters/content/newsletter'
import { SharedPages } from '~/modules/create/services/builder/visitors/SharedPages'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { languageOf } from '~/packages/core/marketing/designedMail'
import { personalizeText } from '~/packages/core/marketing/personalizeText'
import { buildSenderMergeFields, fillSenderMarkup, fillSenderText } from '~/packages/core/marketing/senderFields'
import type { ShownProject } from '~/shared/nav/feature'

/** Whoever reads a mail by its link is nobody that it was sent to. */
const forAnybody = (text: string) => personalizeText(text, { name: null, email: null, language: languageOf(text) })
const noSender = buildSenderMergeFields()

/** A newsletter with its subject, as its readers will have it. */
export function SharedMail(shown: ShownProject) {
  const { i18n } = useTranslation('sharing')
  const { name } = shown.share.design
  return (
    <SharedPages
      {...shown}
      kind="newsletter"
      contentOf={newsletterOf}
      documentOf={(mail) => forAnybody(fillSenderMarkup(mailDocument(mail, i18n.language), noSender))}
      files={async (mail) => [await mailFile(mail, { name, language: i18n.language })]}
      above={({ facts: { subject, previewText } }) =>
        subject && (
          <div className="shrink-0 border-b bg-card px-4 py-3">
            <p className="mx-auto max-w-160 truncate text-sm">
              <span className="font-semibold">{forAnybody(fillSenderText(subject, noSender))}</span>{' '}
              <span className="text-muted-foreground">{forAnybody(fillSenderText(previewText, noSender))}</span>
            </p>
          </div>
        )
      }
    />
  )
}
