import { colon } from '~/packages/core/languages/colon'
import { useId } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { accessLevelLabels, moduleCatalogue } from '~/packages/core/rights/moduleCatalogue'
import {
  accessLevels,
  moduleKeys,
  type AccessLevel,
  type ModuleKey,
  type ModulePermissions,
} from '~/packages/core/rights/modulePermissions'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { staffLevelLabel } from './staffLevelLabel'

const widths: Record<AccessLevel, string> = {
  none: 'w-12',
  view: 'w-10',
  contribute: 'w-16',
  manage: 'w-15',
  admin: 'w-17',
}

type Props = {
  /** What the table is about, for screen readers. */
  label: string
  levels: ModulePermissions
  /** Where there is room for it: what belongs to each module. */
  isExplained?: boolean
  /** What the role gives by itself; levels that differ are marked, and can be reset. */
  base?: ModulePermissions
  /** Undefined resets the module to what the role gives. Without it the levels can only be read. */
  onChange?: (module: ModuleKey, level: AccessLevel | undefined) => void
}

/** What somebody may do, one module a row. */
export function AccessTable({ label, levels, isExplained, base, onChange }: Props) {
  const { t } = useTranslation('ui-settings')
  const id = useId()
  return (
    <table aria-label={label} className="w-full table-fixed text-sm">
      <thead className="text-2xs text-muted-foreground">
        <tr>
          <th>
            <span className="sr-only">{t('team.access.module', 'Module')}</span>
          </th>
          {accessLevels.map((level) => (
            <th
              key={level}
              className={classes(
                'px-0.5 pb-1.5 text-center align-bottom font-medium wrap-break-word hyphens-auto',
                widths[level],
              )}
            >
              {t(accessLevelLabels[level].key, accessLevelLabels[level].english)}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>
        {moduleKeys.map((module) => {
          const { name, description } = moduleCatalogue[module]
          const level = levels[module]
          const isException = base !== undefined && base[module] !== level
          const words = staffLevelLabel(module, level)
          return (
            <tr key={module} className={classes('border-t', isException && 'bg-amber-soft/60')}>
              <th scope="row" className="py-1.5 pe-1 text-start font-normal">
                {t(name.key, name.english)}
                {isExplained && (
                  <span className="block text-xs text-muted-foreground max-sm:hidden">
                    {t(description.key, description.english)}
                  </span>
                )}
                {isException && (
                  <span className="flex flex-wrap items-center gap-x-2 text-xs text-amber-text">
                    <span>
                      {t('team.access.exception', 'Exception: {{level}}', { level: t(words.key, words.english) })}
                    </span>
                    {onChange && (
                      <Button variant="link" size="xs" onClick={() => onChange(module, undefined)}>
                        {t('team.access.reset', 'Reset')}
                      </Button>
                    )}
                  </span>
                )}
              </th>
              {accessLevels.map((one) => (
                <td key={one} className="text-center align-middle">
                  <input
                    type="radio"
                    name={`${id}-${module}`}
                    checked={one === level}
                    disabled={!onChange}
                    onChange={() => onChange?.(module, one)}
                    aria-label={`${t(name.key, name.english)}${colon()}${t(accessLevelLabels[one].key, accessLevelLabels[one].english)}`}
                    className="touch-target relative inline-flex size-4 appearance-none items-center justify-center rounded-full border border-input bg-card align-middle before:size-1.5 before:rounded-full checked:border-primary checked:bg-primary checked:before:bg-primary-foreground disabled:opacity-60"
                  />
                </td>
              ))}
            </tr>
          )
        })}
      </tbody>
    </table>
  )
}
