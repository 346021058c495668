import { useTranslation } from '~/packages/core/languages/useTranslation'
import { PagePart, PageTop } from '~/modules/site/services/frame/PageTop'
import { StartFree } from '~/modules/site/services/frame/StartFree'
import { Facts } from './Facts'

export function IntegrationsPage() {
  const { t } = useTranslation('site')
  return (
    <>
      <PageTop
        title={t('integrations.title', 'Keep what works for you')}
        text={t('integrations.text', 'Mail, files, banks and payments come in from the services that you have.')}
      >
        <StartFree />
      </PageTop>
      <PagePart title={t('integrations.what', 'What can be connected')}>
        <Facts
          of={[
            [
              t('integrations.mail', 'Mail and calendars'),
              t(
                'integrations.mailText',
                'Go on with your address, and see your appointments beside those of the team.',
              ),
            ],
            [
              t('integrations.files', 'Drives and wikis'),
              t('integrations.filesText', 'Bring files and pages over, or search them where they are.'),
            ],
            [
              t('integrations.payments', 'Payments'),
              t('integrations.paymentsText', 'Customers pay invoices by card, to your own account.'),
            ],
            [
              t('integrations.networks', 'Social networks and ads'),
              t('integrations.networksText', 'Posts go out from here, and ads are planned for several networks.'),
            ],
            [
              t('integrations.assistants', 'AI assistants'),
              t('integrations.assistantsText', 'Let yours look things up here, with your rights and no others.'),
            ],
            [
              t('integrations.own', 'Your own programs'),
              t('integrations.ownText', 'They read and write with keys that you can revoke at any time.'),
            ],
          ]}
        />
      </PagePart>
    </>
  )
}
