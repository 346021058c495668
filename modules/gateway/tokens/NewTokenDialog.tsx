import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useOmnarContext } from '~/packages/core/workspace/useOmnarContext'
import { callFunction } from '~/packages/db/callFunction'
import { reasonOf } from '~/shared/notices/reasonOf'
import { useForm } from '~/shared/records/useForm'
import { CopyField } from '~/shared/sharing/CopyField'
import { Dialog } from '~/shared/ui/Dialog'
import { Problem } from '~/shared/ui/Problem'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { serviceTokensQuery } from '~/modules/gateway/client/useSelectedServiceToken'

const lifetimes = ['30', '90', '365'] as const
const empty = { name: '', days: '90' as (typeof lifetimes)[number], workspaceId: '' }

/** Makes a token for an application, and shows it this once. */
export function NewTokenDialog({ onClose }: { onClose: () => void }) {
  const { t, i18n } = useTranslation('gateway')
  const queryClient = useQueryClient()
  const { memberships } = useOmnarContext()
  const length = new Intl.NumberFormat(i18n.language, { style: 'unit', unit: 'day', unitDisplay: 'long' })
  const form = useForm(empty, ({ name }) => ({
    name: !name.trim() && t('tokens.nameMissing', 'Say which application it is for'),
  }))
  const { name, days, workspaceId } = form.values
  const create = useMutation({
    mutationFn: () =>
      callFunction(
        'gateway-service-tokens',
        { action: 'create', name: name.trim(), expires_in_days: Number(days), workspace_id: workspaceId || null },
        'token',
      ),
    // The dialog says it itself.
    meta: { tellsFailure: true },
    onSuccess: () => queryClient.invalidateQueries({ queryKey: serviceTokensQuery.queryKey }),
  })
  if (create.data) {
    return (
      <Dialog
        title={t('tokens.made', 'Copy the token')}
        text={t('tokens.once', 'It is shown only now. Whoever has it can use AI at the platform’s expense')}
        onClose={onClose}
      >
        <div data-secret>
          <CopyField label={t('tokens.token', 'Token')} value={create.data} action={t('tokens.copy', 'Copy')} />
        </div>
      </Dialog>
    )
  }
  return (
    <Dialog
      title={t('tokens.new', 'New service token')}
      onClose={onClose}
      action={{
        label: t('tokens.create', 'Create service token'),
        loading: create.isPending,
        onClick: () => form.check() && create.mutate(),
      }}
    >
      <div className="grid gap-4">
        <TextField label={t('tokens.name', 'Application')} maxLength={100} {...form.field('name')} />
        <SegmentedRadioGroup
          label={t('tokens.lifetime', 'Expires after')}
          options={lifetimes.map((value) => ({ value, label: length.format(Number(value)) }))}
          {...form.field('days')}
        />
        {memberships.length > 0 && (
          <Select
            label={t('tokens.knowledge', 'Knowledge')}
            help={t(
              'tokens.knowledgeHelp',
              'The application can search what this workspace knows, as far as you can read it',
            )}
            options={[
              { value: '', label: t('tokens.noKnowledge', 'No workspace') },
              ...memberships.map(({ tenant_id, tenant_name }) => ({ value: tenant_id, label: tenant_name })),
            ]}
            {...form.field('workspaceId')}
          />
        )}
        {create.error && <Problem size="sm">{reasonOf(create.error)}</Problem>}
      </div>
    </Dialog>
  )
}
