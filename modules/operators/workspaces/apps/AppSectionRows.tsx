import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Switch } from '~/shared/ui/Switch'
import { Tag } from '~/shared/ui/Tag'
import type { AppSection, MenuItem } from './apps'

type Props = {
  section: AppSection
  enabled: ReadonlySet<string>
  core: ReadonlySet<string>
  isBusy: boolean
  isHidden: (navItemId: string) => boolean
  onToggle: (appId: string, isOn: boolean) => void
  onShow: (navItemId: string, isShown: boolean) => void
  onDisable: () => void
}

/** The apps of one section, each with its menu items below it. */
export function AppSectionRows({ section, enabled, core, isBusy, isHidden, onToggle, onShow, onDisable }: Props) {
  const { t } = useTranslation('admin')
  const canEnd = section.apps.some(({ id }) => enabled.has(id) && !core.has(id))
  const items = (some: MenuItem[], isOff = false) =>
    some.length > 0 && (
      <ul className="mt-2 flex flex-wrap gap-x-5 gap-y-2">
        {some.map(({ id, label }) => (
          <li key={id}>
            <Checkbox
              label={label}
              value={!isHidden(id)}
              disabled={isOff}
              onChange={(isShown) => onShow(id, isShown)}
            />
          </li>
        ))}
      </ul>
    )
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
        {section.apps.map(({ id, name, description, navItems }) => {
          const isOn = enabled.has(id)
          return (
            <li key={id} className="py-3">
              <div className="flex items-center gap-3">
                <div className="min-w-0 flex-1">
                  <Switch
                    label={name}
                    help={description}
                    value={isOn}
                    disabled={isBusy}
                    onChange={(next) => onToggle(id, next)}
                  />
                </div>
                {core.has(id) && <Tag>{t('apps.core', 'Core')}</Tag>}
              </div>
              {items(navItems, !isOn)}
            </li>
          )
        })}
        {section.orphanNavItems.length > 0 && <li className="pt-1 pb-3">{items(section.orphanNavItems)}</li>}
      </ul>
    </section>
  )
}
