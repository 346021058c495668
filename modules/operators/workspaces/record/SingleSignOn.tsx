import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { ErrorState } from '~/shared/ui/ErrorState'
import { Skeleton } from '~/shared/ui/Skeleton'
import { showToast } from '~/shared/ui/showToast'
import { TagInput } from '~/shared/ui/TagInput'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'

type Config = { entity_id: string; sign_in_address: string; certificate: string; domains: string[] }

const keyOf = (workspaceId: string) => ['tenant-detail-workspace', workspaceId, 'single-sign-on']

const loadSsoConfig = (workspaceId: string): Promise<Config> =>
  callFunction('manage-sso-config', { action: 'get', workspaceId }, 'config')

/** By which directory people of a workspace are to sign in. What could not be read cannot be written over either. */
export function SingleSignOn({ workspaceId }: { workspaceId: string }) {
  const { t } = useTranslation('rollout')
  const stored = useQuery({ queryKey: keyOf(workspaceId), queryFn: () => loadSsoConfig(workspaceId) })
  return (
    <section aria-labelledby="single-sign-on" className="mt-8 border-t pt-6">
      <h2 id="single-sign-on" className="heading text-lg">
        {t('sso.title', 'Single sign-on')}
      </h2>
      <p className="mt-1 mb-4 text-sm text-muted-foreground">
        {t('sso.kept', 'Details of the company’s directory. They are only stored for now: people sign in as before.')}
      </p>
      {stored.data ? (
        <SsoForm key={JSON.stringify(stored.data)} workspaceId={workspaceId} config={stored.data} />
      ) : stored.isError ? (
        <ErrorState
          size="panel"
          title={t('sso.failed', 'Failed to load SSO config')}
          text={t('sso.failedText', 'Reload before editing — current panel state may not reflect what is saved.')}
          onRetry={() => void stored.refetch()}
        />
      ) : (
        <Skeleton rows={4} />
      )}
    </section>
  )
}

function SsoForm({ workspaceId, config }: { workspaceId: string; config: Config }) {
  const { t } = useTranslation('rollout')
  const queryClient = useQueryClient()
  const form = useForm(config, ({ sign_in_address: address }) => ({
    sign_in_address:
      address.trim() !== '' &&
      !/^https:\/\/\S+$/.test(address.trim()) &&
      t('sso.noAddress', 'Enter an address that begins with https://'),
  }))
  const save = useMutation({
    mutationFn: () => callFunction('manage-sso-config', { action: 'save', workspaceId, config: form.values }, 'config'),
    meta: { failureTitle: t('sso.notSaved', 'Single sign-on could not be saved') },
    onSuccess: (saved) => {
      queryClient.setQueryData(keyOf(workspaceId), saved)
      showToast({ title: t('sso.saved', 'Single sign-on saved') })
    },
  })
  const send = () => {
    if (form.check()) save.mutate()
  }
  return (
    <form action={send} className="grid gap-4 sm:grid-cols-2">
      <TextField label={t('sso.entity', 'Entity ID')} {...form.field('entity_id')} />
      <TextField label={t('sso.address', 'Sign-in address')} type="url" {...form.field('sign_in_address')} />
      <div className="grid gap-4 sm:col-span-2">
        <TagInput
          label={t('sso.domains', 'Domains of their email')}
          placeholder="company.example"
          {...form.field('domains')}
        />
        <Textarea label={t('sso.certificate', 'Certificate')} rows={4} {...form.field('certificate')} />
        <span>
          <Button type="submit" loading={save.isPending}>
            {t('sso.save', 'Save single sign-on')}
          </Button>
        </span>
      </div>
    </form>
  )
}
