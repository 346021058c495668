import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Plus, Unplug } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ConnectionStatusBadge } from '~/shared/connections/ConnectionStatusBadge'
import { ConnectionValueField } from '~/shared/connections/ConnectionValueField'
import { Accordion } from '~/shared/ui/Accordion'
import { AppIconTile } from '~/shared/ui/AppIconTile'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { SocialChannelDialog } from './SocialChannelDialog'
import {
  callAddress,
  disconnectChannel,
  socialPlatforms,
  supportChannelsQuery,
  type SocialPlatform,
  type SupportChannel,
} from './socialChannels'

/** Accounts on which customers write. */
export function SocialChannels() {
  const { t } = useTranslation('support')
  const channels = useQuery(supportChannelsQuery(useWorkspaceId()))
  const [isAdding, setAdding] = useState(false)
  return (
    <FormSection
      columns={1}
      title={t('social.title', 'WhatsApp, Instagram and Messenger')}
      text={t('social.text', 'What customers write there becomes a ticket, and your reply goes back the same way.')}
    >
      <QueryView query={channels} size="panel">
        {(all) => (
          <>
            {all.length > 0 && (
              <ul className="divide-y border-y">
                {all.map((channel) => (
                  <ChannelRow key={channel.id} channel={channel} />
                ))}
              </ul>
            )}
            <div className="flex items-center gap-3">
              <Button icon={Plus} onClick={() => setAdding(true)}>
                {t('social.connect', 'Connect account')}
              </Button>
              {all.length === 0 && <ConnectionStatusBadge status="" />}
            </div>
          </>
        )}
      </QueryView>
      {isAdding && <SocialChannelDialog onClose={() => setAdding(false)} />}
    </FormSection>
  )
}

function ChannelRow({ channel }: { channel: SupportChannel }) {
  const { t } = useTranslation('support')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const { id, account_id, account_name, hears, integration } = channel
  const title = socialPlatforms[channel.platform as SocialPlatform] ?? channel.platform
  const disconnect = useMutation({
    mutationFn: () => disconnectChannel(workspaceId, id),
    meta: { failureTitle: t('social.notDisconnected', 'The account could not be disconnected') },
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['support-channels'] }),
  })
  const ask = async () => {
    const isSure = await askToConfirm({
      title: t('social.disconnectTitle', 'Disconnect {{name}}?', { name: account_name }),
      text: t(
        'social.disconnectText',
        'Nothing more comes in from there, and open tickets can no longer be answered there.',
      ),
      action: t('social.disconnect', 'Disconnect'),
    })
    if (isSure) disconnect.mutate()
  }
  const lost = t('social.lost', 'The access token can no longer be read. Connect the account again.')
  const problem = integration?.is_active === false ? lost : channel.problem
  return (
    <li aria-label={account_name} className="py-3">
      <div className="flex items-center gap-3">
        <AppIconTile name={title} size={36} />
        <span className="min-w-0 flex-1">
          <span className="flex items-center gap-2 text-sm">
            <span className="truncate font-medium">{account_name}</span>
            <ConnectionStatusBadge status={problem ? 'failed' : 'connected'} />
          </span>
          <span className="mt-0.5 block truncate text-xs text-muted-foreground">{`${title} · ${account_id}`}</span>
        </span>
        <IconButton
          icon={Unplug}
          label={t('social.disconnectNamed', 'Disconnect {{name}}', { name: account_name })}
          loading={disconnect.isPending}
          onClick={() => void ask()}
        />
      </div>
      <div className="ms-12 mt-1">
        {problem && <p className="text-xs text-red-text">{problem}</p>}
        {!hears && (
          <p className="text-xs text-amber-text">
            {t(
              'social.deaf',
              'Messages don’t come in yet, as the app secret is missing. Connect the account again with it.',
            )}
          </p>
        )}
        {hears && (
          <Accordion
            sections={[
              {
                title: t('social.forMeta', 'What to enter at Meta, so that messages come in'),
                content: (
                  <>
                    <ConnectionValueField label={t('social.address', 'Callback URL')} value={callAddress(id)} />
                    <ConnectionValueField label={t('social.check', 'Verify token')} value={id} />
                  </>
                ),
              },
            ]}
          />
        )}
      </div>
    </li>
  )
}
