import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Tabs } from '~/shared/ui/Tabs'
import type { TalkKind } from './liveTalks'
import { useLiveCommsFeed } from './useLiveCommsFeed'

const addresses = { chats: '/intelligence/bot', calls: '/intelligence/call', texts: '/intelligence/text' }

/** The ways in which agents talk with customers, with how much goes on there now. */
export function AgentTabs({ value }: { value: keyof typeof addresses }) {
  const { t } = useTranslation('bots')
  const navigate = useNavigate()
  const { talks = [] } = useLiveCommsFeed()
  const count = (kind: TalkKind) => talks.filter((talk) => talk.kind === kind).length || undefined
  return (
    <Tabs
      label={t('nav:agents', 'Agents')}
      tabs={[
        { value: 'chats', label: t('ways.chats', 'Chats'), count: count('chat') },
        { value: 'calls', label: t('ways.calls', 'Calls'), count: count('call') },
        { value: 'texts', label: t('ways.texts', 'SMS'), count: count('sms') },
      ]}
      value={value}
      onChange={(next) => void navigate(addresses[next])}
    />
  )
}
