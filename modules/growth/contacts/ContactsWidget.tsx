import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCrmCounts } from '~/modules/growth/services/useCrmCounts'
import type { PartProps } from '~/shared/nav/feature'
import { Card } from '~/shared/ui/Card'
import { CardFigure } from '~/shared/ui/CardFigure'

/** How many people the workspace knows, and from how many companies. */
export function ContactsWidget({ size = 'small' }: PartProps) {
  const { t, i18n } = useTranslation('crm')
  const { contacts, companies = 0 } = useCrmCounts() ?? {}
  const title = t('contacts.title', 'Contacts')
  return (
    <Card title={title} open={{ href: '/customers/contacts', label: t('widgets.open', 'Open {{title}}', { title }) }}>
      <CardFigure
        href="/customers/contacts"
        value={contacts?.toLocaleString(i18n.language)}
        label={t('i18n.totalContacts', 'Total contacts')}
        note={
          size !== 'small' && companies > 0
            ? t('widgets.companies', {
                defaultValue_one: '{{number}} company',
                defaultValue_other: '{{number}} companies',
                count: companies,
                number: companies.toLocaleString(i18n.language),
              })
            : undefined
        }
      />
    </Card>
  )
}
