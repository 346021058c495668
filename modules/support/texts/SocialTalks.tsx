import { useQuery } from '@tanstack/react-query'
import { useSearchParams } from 'react-router'
import { ticketsAddress } from '~/shared/tickets/ticket'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Card } from '~/shared/ui/Card'
import { Tag } from '~/shared/ui/Tag'
import { SocialTalkSheet } from './SocialTalkSheet'
import { TalkRow } from './TalkRow'
import { socialTalksQuery, type SocialTalk } from './textsData'

/** Proper names: the same in every language. */
const serviceNames: Record<string, string | undefined> = { instagram: 'Instagram', whatsapp: 'WhatsApp' }

/** What customers write on WhatsApp, Instagram and Messenger, where any of them is connected. */
export function SocialTalks() {
  const { t } = useTranslation('texts')
  const mayRead = useModuleAccess().canAccess('support')
  const { data = [] } = useQuery({ ...socialTalksQuery(useWorkspaceId()), enabled: mayRead })
  const [params, setParams] = useSearchParams()
  const opened = data.find(({ id }) => id === params.get('talk'))
  if (data.length === 0) return null
  const nameOf = ({ customer_name, subject }: SocialTalk) => customer_name || subject
  const close = () =>
    setParams(
      (before) => {
        before.delete('talk')
        return before
      },
      { replace: true },
    )
  return (
    <Card
      title={t('social', 'WhatsApp, Instagram and Messenger')}
      open={{ href: ticketsAddress, label: t('openTickets', 'Open tickets') }}
    >
      <ul className="divide-y border-t">
        {data.map((talk) => (
          <TalkRow
            key={talk.id}
            href={`?talk=${talk.id}`}
            name={nameOf(talk)}
            words={talk.subject}
            at={talk.updated_at}
          >
            <Tag>{serviceNames[talk.channel ?? ''] ?? 'Messenger'}</Tag>
          </TalkRow>
        ))}
      </ul>
      {opened && <SocialTalkSheet key={opened.id} talk={opened} name={nameOf(opened)} onClose={close} />}
    </Card>
  )
}
