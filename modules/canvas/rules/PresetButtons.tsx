import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type Text, text } from '~/packages/core/text'
import { presetOperations, type RulePreset } from '~/shared/drawing/permissions/kindOperations'
import type { Operation } from '~/packages/core/templates/rules/permissionCatalogue'
import { classes } from '~/shared/ui/classes'
import type { ElementRules } from './useElementRules'

const labels: Record<RulePreset, Text> = {
  fullyEditable: text('common:permissions.presetFullyEditable', 'Fully Editable'),
  contentOnly: text('common:permissions.presetContentOnly', 'Content Only'),
  positionOnly: text('common:permissions.presetPositionOnly', 'Position Only'),
  viewOnly: text('common:permissions.presetViewOnly', 'View Only'),
  templateField: text('common:permissions.presetTemplateField', 'Template Field'),
}

type Props = { rules: ElementRules; operations: Operation[] }

/** Beginnings, from which single rights can be set. */
export function PresetButtons({ rules, operations }: Props) {
  const { t } = useTranslation('rules')
  const isActive = (preset: RulePreset) =>
    operations.every((operation) => rules.read(operation).isAllowed === presetOperations[preset].has(operation))
  const active = (Object.keys(labels) as RulePreset[]).find(isActive)
  return (
    <fieldset className="flex min-w-0 flex-wrap gap-1">
      <legend className="sr-only">{t('presets', 'Begin with')}</legend>
      {Object.entries(labels).map(([preset, { key, english }]) => (
        <button
          key={preset}
          type="button"
          aria-pressed={preset === active}
          onClick={() => rules.allow(operations, (operation) => presetOperations[preset as RulePreset].has(operation))}
          className={classes(
            'touch-target relative h-6 rounded-full px-2.5 text-xs font-medium',
            preset === active ? 'bg-primary-soft text-primary-text' : 'bg-muted hover:bg-hover',
          )}
        >
          {t(key, english)}
        </button>
      ))}
    </fieldset>
  )
}
