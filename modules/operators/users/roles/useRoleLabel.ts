import { useQuery } from '@tanstack/react-query'
import { platformRoleDefaults, platformRolesQuery, type PlatformRole } from '~/modules/operators/services/platformRoles'
import { useTranslation } from '~/packages/core/languages/useTranslation'

/** What a role is called: as somebody has named it, else by its own name. */
export function useRoleLabel() {
  const { t } = useTranslation('admin')
  const { data: roles } = useQuery(platformRolesQuery)
  return (role: string) => {
    const given = roles?.find((one) => one.role === role)?.label
    const known = role in platformRoleDefaults ? platformRoleDefaults[role as PlatformRole].label : undefined
    if (!known) return given || role
    return given && given !== known.english ? given : t(known.key, known.english)
  }
}
