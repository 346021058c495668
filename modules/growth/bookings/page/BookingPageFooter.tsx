import { useTranslation } from '~/packages/core/languages/useTranslation'
import { buildSettings } from '~/packages/core/buildSettings'

const mark = <img src="/favicon.svg" alt="" width={14} height={14} />

/** Whose page it is made with, and the way to one's own. */
export function BookingPageFooter() {
  const { t } = useTranslation('meet')
  const link = { target: '_blank', rel: 'noopener noreferrer' }
  return (
    <footer className="grid justify-items-center gap-1.5 px-5 py-8 text-center text-xs text-muted-foreground">
      <p className="flex items-center gap-1.5">
        {mark}
        {t('publicMeeting.poweredBy', 'Powered by')}
        <a
          {...link}
          href={`https://${buildSettings.publicSite}/?ref=booking-page`}
          className="font-medium text-foreground hover:underline"
        >
          Zorvex
        </a>
      </p>
      <a {...link} href="/auth/signup?ref=booking-footer" className="flex items-center gap-1.5 hover:text-foreground">
        {mark}
        {t('publicMeeting.createYourOwnPage', 'Create your own booking page — free')}
      </a>
    </footer>
  )
}
