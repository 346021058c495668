import { assistantSubjects, type AssistantSubject } from '~/packages/core/connections/assistantAccess'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { reasonOf } from '~/shared/notices/reasonOf'
import { SubjectChoice } from '~/shared/connections/SubjectChoice'
import { useForm } from '~/shared/records/useForm'
import { CopyField } from '~/shared/sharing/CopyField'
import { Dialog } from '~/shared/ui/Dialog'
import { Problem } from '~/shared/ui/Problem'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { TextField } from '~/shared/ui/TextField'
import type { useMcpServiceTokens } from './useConnector'

type Props = { create: ReturnType<typeof useMcpServiceTokens>['create']; onClose: () => void }

const lifetimes = ['30', '90', '365'] as const
const empty = {
  name: '',
  scopes: [...assistantSubjects] as AssistantSubject[],
  days: '90' as (typeof lifetimes)[number],
}

export function NewTokenDialog({ create, onClose }: Props) {
  const { t, i18n } = useTranslation('ui-settings')
  const length = new Intl.NumberFormat(i18n.language, { style: 'unit', unit: 'day', unitDisplay: 'long' })
  const form = useForm(empty, ({ name, scopes }) => ({
    name: !name.trim() && t('mcp.nameMissing', 'Give the token a name'),
    scopes: scopes.length === 0 && t('mcp.accessMissing', 'Choose what may be read'),
  }))
  const { name, scopes, days } = form.values
  const secret = create.data?.token

  if (secret) {
    return (
      <Dialog
        title={t('mcp.tokenMade', 'Copy the token')}
        text={t('mcp.tokenOnce', 'It is shown only once. Whoever has it can read what you can')}
        onClose={onClose}
      >
        <div data-secret>
          <CopyField label={t('mcp.token', 'Token')} value={secret} action={t('mcp.copy', 'Copy')} />
        </div>
      </Dialog>
    )
  }
  return (
    <Dialog
      title={t('mcp.newToken', 'New token')}
      onClose={onClose}
      action={{
        label: t('mcp.createToken', 'Create token'),
        loading: create.isPending,
        onClick: () => form.check() && create.mutate({ name: name.trim(), scopes, expiresInDays: Number(days) }),
      }}
    >
      <div className="grid grid-cols-1 gap-4">
        <TextField
          label={t('mcp.name', 'Name')}
          help={t('mcp.nameHelp', 'Where it is used, so that you know it again')}
          maxLength={100}
          {...form.field('name')}
        />
        <SubjectChoice {...form.field('scopes')} />
        <SegmentedRadioGroup
          label={t('mcp.lifetime', 'Ends after')}
          options={lifetimes.map((value) => ({ value, label: length.format(Number(value)) }))}
          {...form.field('days')}
        />
        {create.error && <Problem size="sm">{reasonOf(create.error)}</Problem>}
      </div>
    </Dialog>
  )
}
