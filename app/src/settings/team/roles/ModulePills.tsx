import { colon } from '~/packages/core/languages/colon'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { accessLevelLabels, moduleCatalogue } from '~/packages/core/rights/moduleCatalogue'
import { moduleKeys, type ModuleKey, type ModulePermissions } from '~/packages/core/rights/modulePermissions'
import { classes } from '~/shared/ui/classes'
import { toneClasses } from '~/shared/ui/tones'
import { Tooltip } from '~/shared/ui/Tooltip'

type Props = {
  levels: Partial<ModulePermissions>
  limit?: number
  /** Leaves out the modules that the workspace doesn't use. */
  enabled?: Set<ModuleKey>
}

/** The modules that a role opens. */
export function ModulePills({ levels, limit = 5, enabled }: Props) {
  const { t } = useTranslation('ui-settings')
  const open = moduleKeys.flatMap((module) => {
    const level = levels[module] ?? 'none'
    return level === 'none' || (enabled && !enabled.has(module)) ? [] : [{ module, level }]
  })
  if (open.length === 0) {
    return (
      <span className="text-xs text-subtle-foreground">
        {t('i18n.noModuleAccessConfigured', 'No module access configured')}
      </span>
    )
  }
  const rest = open.length - limit
  return (
    <span className="flex flex-wrap items-center gap-1">
      {open.slice(0, limit).map(({ module, level }) => {
        const { name, icon: Icon, color } = moduleCatalogue[module]
        const [title, label] = [t(name.key, name.english), accessLevelLabels[level]]
        return (
          <Tooltip key={module} text={`${title}${colon()}${t(label.key, label.english)}`}>
            <span
              className={classes(
                'inline-flex h-5.5 items-center gap-1 rounded-full px-2 text-xs font-medium whitespace-nowrap',
                toneClasses[color].soft,
              )}
            >
              <Icon size={12} aria-hidden />
              {title}
            </span>
          </Tooltip>
        )
      })}
      {rest > 0 && (
        <span className="ps-1 text-xs text-subtle-foreground">
          {t('team.modulePills.moreCount', '+{{count}} more', { count: rest })}
        </span>
      )}
    </span>
  )
}
