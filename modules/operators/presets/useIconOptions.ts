/*
 * Builds the choices for picking an icon out of the known icon names, labelling each with a fixed
 * word or with the name of an app.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { appIcon, appIconNames } from '~/shared/apps/appIcons'
import { useAppRegistryMeta } from '~/shared/apps/appRegistry'
import { useAppWords } from '~/shared/apps/useAppWords'

/** Icons that no app has. */
const others: Record<string, ReturnType<typeof text>> = {
  'layout-grid': text('flows:presets.allApps', 'All apps'),
  boxes: text('flows:icons.boxes', 'Stock'),
  shapes: text('flows:icons.shapes', 'Shapes'),
  sparkles: text('flows:icons.sparkles', 'AI'),
  store: text('flows:icons.store', 'Shop'),
  zap: text('flows:icons.zap', 'Lightning'),
}

/** The icons to choose from, each called after the app that has it. */
export function useIconOptions(chosen: string) {
  const { t } = useTranslation('flows')
  const apps = [...useAppRegistryMeta()]
  const wordsOf = useAppWords()
  // Returning an empty list drops a name from the choices. An icon with neither a word nor an app
  // is kept only while it is the chosen one, so that the present value still has an entry.
  return appIconNames.flatMap((value) => {
    const icon = appIcon(value)
    const other = others[value]
    // Apps are matched by the icon itself, not by its name; if several share one, the first in the
    // registry counts.
    const [id, app] = apps.find(([, { icon: own }]) => own === icon) ?? []
    if (other) return { value, icon, label: t(other.key, other.english) }
    if (id && app) return { value, icon, label: wordsOf({ id, name: app.label, description: null }).name }
    return value === chosen ? { value, icon, label: t('presets.icon', 'Icon') } : []
  })
}
