import { useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { lackingOn, neededIn, qualificationsQuery } from './qualifications'
import { requirementsQuery, type Shift } from './rosterData'

/** Says what somebody lacks for a shift; nothing where they have all of it. */
export function useLacking() {
  const { t, i18n } = useTranslation('roster')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  return async (employeeId: string, shift: Shift, day: string): Promise<string | undefined> => {
    const rules = await queryClient.fetchQuery({ ...requirementsQuery(workspaceId), staleTime: 60_000 })
    const needed = neededIn(shift, rules)
    if (needed.length === 0) return undefined
    const all = await queryClient.fetchQuery({ ...qualificationsQuery(workspaceId), staleTime: 60_000 })
    const own = all.filter(({ employee_id }) => employee_id === employeeId)
    const names = lackingOn(day, needed, own).map(({ name, hasLapsed }) =>
      hasLapsed ? t('lapsed', '{{name}} (expired)', { name }) : name,
    )
    if (names.length === 0) return undefined
    return t('lacks', 'Missing: {{names}}', { names: new Intl.ListFormat(i18n.language).format(names) })
  }
}
