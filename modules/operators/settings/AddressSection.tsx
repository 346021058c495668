/*
 * Shows how many workspaces have which form of address and switches the second name on or off. The
 * counts and the setting come from two separate queries, so the switch is usable as soon as its
 * own setting has loaded. A change goes through the mutation, which shows the chosen value while
 * it runs and then has the stored one read again.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FormSection } from '~/shared/ui/FormSection'
import { QueryView } from '~/shared/ui/QueryView'
import { Switch } from '~/shared/ui/Switch'
import { domainRoutingQuery, saveTieredSubdomainSetting, settingQuery, type DomainRoutingGroup } from './settingsData'

/** Whether addresses of workspaces have a second name, and whom that would move. */
export function AddressSection() {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  // Null, when nothing is stored yet, counts as on: the switch compares with false, and null !==
  // false is true.
  const setting = useQuery(settingQuery('tiered_subdomain_enabled'))
  const save = useMutation({
    mutationFn: saveTieredSubdomainSetting,
    meta: { failureTitle: t('addresses.failed', 'The addresses could not be changed') },
    // Runs after success and failure alike, so a refused change falls back to what is stored. The
    // returned promise keeps the mutation pending until the refetch is done; without it the switch
    // would briefly show the old value.
    onSettled: () =>
      Promise.all(
        ['platform-setting', 'tiered-hosts'].map((list) => queryClient.invalidateQueries({ queryKey: [list] })),
      ),
  })
  return (
    <FormSection columns={1} title={t('addresses.title', 'Addresses of workspaces')}>
      <QueryView
        query={useQuery(domainRoutingQuery)}
        size="panel"
        errorTitle={t('addresses.notLoaded', 'The addresses could not be counted')}
      >
        {(groups) => <Groups groups={groups} />}
      </QueryView>
      <Switch
        label={t('addresses.tiered', 'A second name in each address')}
        help={t('addresses.help', 'When off, all workspaces except those of enterprises move to the short form')}
        value={save.isPending ? save.variables : setting.data !== false}
        disabled={!setting.isSuccess || save.isPending}
        onChange={(isOn) => save.mutate(isOn)}
      />
    </FormSection>
  )
}

/**
 * One line for each combination of domain, suffix and enterprise, which together make the key.
 * Empty parts drop out before joining: with the suffix "me" and the domain "example.com" a line
 * reads "*.me.example.com", and for enterprises "*.example.com".
 */
function Groups({ groups }: { groups: DomainRoutingGroup[] }) {
  const { t, i18n } = useTranslation('admin')
  return (
    <ul className="divide-y border-y text-sm">
      {groups.map(({ platform_domain, subdomain_suffix, is_enterprise, count }) => (
        <li key={`${platform_domain} ${subdomain_suffix} ${is_enterprise}`} className="flex items-center gap-3 py-2">
          <bdi className="min-w-0 flex-1 truncate">
            {['*', !is_enterprise && subdomain_suffix, platform_domain].filter(Boolean).join('.')}
          </bdi>
          {is_enterprise && <span className="text-muted-foreground">{t('addresses.enterprise', 'Enterprise')}</span>}
          <span className="tnum font-medium">{count.toLocaleString(i18n.language)}</span>
        </li>
      ))}
    </ul>
  )
}
