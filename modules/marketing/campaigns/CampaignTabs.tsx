import { useLocation, useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Tabs } from '~/shared/ui/Tabs'

/** The pages of campaigns side by side. */
export function CampaignTabs() {
  const { t } = useTranslation('marketing')
  const navigate = useNavigate()
  const { pathname } = useLocation()
  const tabs = [
    { value: '/marketing', label: t('campaigns', 'Campaigns') },
    { value: '/marketing/sequences', label: t('tabs.sequences', 'Sequences') },
    { value: '/marketing/templates', label: t('tabs.templates', 'Templates') },
    { value: '/marketing/videos', label: t('tabs.videos', 'Videos') },
    { value: '/marketing/reputation', label: t('tabs.reputation', 'Reputation') },
  ]
  const chosen = tabs.findLast(({ value }) => pathname.startsWith(value))?.value ?? '/marketing'
  return (
    <Tabs
      isPageWide
      label={t('campaigns', 'Campaigns')}
      tabs={tabs}
      value={chosen}
      onChange={(href) => void navigate(href)}
    />
  )
}
