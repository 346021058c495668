/*
 * Offers a row of buttons that set the rights of the chosen elements to a common starting point.
 * The rules object does the work: beginWith applies a preset, and beganWith tells which one is
 * marked as active. No choice is remembered here.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type Text, text } from '~/packages/core/text'
import type { RulePreset } from '~/shared/drawing/permissions/kindOperations'
import { classes } from '~/shared/ui/classes'
import type { ElementRules } from './useElementRules'

/**
 * The order of the keys is the order of the buttons. The record type requires a label for each
 * RulePreset, so the list below is complete.
 */
const labels: Record<RulePreset, Text> = {
  fullyEditable: text('common:permissions.presetFullyEditable', 'Fully Editable'),
  contentOnly: text('common:permissions.presetContentOnly', 'Content Only'),
  positionOnly: text('common:permissions.presetPositionOnly', 'Position Only'),
  viewOnly: text('common:permissions.presetViewOnly', 'View Only'),
  templateField: text('common:permissions.presetTemplateField', 'Template Field'),
}

/** Beginnings, from which single rights can be set. */
export function PresetButtons({ rules }: { rules: ElementRules }) {
  const { t } = useTranslation('rules')
  const presets = Object.keys(labels) as RulePreset[]
  // The first match wins, and without one no button is pressed. The function is handed over bare,
  // so it has to work without being called on rules.
  const active = presets.find(rules.beganWith)
  return (
    <fieldset className="flex min-w-0 flex-wrap gap-1">
      <legend className="sr-only">{t('presets', 'Begin with')}</legend>
      {presets.map((preset) => (
        <button
          key={preset}
          type="button"
          aria-pressed={preset === active}
          onClick={() => rules.beginWith(preset)}
          className={classes(
            'touch-target relative h-6 rounded-full px-2.5 text-xs font-medium',
            preset === active ? 'bg-primary-soft text-primary-text' : 'bg-muted hover:bg-hover',
          )}
        >
          {t(labels[preset].key, labels[preset].english)}
        </button>
      ))}
    </fieldset>
  )
}
