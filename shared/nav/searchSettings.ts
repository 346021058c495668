import { holdsWords } from '~/shared/ui/optionSearch'
import { isRoleAtLeast, type WorkspaceRole } from '~/packages/core/rights/roles'
import type { Guard } from './navItems'

/** A page of the settings as the search knows it, in the person's language. */
export type SettingsSearchEntry = {
  title: string
  /** Further words by which people look for it. */
  keywords?: string[]
  minRole?: Guard['minRole']
  moduleKey?: string
}

/** The settings that fit the text, of those open to a role and its modules; without a text all of them. */
export function searchSettings<Entry extends SettingsSearchEntry>(
  moduleKeys: string[],
  query: string,
  role: WorkspaceRole | undefined,
  index: Entry[],
): Entry[] {
  return index.filter(({ title, keywords = [], minRole, moduleKey = '' }) => {
    if (minRole && !isRoleAtLeast(role, minRole === 'owner' ? 'owner' : 'admin')) return false
    const module = moduleKey.toLowerCase()
    if (module && !moduleKeys.some((key) => key.includes(module) || module.includes(key))) return false
    return holdsWords([title, ...keywords].join(' '), query)
  })
}
