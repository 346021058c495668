import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Page } from '~/shared/ui/Page'

export function HomeScreen() {
  const { t, i18n } = useTranslation('home')
  const [today] = useState(() => new Date())
  const day = new Intl.DateTimeFormat(i18n.language, { weekday: 'long', day: 'numeric', month: 'long' })
  return (
    <Page title={t('title', 'Today')} width="page">
      <p className="text-sm text-muted-foreground">{day.format(today)}</p>
    </Page>
  )
}
