import { useTranslation } from '~/packages/core/languages/useTranslation'
import { dayOf, shortDay } from '~/shared/ui/days'
import { useToday } from '~/shared/ui/useToday'
import { useContactEmailStats } from './useContactEmailStats'

/** How much was written with a contact, and what became of the mails of campaigns. */
export function ContactEmails({ contactId }: { contactId: string }) {
  const { t, i18n } = useTranslation('crm')
  const today = useToday()
  const { totalEmails, totalCampaigns, totalOpened, totalClicked, lastEmailDate } = useContactEmailStats(contactId)
  if (!lastEmailDate) return null
  const day = shortDay(dayOf(new Date(lastEmailDate)), i18n.language, today)
  return (
    <div className="mt-3 text-sm text-muted-foreground">
      <p>
        {t('emails.last', {
          defaultValue_one: '1 email, on {{day}}',
          defaultValue_other: '{{count}} emails, the last on {{day}}',
          count: totalEmails,
          day,
        })}
      </p>
      {totalCampaigns > 0 && (
        <p>
          {t('emails.opened', 'Of campaigns: {{opened}} opened, {{clicked}} clicked', {
            opened: totalOpened,
            clicked: totalClicked,
          })}
        </p>
      )}
    </div>
  )
}
