import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { errorMessageOf } from '~/packages/db/backendError'
import { Dialog } from '~/shared/ui/Dialog'
import { PasswordField } from '~/shared/ui/PasswordField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { TextField } from '~/shared/ui/TextField'
import { connectChannel, socialPlatforms, type ChannelConnection, type SocialPlatform } from './socialChannels'

const empty = { account_id: '', account_name: '', access_token: '', webhook_secret: '' }

/** Connects an account with what its owner copies from Meta. */
export function SocialChannelDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('support')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const [platform, setPlatform] = useState<SocialPlatform>('whatsapp')
  const [typed, setTyped] = useState(empty)
  const [isTried, setTried] = useState(false)
  const connect = useMutation({
    mutationFn: (connection: ChannelConnection) => connectChannel(workspaceId, connection),
    meta: { tellsFailure: true },
    onSuccess: async () => {
      await queryClient.invalidateQueries({ queryKey: ['support-channels'] })
      onClose()
    },
  })
  const [account_id, account_name, access_token, webhook_secret] = [
    typed.account_id.trim(),
    typed.account_name.trim(),
    typed.access_token.trim(),
    typed.webhook_secret.trim(),
  ]
  const isWhole = account_id && account_name && access_token
  const save = () => {
    setTried(true)
    if (!isWhole) return
    const metadata: Record<string, string> = platform === 'whatsapp' ? { phone_number_id: account_id } : {}
    const secret = webhook_secret && { webhook_secret }
    connect.mutate({ platform, account_id, account_name, access_token, ...secret, metadata })
  }
  const field = (name: keyof typeof empty) => ({
    value: typed[name],
    autoComplete: 'off',
    onChange: (value: string) => {
      connect.reset()
      setTyped((now) => ({ ...now, [name]: value }))
    },
  })
  return (
    <Dialog
      title={t('social.connect', 'Connect account')}
      onClose={onClose}
      action={{ label: t('social.connect', 'Connect account'), loading: connect.isPending, onClick: save }}
    >
      <div className="grid gap-4">
        <SegmentedRadioGroup
          label={t('social.service', 'Service')}
          options={Object.entries(socialPlatforms).map(([value, label]) => ({ value: value as SocialPlatform, label }))}
          value={platform}
          onChange={(next) => {
            connect.reset()
            setPlatform(next)
          }}
        />
        <TextField
          label={
            platform === 'whatsapp'
              ? t('social.phoneId', 'Id of the phone number')
              : t('social.accountId', 'Account id')
          }
          help={t('social.accountIdHelp', 'As Meta shows it beside the account, not the number or name itself')}
          required
          inputMode="numeric"
          {...field('account_id')}
        />
        <TextField label={t('social.name', 'Name')} required {...field('account_name')} />
        <PasswordField label={t('social.token', 'Access token')} required {...field('access_token')} />
        <PasswordField
          label={t('social.secret', 'App secret')}
          help={t('social.secretHelp', 'It proves that messages come from Meta. Without it you can only write.')}
          {...field('webhook_secret')}
        />
        {(connect.error || (isTried && !isWhole)) && (
          <p role="alert" className="text-sm text-red-text">
            {connect.error
              ? errorMessageOf(connect.error)
              : t('i18n.pleaseFillInAllRequiredFields', 'Please fill in all required fields')}
          </p>
        )}
      </div>
    </Dialog>
  )
}
