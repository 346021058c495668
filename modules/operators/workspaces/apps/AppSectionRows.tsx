/*
 * Lists the apps of one section under a heading, followed by menu items that no app owns. The
 * state object is handed down untouched to the rows, and the button for the whole section only
 * calls onDisable, leaving the choice of apps and the question to the parent.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { AppRow } from './AppRow'
import type { AppSection } from './apps'
import { MenuItems, type SwitchedApps } from './MenuItems'

type Props = { section: AppSection; state: SwitchedApps; isSearched: boolean; onDisable: () => void }

/** The apps of one section, each with its menu items below it, then the pages that belong to no app. */
export function AppSectionRows({ section, state, isSearched, onDisable }: Props) {
  const { t } = useTranslation('admin')
  // True only if the button would have something to do: at least one app that is on and not core.
  // A section where chat is on as a core app and everything else is off gets no button.
  const canEnd = state.mayChange && section.apps.some(({ id }) => state.enabled.has(id) && !state.core.has(id))
  return (
    <section aria-label={section.title} className="mb-6">
      <div className="flex h-9 items-center gap-2 border-b">
        <h2 className="flex-1 text-sm font-semibold">{section.title}</h2>
        {canEnd && (
          <Button size="sm" variant="ghost" onClick={onDisable}>
            {t('apps.disableThese', 'Disable all')}
          </Button>
        )}
      </div>
      <ul className="divide-y">
        {section.apps.map((app) => (
          <AppRow key={app.id} app={app} state={state} isSearched={isSearched} />
        ))}
        {section.orphanNavItems.length > 0 && (
          <li className="py-1.5">
            <MenuItems items={section.orphanNavItems} state={state} />
          </li>
        )}
      </ul>
    </section>
  )
}
