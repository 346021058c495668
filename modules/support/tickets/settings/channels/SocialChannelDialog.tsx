import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { reasonOf } from '~/shared/notices/reasonOf'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { PasswordField } from '~/shared/ui/PasswordField'
import { Problem } from '~/shared/ui/Problem'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { TextField } from '~/shared/ui/TextField'
import { connectChannel, socialPlatforms, type ChannelConnection, type SocialPlatform } from './socialChannels'

const empty = {
  platform: 'whatsapp' as SocialPlatform,
  account_id: '',
  account_name: '',
  access_token: '',
  webhook_secret: '',
}

/** Connects an account with what its owner copies from Meta. */
export function SocialChannelDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('support')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const missing = (text: string) => !text.trim() && t('rule.missing', 'Fill this in')
  const form = useForm(empty, ({ account_id, account_name, access_token }) => ({
    account_id: missing(account_id),
    account_name: missing(account_name),
    access_token: missing(access_token),
  }))
  const connect = useMutation({
    mutationFn: (connection: ChannelConnection) => connectChannel(workspaceId, connection),
    meta: { tellsFailure: true },
    onSuccess: async () => {
      await queryClient.invalidateQueries({ queryKey: ['support-channels'] })
      onClose()
    },
  })
  const save = () => {
    if (!form.check()) return
    const { platform, ...typed } = form.values
    const [account_id, account_name] = [typed.account_id.trim(), typed.account_name.trim()]
    const [access_token, webhook_secret] = [typed.access_token.trim(), typed.webhook_secret.trim()]
    const metadata: Record<string, string> = platform === 'whatsapp' ? { phone_number_id: account_id } : {}
    const secret = webhook_secret && { webhook_secret }
    connect.mutate({ platform, account_id, account_name, access_token, ...secret, metadata })
  }
  /** What the service refused counts no more once something else is typed. */
  const field = <Name extends keyof typeof empty>(name: Name) => {
    const control = form.field(name)
    return {
      ...control,
      onChange: (value: (typeof empty)[Name]) => {
        connect.reset()
        control.onChange(value)
      },
    }
  }
  const lacks = [field('account_id'), field('account_name'), field('access_token')].some(({ problem }) => problem)
  return (
    <Dialog
      title={t('social.connect', 'Connect account')}
      onClose={onClose}
      action={{ label: t('social.connect', 'Connect account'), loading: connect.isPending, onClick: save }}
    >
      <div className="grid grid-cols-1 gap-4">
        <SegmentedRadioGroup
          {...field('platform')}
          label={t('social.service', 'Service')}
          options={Object.entries(socialPlatforms).map(([value, label]) => ({ value: value as SocialPlatform, label }))}
        />
        <TextField
          {...field('account_id')}
          label={
            form.values.platform === 'whatsapp'
              ? t('social.phoneId', 'ID of the phone number')
              : t('social.accountId', 'Account ID')
          }
          help={t('social.accountIdHelp', 'As Meta shows it beside the account, not the number or name itself')}
          required
          inputMode="numeric"
        />
        <TextField {...field('account_name')} label={t('social.name', 'Name')} required />
        <PasswordField {...field('access_token')} label={t('social.token', 'Access token')} required />
        <PasswordField
          {...field('webhook_secret')}
          label={t('social.secret', 'App secret')}
          help={t('social.secretHelp', 'It proves that messages come from Meta. Without it you can only write.')}
        />
        {(connect.error || lacks) && (
          <Problem>
            {connect.error
              ? reasonOf(connect.error)
              : t('i18n.pleaseFillInAllRequiredFields', 'Please fill in all required fields')}
          </Problem>
        )}
      </div>
    </Dialog>
  )
}
