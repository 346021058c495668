import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ContactForm } from '~/modules/site/services/forms/ContactForm'
import { PageTop } from '~/modules/site/services/frame/PageTop'

export function ContactPage() {
  const { t } = useTranslation('site')
  return (
    <>
      <PageTop
        title={t('pages.contact.title', 'Write to us')}
        text={t('pages.contact.text', 'A question, a problem or an idea: a person reads it.')}
      />
      <div className="site-edge border-t bg-card py-14">
        <ContactForm source="contact" action={t('pages.contact.send', 'Send message')} />
      </div>
    </>
  )
}
