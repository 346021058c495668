import type { LucideIcon } from 'lucide-react'

export type MenuItem = { id: string; label: string; href: string }
export type CatalogueApp = { id: string; name: string; description: string; icon?: LucideIcon; navItems: MenuItem[] }
export type AppSection = { id: string; title: string; apps: CatalogueApp[]; orphanNavItems: MenuItem[] }

type State = { enabled: ReadonlySet<string>; isHidden: (navItemId: string) => boolean }

/** The apps and menu items that somebody looks for, in their sections. */
export function filterAppTree(
  sections: AppSection[],
  typed: string,
  isHiddenOnly: boolean,
  { enabled, isHidden }: State,
): AppSection[] {
  const words = typed.trim().toLowerCase()
  const has = (...texts: string[]) => texts.some((text) => text.toLowerCase().includes(words))
  const isFound = ({ id, label, href }: MenuItem) => has(label, id, href)
  const searched = (app: CatalogueApp): CatalogueApp[] => {
    const navItems = has(app.name) ? app.navItems : app.navItems.filter(isFound)
    return has(app.name, app.description, app.id) || navItems.length > 0 ? [{ ...app, navItems }] : []
  }
  const hidden = (app: CatalogueApp): CatalogueApp[] => {
    if (!enabled.has(app.id)) return [app]
    const navItems = app.navItems.filter(({ id }) => isHidden(id))
    return navItems.length > 0 ? [{ ...app, navItems }] : []
  }
  return sections.flatMap((section) => {
    let { apps, orphanNavItems } = section
    if (words) [apps, orphanNavItems] = [apps.flatMap(searched), orphanNavItems.filter(isFound)]
    if (isHiddenOnly) {
      ;[apps, orphanNavItems] = [apps.flatMap(hidden), orphanNavItems.filter(({ id }) => isHidden(id))]
    }
    return apps.length + orphanNavItems.length > 0 ? [{ ...section, apps, orphanNavItems }] : []
  })
}

type Preset = {
  app_ids: string[] | null
  extra_app_ids: string[] | null
  include_all_apps: boolean | null
}

/** The apps that a preset brings. */
export const appsOfPreset = (preset: Preset, catalogue: string[]): string[] =>
  preset.include_all_apps ? catalogue : [...(preset.app_ids ?? []), ...(preset.extra_app_ids ?? [])]

/** What a preset would switch. Core apps stay on, and what the catalogue does not know does not count. */
export function presetChanges(
  wanted: string[],
  catalogue: string[],
  enabled: ReadonlySet<string>,
  core: ReadonlySet<string>,
): { enable: string[]; disable: string[] } {
  return {
    enable: catalogue.filter((id) => wanted.includes(id) && !enabled.has(id)),
    disable: catalogue.filter((id) => !wanted.includes(id) && enabled.has(id) && !core.has(id)),
  }
}

/** Apps that are on, though members see none of their menu items. */
export const invisibleApps = (apps: CatalogueApp[], { enabled, isHidden }: State): string[] =>
  apps
    .filter(({ id, navItems }) => enabled.has(id) && navItems.length > 0 && navItems.every((item) => isHidden(item.id)))
    .map(({ id }) => id)

/** Switches apps one after the other, and stops at the first that fails; answers how many were switched, and what failed. */
export async function switchInOrder(
  ids: string[],
  change: (id: string) => Promise<void>,
): Promise<{ done: string[]; failure?: unknown }> {
  const done: string[] = []
  for (const id of ids) {
    try {
      await change(id)
    } catch (failure) {
      return { done, failure }
    }
    done.push(id)
  }
  return { done }
}
