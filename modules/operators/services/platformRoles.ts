/*
 * Names the platform roles with their default words, derives from them the choices for a preview,
 * and offers a query for the roles as the database has them. The defaults are static, while the
 * query goes through the `platform_roles` function.
 */
import { queryOptions } from '@tanstack/react-query'
import { text, type Text } from '~/packages/core/text'
import { backendClient } from '~/packages/db/backendClient'

export type PlatformRole = 'super_admin' | 'support' | 'operations' | 'finance' | 'marketing'

/** How the roles are called until somebody gives them other names. What they open says the database. */
export const platformRoleDefaults: Record<PlatformRole, { label: Text; description: Text }> = {
  super_admin: {
    label: text('admin:roles.full', 'Full access'),
    description: text('admin:roles.fullText', 'Everything, including what cannot be undone'),
  },
  support: {
    label: text('admin:roles.support', 'Support'),
    description: text('admin:roles.supportText', 'Looks after workspaces and people'),
  },
  operations: {
    label: text('admin:roles.operations', 'Operations'),
    description: text('admin:roles.operationsText', 'Keeps phones, short videos and services running'),
  },
  finance: {
    label: text('admin:roles.finance', 'Finance'),
    description: text('admin:roles.financeText', 'Reads the figures of the platform'),
  },
  marketing: {
    label: text('admin:roles.marketing', 'Marketing'),
    description: text('admin:roles.marketingText', 'Tells everybody what is new'),
  },
}

/**
 * `Object.keys` is typed as plain strings, hence the cast. The order of the entries above is also
 * the order of the preview choices.
 */
export const platformRoleNames = Object.keys(platformRoleDefaults) as PlatformRole[]

/** As whom somebody with full access can look at the console. */
export const rolePreviewOptions = platformRoleNames
  .filter((role) => role !== 'super_admin')
  .map((value) => {
    // Key and English text are passed on untranslated, since this list is built once at import,
    // whatever language is chosen later.
    const { key: labelKey, english: labelDefault } = platformRoleDefaults[value].label
    return { value, labelKey, labelDefault }
  })

export const platformRolesQuery = queryOptions({
  queryKey: ['platform-roles'],
  // The cast only narrows the type; a role name unknown here would pass through unchecked.
  queryFn: async ({ signal }) =>
    (await backendClient.rpc('platform_roles').abortSignal(signal).throwOnError()).data.map((role) => ({
      ...role,
      role: role.role as PlatformRole,
    })),
})

/**
 * Derived from the query, so it follows the columns that the database function returns.
 */
export type ListedRole = Awaited<ReturnType<NonNullable<typeof platformRolesQuery.queryFn>>>[number]
