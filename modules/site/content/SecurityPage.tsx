/*
 * Draws the page that tells visitors in six short points how their data is kept. It holds no state
 * and takes no props: the page top gets a title, a sentence and the start button, and Facts gets
 * the points as pairs of heading and explanation. Texts go through t with a key and an English
 * wording beside it.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { PagePart, PageTop } from '~/modules/site/services/frame/PageTop'
import { StartFree } from '~/modules/site/services/frame/StartFree'
import { Facts } from './Facts'

export function SecurityPage() {
  // With 'site' chosen here the keys below stand without a prefix. pages.tsx asks for the same
  // title and text as 'site:pages.security.title' and 'site:pages.security.text', with the English
  // repeated there, so a change of wording belongs in both.
  const { t } = useTranslation('site')
  return (
    <>
      <PageTop
        title={t('pages.security.title', 'Trusted with your company')}
        text={t('pages.security.text', 'What keeps your data yours, in plain words.')}
      >
        <StartFree />
      </PageTop>
      <PagePart title={t('pages.security.how', 'How it is kept')}>
        <Facts
          of={[
            [
              t('pages.security.rights', 'Rights in the database'),
              t('pages.security.rightsText', 'Each row knows who may read it, whichever page or program asks.'),
            ],
            [
              t('pages.security.signIn', 'Safe sign-in'),
              t('pages.security.signInText', 'Security keys, authenticator apps, and a list of your devices.'),
            ],
            [
              t('pages.security.log', 'A log of changes'),
              t('pages.security.logText', 'See who changed what, and when.'),
            ],
            [
              t('pages.security.passwords', 'Shared passwords'),
              t('pages.security.passwordsText', 'They are locked on your device. We can’t read them.'),
            ],
            [
              t('pages.security.ai', 'AI within your rights'),
              t('pages.security.aiText', 'It sees only what the person who asks may see.'),
            ],
            [
              t('pages.security.site', 'This website'),
              t(
                'pages.security.siteText',
                'It remembers your language and theme in your browser. Only the chat needs to recognize your browser, and it asks first.',
              ),
            ],
          ]}
        />
      </PagePart>
    </>
  )
}
