import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ContactForm } from '~/modules/site/services/forms/ContactForm'
import { PageTop } from '~/modules/site/services/frame/PageTop'

export function DemoPage() {
  const { t } = useTranslation('site')
  return (
    <>
      <PageTop
        title={t('pages.demo.title', 'See it with one of us')}
        text={t('pages.demo.text', 'Say what you do, and we show you the parts that matter to you.')}
      />
      <div className="site-edge border-t bg-card py-14">
        <ContactForm source="demo" action={t('pages.demo.send', 'Ask for a demo')} />
      </div>
    </>
  )
}
