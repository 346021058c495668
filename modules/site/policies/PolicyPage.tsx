/*
 * Shows one policy: a top with its title and description, then its sections in the order given.
 * While the terms are a draft, a label and a note say so.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { PageTop } from '~/modules/site/services/frame/PageTop'
import type { SitePage } from '~/modules/site/services/sitePage'
import { type AgreementSection, isDraft } from '~/modules/site/services/terms/terms'
import { DraftNote } from '~/modules/site/services/terms/DraftNote'
import { TermsSection } from '~/modules/site/services/terms/TermsSection'

type Props = { describe: SitePage['describe']; sections: AgreementSection[] }

/** What everybody who uses the product can read before they do. */
export function PolicyPage({ describe, sections }: Props) {
  const { t } = useTranslation('site')
  // The caller passes the function, not the finished texts, so the title follows the language of
  // the visitor. The sections are marked as English and left to right in any language.
  const { title, description } = describe(t)
  return (
    <>
      <PageTop above={isDraft ? t('pages.enterpriseTerms.draft', 'Draft') : undefined} title={title} text={description}>
        {isDraft && <DraftNote />}
      </PageTop>
      <div className="site-edge border-t bg-card pb-14">
        <div lang="en" dir="ltr" className="max-w-read">
          {sections.map((section) => (
            <TermsSection key={section.id} section={section} />
          ))}
        </div>
      </div>
    </>
  )
}
