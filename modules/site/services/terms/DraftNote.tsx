import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SiteLink } from '~/modules/site/services/SitePlace'

/** As long as nobody has put their name to a text, it says so, and whom to ask. */
export function DraftNote() {
  const { t } = useTranslation('site')
  return (
    <p className="site-text max-w-read">
      {t('pages.enterpriseTerms.draftText', 'This is a draft and not in force yet.')}{' '}
      <SiteLink to="/contact" className="site-link">
        {t('pages.enterpriseTerms.ask', 'Ask us about it')}
      </SiteLink>
    </p>
  )
}
