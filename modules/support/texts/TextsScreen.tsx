import { useQuery } from '@tanstack/react-query'
import { AgentTabs } from '~/shared/talks/AgentTabs'
import { LiveTalks } from '~/modules/support/services/talks/LiveTalks'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Page } from '~/shared/ui/Page'
import { OpenedThread } from './OpenedThread'
import { SocialTalks } from './SocialTalks'
import { TextNumbers } from './TextNumbers'
import { TextThreads } from './TextThreads'
import { todaysTextsQuery } from './textsData'

/** Who writes to the company's numbers: what goes on, all conversations, and the numbers that the AI answers. */
export function TextsScreen() {
  const { t } = useTranslation('comms')
  return (
    <Page title={t('nav:agents', 'Agents')} width="page">
      <div className="pb-6">
        <AgentTabs value="texts" />
      </div>
      <h2 className="heading text-lg">{t('aiText', 'AI Text')}</h2>
      <p className="mt-1 text-sm text-muted-foreground">
        {t('aiTextDescription', 'AI-powered SMS messaging, conversations, and phone number setup')}
      </p>
      <Today />
      <div className="grid gap-6">
        <LiveTalks />
        <TextThreads />
        <SocialTalks />
        <TextNumbers />
      </div>
      <OpenedThread />
    </Page>
  )
}

function Today() {
  const { t, i18n } = useTranslation('texts')
  const { data } = useQuery(todaysTextsQuery(useWorkspaceId()))
  const figures = [
    [t('today.total', 'SMS today'), data?.total],
    [t('today.byAi', 'Written by AI'), data?.aiHandled],
    [t('today.in', 'Received'), data?.inbound],
    [t('today.out', 'Sent'), data?.outbound],
  ] as const
  return (
    <dl className="flex flex-wrap gap-x-12 gap-y-3 py-6">
      {figures.map(([label, value]) => (
        <div key={label}>
          <dt className="text-xs text-muted-foreground">{label}</dt>
          <dd className="heading tnum mt-0.5 text-2xl">{value?.toLocaleString(i18n.language) ?? '–'}</dd>
        </div>
      ))}
    </dl>
  )
}
