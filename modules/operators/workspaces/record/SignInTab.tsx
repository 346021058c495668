import { useMutation, useQuery } from '@tanstack/react-query'
import { useWorkspaceRefresh } from '~/modules/operators/workspaces/useWorkspaceActions'
import { workspaceRecordQuery, type WorkspaceRecord } from '~/modules/operators/workspaces/workspacesData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import { signInOptions } from '~/packages/core/workspace/signInPage'
import { changeRow } from '~/shared/records/changeRow'
import { Checkbox } from '~/shared/ui/Checkbox'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { QueryView } from '~/shared/ui/QueryView'
import { SaveBar } from '~/shared/ui/SaveBar'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { SingleSignOn } from './SingleSignOn'
import { useChangedFields } from './useChangedFields'

const columns = [
  'brand_name',
  'brand_logo_url',
  'brand_logo_dark_url',
  'brand_favicon_url',
  'brand_primary_color',
  'brand_accent_color',
  'sign_in_notes',
] as const

const pageOf = (workspace: WorkspaceRecord) => ({
  ...(Object.fromEntries(columns.map((name) => [name, workspace[name] ?? ''])) as Record<
    (typeof columns)[number],
    string
  >),
  ...signInOptions(workspace.sign_in_options),
})

/** How a workspace greets people at its address, and which ways in it offers there. */
export function SignInTab({ recordId }: { recordId: string }) {
  const { t } = useTranslation('admin')
  return (
    <QueryView
      query={useQuery(workspaceRecordQuery(recordId))}
      errorTitle={t('workspaces.oneFailed', 'This workspace could not be loaded')}
    >
      {(workspace) => workspace && <SignInForm key={workspace.id} workspace={workspace} />}
    </QueryView>
  )
}

function SignInForm({ workspace }: { workspace: WorkspaceRecord }) {
  const { t } = useTranslation('admin')
  const refresh = useWorkspaceRefresh()
  const mayChange = opensArea(useOperatorAreas(), 'workspaces')
  const { now, changed, isChanged, field, reset } = useChangedFields(pageOf(workspace))
  const store = useMutation({
    mutationFn: () => {
      const texts = columns.filter(changed).map((name) => [name, now[name].trim() || null])
      const { password, link, providers, sign_up } = now
      const sign_in_options = { password, link, providers, sign_up }
      return changeRow('workspaces', workspace.id, { ...Object.fromEntries(texts), sign_in_options })
    },
    meta: { failureTitle: t('signIn.failed', 'The sign-in page could not be saved') },
    onSuccess: async () => {
      showToast({ title: t('signIn.saved', 'Sign-in page saved') })
      await refresh()
      reset()
    },
  })
  return (
    <fieldset disabled={!mayChange} className="mx-auto min-w-0 max-w-read px-4 py-6 md:px-6">
      <p className="mb-5 text-sm text-muted-foreground">
        {t('signIn.text', 'People see this when they sign in at the address of the workspace.')}
      </p>
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField {...field('brand_name')} label={t('signIn.name', 'Name')} placeholder={workspace.name} />
        <TextField {...field('brand_favicon_url')} label={t('signIn.sign', 'Icon address')} type="url" />
        <TextField {...field('brand_logo_url')} label={t('signIn.logo', 'Logo address')} type="url" />
        <TextField
          {...field('brand_logo_dark_url')}
          label={t('signIn.darkLogo', 'Logo address for dark backgrounds')}
          type="url"
        />
        <ColorPicker {...field('brand_primary_color')} label={t('signIn.primary', 'Main color')} />
        <ColorPicker {...field('brand_accent_color')} label={t('signIn.accent', 'Accent color')} />
        <div className="sm:col-span-2">
          <Textarea
            {...field('sign_in_notes')}
            label={t('signIn.notes', 'Note for people who sign in')}
            placeholder={t('signIn.notesExample', 'Questions? Ask Elin at the front desk.')}
          />
        </div>
        <fieldset className="grid gap-3 sm:col-span-2">
          <legend className="mb-3 text-sm font-medium">{t('signIn.ways', 'Ways in')}</legend>
          <Checkbox {...field('password')} label={t('signIn.password', 'Address and password')} />
          <Checkbox {...field('link')} label={t('signIn.link', 'A sign-in link by email')} />
          <Checkbox {...field('providers')} label={t('signIn.providers', 'Google, Microsoft and Apple')} />
          <Checkbox {...field('sign_up')} label={t('signIn.signUp', 'Creating an account')} />
        </fieldset>
      </div>
      <SaveBar isChanged={isChanged} loading={store.isPending} onDiscard={reset} onSave={() => store.mutate()} />
      <SingleSignOn workspaceId={workspace.id} />
    </fieldset>
  )
}
