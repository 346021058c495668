import { Check } from 'lucide-react'
import { createElement } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { appIcon } from '~/shared/apps/appIcons'
import { Tag } from '~/shared/ui/Tag'
import type { AppBundle } from './welcome'

type Props = {
  bundle: AppBundle
  /** How many apps it holds. */
  count: number
  isChosen: boolean
  isRecommended: boolean
  onChoose: () => void
}

export function AppBundleCard({ bundle, count, isChosen, isRecommended, onChoose }: Props) {
  const { t } = useTranslation('welcome')
  const apps = t('apps.count', { count, defaultValue_one: '{{count}} app', defaultValue_other: '{{count}} apps' })
  return (
    <label className="flex items-center gap-3 rounded-lg border bg-card p-3 text-sm hover:bg-hover has-checked:border-primary has-checked:ring-1 has-checked:ring-primary has-focus-visible:outline-2 has-focus-visible:outline-offset-2 has-focus-visible:outline-ring">
      <input type="radio" name="bundle" className="sr-only" checked={isChosen} onChange={onChoose} />
      <span className="flex size-9 shrink-0 items-center justify-center rounded-md bg-muted text-muted-foreground">
        {createElement(appIcon(bundle.icon), { size: 18, 'aria-hidden': true })}
      </span>
      <span className="min-w-0 flex-1">
        <span className="flex flex-wrap items-center gap-x-2 font-medium">
          {t(`bundle.${bundle.id}.name`, bundle.name)}
          {isRecommended && <Tag color="blue">{t('apps.recommended', 'Recommended')}</Tag>}
        </span>
        {bundle.description && (
          <span className="block text-xs text-muted-foreground">
            {t(`bundle.${bundle.id}.text`, bundle.description)}
          </span>
        )}
        <span className="block text-xs text-subtle-foreground">
          {apps}
          {bundle.aiCount > 0 && ` (${bundle.aiCount} ${t('apps.ai', 'AI')})`}
        </span>
      </span>
      {isChosen && <Check size={16} className="shrink-0 text-primary-text" aria-hidden />}
    </label>
  )
}
