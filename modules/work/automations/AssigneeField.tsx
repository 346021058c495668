/*
 * Lets people, groups and roles be picked in one list, although the stored rules keep them in
 * different shapes. On the way in choicesOf flattens the rules to strings such as "group:7", and
 * on the way out rulesOf builds rules from the chosen strings again. The prefixes of the options
 * must match those both functions use, or a stored rule would not show as chosen.
 */
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AssigneeRule } from '~/packages/core/automations/workflowNode'
import { useInviteGroups } from '~/packages/core/people/useInviteGroups'
import { roleLabels } from '~/packages/core/rights/roles'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import type { Option } from '~/shared/ui/options'

type Props = {
  label: string
  help?: string
  required?: boolean
  disabled?: boolean
  value: AssigneeRule[]
  onChange: (rules: AssigneeRule[]) => void
}

/**
 * The workspace id is part of the key, so the roles of one workspace are not shown from the cache
 * in another.
 */
const ownRolesQuery = (workspaceId: string) => ({
  queryKey: ['custom-role-names', workspaceId],
  // The signal ends the request when the query is cancelled, and throwOnError turns a database
  // error into a failed query instead of empty data.
  queryFn: async ({ signal }: { signal: AbortSignal }) => {
    const roles = backendClient.from('custom_roles').select('id, name').eq('workspace_id', workspaceId).order('name')
    const { data } = await roles.abortSignal(signal).throwOnError()
    return data
  },
})

/** "user:…", "group:…": each rule as one choice of the list. */
const choicesOf = (rules: AssigneeRule[]): string[] =>
  rules.flatMap(({ type, user_ids = [], group_id, role, custom_role_id }) =>
    type === 'user' ? user_ids.map((id) => `user:${id}`) : [`${type}:${group_id ?? role ?? custom_role_id ?? ''}`],
  )

/**
 * Gathers all people into one rule and gives each group or role a rule of its own. From "user:1",
 * "group:7", "user:2" come one user rule with the ids 1 and 2, then one group rule with the id 7.
 * The order between people and the others is therefore not kept.
 */
function rulesOf(choices: string[]): AssigneeRule[] {
  // Cuts at the colon and keeps two parts, so an id must not hold a colon itself: "user:a:b" would
  // come back as "a".
  const parts = choices.map((choice) => choice.split(':', 2) as [string, string])
  const user_ids = parts.filter(([type]) => type === 'user').map(([, id]) => id)
  const others = parts.flatMap(([type, id]): AssigneeRule[] => {
    if (type === 'group') return [{ type, group_id: id }]
    if (type === 'role') return [{ type, role: id }]
    // People were taken out above, and a choice with an unknown prefix gives no rule at all.
    return type === 'custom_role' ? [{ type, custom_role_id: id }] : []
  })
  // Without people the user rule is left out, so an empty choice gives an empty list and not a
  // rule with no ids.
  return user_ids.length > 0 ? [{ type: 'user', user_ids }, ...others] : others
}

/** People, groups and roles in one field. */
export function AssigneeField({ value, onChange, ...field }: Props) {
  const { t } = useTranslation('automations')
  const people = useWorkspacePeople()
  const { groups } = useInviteGroups()
  const { data: ownRoles = [] } = useQuery(ownRolesQuery(useWorkspaceId()))
  const [ofPeople, ofGroups, ofRoles] = [t('people', 'People'), t('groups', 'Groups'), t('roles', 'Roles')]
  // Built-in roles are stored by their name under "role:", the workspace's own ones by id under
  // "custom_role:". Both share a heading, so the prefix is what tells them apart.
  const options: Option[] = [
    ...groups.map(({ id, name }) => ({ value: `group:${id}`, label: name, group: ofGroups })),
    ...ownRoles.map(({ id, name }) => ({ value: `custom_role:${id}`, label: name, group: ofRoles })),
    ...(['owner', 'admin', 'editor', 'viewer'] as const).map((role) => ({
      value: `role:${role}`,
      label: t(roleLabels[role].key, roleLabels[role].english),
      group: ofRoles,
    })),
    ...people.map(({ id, name, url, note, keywords }) => ({
      value: `user:${id}`,
      label: name,
      note,
      keywords,
      face: { url },
      group: ofPeople,
    })),
  ]
  return (
    <MultiSelect
      {...field}
      options={options}
      value={choicesOf(value)}
      onChange={(choices) => onChange(rulesOf(choices))}
    />
  )
}
