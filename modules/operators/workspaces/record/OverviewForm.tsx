import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { workspaceLists, type WorkspaceRecord } from '~/modules/operators/workspaces/workspacesData'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'
import { changeRow } from '~/shared/records/changeRow'
import { useForm } from '~/shared/records/useForm'
import { useAllFeatures } from '~/shared/nav/featureContext'
import { SaveBar } from '~/shared/ui/SaveBar'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { TagInput } from '~/shared/ui/TagInput'
import { TextField } from '~/shared/ui/TextField'

const networks = ['linkedin', 'twitter', 'facebook', 'instagram', 'youtube', 'tiktok'] as const
const networkNames = {
  linkedin: 'LinkedIn',
  twitter: 'Twitter',
  facebook: 'Facebook',
  instagram: 'Instagram',
  youtube: 'YouTube',
  tiktok: 'TikTok',
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : '')

function valuesOf({ settings, custom_domain, allowed_email_domains }: WorkspaceRecord) {
  const { default_landing_route, social_links } = jsonObject(settings)
  const links = jsonObject(social_links)
  return {
    custom_domain: custom_domain ?? '',
    allowed_email_domains: allowed_email_domains ?? [],
    default_landing_route: textOf(default_landing_route),
    linkedin: textOf(links.linkedin),
    twitter: textOf(links.twitter),
    facebook: textOf(links.facebook),
    instagram: textOf(links.instagram),
    youtube: textOf(links.youtube),
    tiktok: textOf(links.tiktok),
  }
}

type Values = ReturnType<typeof valuesOf>

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/** Sends only what somebody changed, so that what colleagues change meanwhile stays. */
async function save(id: string, before: Values, now: Values): Promise<void> {
  const changed = (name: keyof Values) => !isSame(before[name], now[name])
  const links = Object.fromEntries(networks.filter(changed).map((name) => [name, now[name].trim() || null]))
  const p_patch = {
    ...(Object.keys(links).length > 0 && { social_links: links }),
    ...(changed('default_landing_route') && { default_landing_route: now.default_landing_route || null }),
  }
  if (Object.keys(p_patch).length > 0) {
    await backendClient.rpc('patch_workspace_omnar_settings', { p_workspace_id: id, p_patch }).throwOnError()
  }
  const domains = now.allowed_email_domains
  await changeRow('workspaces', id, {
    ...(changed('custom_domain') && { custom_domain: now.custom_domain.trim() || null }),
    ...(changed('allowed_email_domains') && { allowed_email_domains: domains.length > 0 ? domains : null }),
  })
}

/** Where a workspace is found, who may join it, and where its people land. */
export function OverviewForm({ workspace }: { workspace: WorkspaceRecord }) {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  const { navigation } = useAllFeatures()
  const before = valuesOf(workspace)
  const form = useForm<Partial<Values>>({})
  const now = { ...before, ...form.values }
  const field = <Name extends keyof Values>(name: Name) => ({
    value: now[name],
    onChange: (value: Values[Name]) => form.change({ [name]: value } as Partial<Values>),
  })
  const store = useMutation({
    mutationFn: () => save(workspace.id, before, now),
    meta: { failureTitle: t('overview.failed', 'The overview could not be saved') },
    onSuccess: async () => {
      showToast({ title: t('overview.saved', 'Overview settings saved') })
      await Promise.all(workspaceLists.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
      form.reset()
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
          placeholder="work.halden.example"
        />
        <Select
          {...field('default_landing_route')}
          label={t('overview.landing', 'First page after signing in')}
          options={[
            { value: '', label: t('overview.noLanding', 'No default') },
            ...pages.map(({ href, label }) => ({ value: href, label: t(label.key, label.english) })),
          ]}
        />
        <div className="sm:col-span-2">
          <TagInput
            {...field('allowed_email_domains')}
            label={t('overview.mailDomains', 'Mail domains whose people may join')}
          />
        </div>
        {networks.map((name) => (
          <TextField key={name} {...field(name)} label={networkNames[name]} />
        ))}
      </div>
      <SaveBar
        isChanged={!isSame(before, now)}
        loading={store.isPending}
        onDiscard={() => form.reset()}
        onSave={() => store.mutate()}
      />
    </section>
  )
}
