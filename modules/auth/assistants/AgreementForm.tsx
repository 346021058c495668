import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useAuth } from '~/modules/auth/services/useAuth'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { FormProblem } from '~/modules/auth/services/frame/FormProblem'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SubjectChoice } from '~/shared/connections/SubjectChoice'
import { Button } from '~/shared/ui/Button'
import { Select } from '~/shared/ui/Select'
import { agree, type Asking } from './agreementData'

type Props = { search: string; asking: Asking }

/** Says who asks and where they lead back, and lets the person choose the workspace and what may be read there. */
export function AgreementForm({ search, asking }: Props) {
  const { t } = useTranslation('ui-settings')
  const { user } = useAuth()
  const { application = '', returns_to = '', workspaces = [], asked = [], decline_address } = asking
  const last = workspaces.find(({ id }) => id === user?.app_metadata.tenant_id) ?? workspaces[0]
  const [workspaceId, setWorkspaceId] = useState(last?.id)
  const [access, setAccess] = useState(asked)
  const agreement = useMutation({
    mutationFn: async () => location.assign(await agree(search, workspaceId!, access)),
    meta: { tellsFailure: true },
  })
  const leave = () => decline_address && location.assign(decline_address)

  if (!last) {
    return (
      <BrandedAuthCard
        title={t('mcp.ask.noWorkspace', 'There is no workspace to connect')}
        text={t('mcp.ask.noWorkspaceText', 'None of your workspaces is open to assistants.')}
      >
        <Button size="lg" onClick={leave}>
          {t('mcp.ask.back', 'Back to {{application}}', { application })}
        </Button>
      </BrandedAuthCard>
    )
  }
  return (
    <BrandedAuthCard
      title={t('mcp.ask.connect', 'Connect {{application}}', { application })}
      text={t('mcp.ask.connectText', 'It reads what you may see, in one workspace, and changes nothing.')}
    >
      <section className="grid gap-5 rounded-lg border bg-card p-4">
        <Select
          label={t('mcp.ask.workspace', 'Workspace')}
          options={workspaces.map(({ id, name, logo_url }) => ({
            value: id,
            label: name,
            face: { url: logo_url, shape: 'square' as const },
          }))}
          value={workspaceId}
          onChange={setWorkspaceId}
        />
        <SubjectChoice
          value={access}
          onChange={setAccess}
          offered={asked}
          problem={access.length === 0 ? t('mcp.accessMissing', 'Choose what may be read') : undefined}
        />
      </section>
      <p className="text-sm text-muted-foreground">
        {t('mcp.ask.returns', 'You then go back to {{host}}. Agree only if you started this there yourself.', {
          host: returns_to,
        })}
      </p>
      <Button
        variant="primary"
        size="lg"
        disabled={access.length === 0}
        loading={agreement.isPending || agreement.isSuccess}
        onClick={() => agreement.mutate()}
      >
        {t('mcp.ask.agree', 'Agree and connect')}
      </Button>
      <Button size="lg" variant="ghost" onClick={leave}>
        {t('mcp.ask.decline', 'Decline')}
      </Button>
      <FormProblem text={agreement.error?.message} />
      <p className="text-center text-xs text-muted-foreground">
        {t('mcp.ask.signedIn', 'Signed in as {{email}}', { email: user?.email })}
      </p>
    </BrandedAuthCard>
  )
}
