import { useTranslation } from '~/packages/core/languages/useTranslation'
import { moduleKeys } from '~/packages/core/rights/modulePermissions'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { searchSettings } from './searchSettings'
import { useNavigationSections } from './useNavigationSections'

/** The pages of the settings that fit a text, by their names and by what stands on them. */
export function useSettingsSearch(query: string) {
  const { t } = useTranslation()
  const { sections } = useNavigationSections()
  const { canAccess } = useModuleAccess()
  const { role } = useUserRole()
  const own = moduleKeys.filter((key) => canAccess(key, 'view'))
  const groups = sections.find(({ id }) => id === 'settings')?.groups ?? []
  const index = groups.flatMap(({ items }) =>
    items.map((entry) => ({
      entry,
      title: t(entry.label.key, entry.label.english),
      keywords: entry.keywords && [t(entry.keywords.key, entry.keywords.english)],
      minRole: entry.minRole,
      moduleKey: entry.permission,
    })),
  )
  return searchSettings(own, query, role, index).map(({ entry }) => entry)
}
