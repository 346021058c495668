import { useMutation } from '@tanstack/react-query'
import { useWorkspaceRefresh } from '~/modules/operators/workspaces/useWorkspaceActions'
import type { WorkspaceRecord } from '~/modules/operators/workspaces/workspacesData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useAllFeatures } from '~/shared/nav/featureContext'
import { Checkbox } from '~/shared/ui/Checkbox'
import { SaveBar } from '~/shared/ui/SaveBar'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { TagInput } from '~/shared/ui/TagInput'
import { TextField } from '~/shared/ui/TextField'
import { networks, overviewOf, saveOverview } from './overview'
import { useChangedFields } from './useChangedFields'

/** Where a workspace is found, who may join it, where its people land, and who reads what it writes. */
export function OverviewForm({ workspace }: { workspace: WorkspaceRecord }) {
  const { t } = useTranslation('admin')
  const refresh = useWorkspaceRefresh()
  const { navigation } = useAllFeatures()
  const { now, changed, isChanged, field, reset } = useChangedFields(overviewOf(workspace))
  const store = useMutation({
    mutationFn: () => saveOverview(workspace.id, now, changed),
    meta: { failureTitle: t('overview.failed', 'The overview could not be saved') },
    onSuccess: async () => {
      showToast({ title: t('overview.saved', 'Overview settings saved') })
      await refresh()
      reset()
    },
  })
  const pages = navigation.filter(
    ({ section, href }) => section !== 'platform' && section !== 'settings' && !href.includes('?'),
  )
  return (
    <section aria-labelledby="workspace-overview" className="mb-8">
      <h2 id="workspace-overview" className="mb-4 text-sm font-semibold">
        {t('overview.title', 'Settings')}
      </h2>
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField
          {...field('custom_domain')}
          label={t('overview.domain', 'Own domain')}
          placeholder="work.company.example"
        />
        <Select
          {...field('default_landing_route')}
          label={t('overview.landing', 'First page after signing in')}
          options={[
            { value: '', label: t('overview.noLanding', 'No default') },
            ...pages.map(({ href, label }) => ({ value: href, label: t(label.key, label.english) })),
          ]}
        />
        <TagInput
          {...field('allowed_email_domains')}
          label={t('overview.mailDomains', 'Email domains whose people may join')}
        />
        <Select
          {...field('crm_mode')}
          label={t('overview.crmMode', 'Sells to')}
          options={[
            { value: '', label: t('overview.noCrmMode', 'Companies and people') },
            { value: 'b2b', label: t('overview.companies', 'Companies') },
            { value: 'b2c', label: t('overview.people', 'People') },
          ]}
        />
        <TextField
          {...field('email_bcc_addresses')}
          label={t('overview.copiesTo', 'Send copies of the workspace’s emails to')}
          help={t(
            'overview.copiesHelp',
            'Separate addresses with commas. Email from personal mailboxes is never copied.',
          )}
          placeholder="archive@company.example"
        />
        <div className="grid content-start gap-3 sm:pt-6">
          <Checkbox
            {...field('email_bcc_admins')}
            label={t('overview.copiesToAdmins', 'Administrators get a copy, too')}
          />
          <Checkbox
            {...field('allow_external_email_accounts')}
            label={t('overview.outsideMail', 'People may connect mail accounts from other providers')}
          />
        </div>
        {Object.entries(networks).map(([name, label]) => (
          <TextField key={name} {...field(name as keyof typeof networks)} label={label} />
        ))}
      </div>
      <SaveBar isChanged={isChanged} loading={store.isPending} onDiscard={reset} onSave={() => store.mutate()} />
    </section>
  )
}
