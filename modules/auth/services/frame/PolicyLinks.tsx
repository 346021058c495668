import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { buildSettings } from '~/packages/core/buildSettings'
import { useTranslation } from '~/packages/core/languages/useTranslation'

const look = 'touch-target relative text-muted-foreground hover:text-foreground hover:underline'

/** What everybody can read before they have an account. The website has a document of its own. */
export function PolicyLinks() {
  const { t } = useTranslation('signup')
  // The phone application brings no website along.
  const site = isNativeShell() ? `https://${buildSettings.publicSite}` : ''
  return (
    <>
      <a href={`${site}/terms`} className={look}>
        {t('terms', 'Terms')}
      </a>
      <a href={`${site}/privacy`} className={look}>
        {t('privacyPolicy', 'Privacy policy')}
      </a>
    </>
  )
}
