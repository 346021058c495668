/*
 * Sets the file formats and image size for designs made from a template, and whether each setting
 * is a suggestion or enforced. ExportRules reads the settings from useDesignRules and writes
 * patches back. Each setting sits in an ExportSettingRow, which finds its lock by lockPath and
 * shows it through EnforcementSwitch. The value and its lock are written separately, so changing
 * one passes no new value for the other.
 */
import { Lock } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { InspectorSection } from '~/modules/canvas/editor/inspector/InspectorSection'
import { formLabels, openForms } from '~/modules/canvas/export/exportForms'
import type { DesignForm } from '~/modules/exchange/services/designs/exportDesign'
import { type ExportSetting, type ExportSettings, isEnforced } from '~/shared/drawing/permissions/exportSettings'
import { textsIn } from '~/packages/core/templates/rules/replacementSource'
import { Checkbox } from '~/shared/ui/Checkbox'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { useDesignRules } from './useDesignRules'

/**
 * The switch holds no state: it shows what it is given and reports the wish, so the caller has to
 * store it for the display to change.
 */
type SwitchProps = { label: string; enforced: boolean; onChange: (enforced: boolean) => void; disabled?: boolean }

/** Whether a setting is where people begin, or all that they get. */
export function EnforcementSwitch({ label, enforced, onChange, disabled }: SwitchProps) {
  const { t } = useTranslation('rules')
  // Explains the state that is set now, not what a click would do.
  const hint = enforced
    ? t('templatePermissions.exportSettings.enforcedHint', 'End users get only this option')
    : t('templatePermissions.exportSettings.suggestedHint', 'End users can change this')
  // The radio group works with strings, so the boolean becomes "enforced" or "suggested" on the
  // way in and is compared back on the way out.
  return (
    <span title={hint}>
      <SegmentedRadioGroup
        hideLabel
        size="sm"
        label={label}
        disabled={disabled}
        value={enforced ? 'enforced' : 'suggested'}
        options={[
          { value: 'suggested', label: t('templatePermissions.exportSettings.suggested', 'Suggested') },
          { value: 'enforced', label: t('templatePermissions.exportSettings.enforced', 'Enforced'), icon: Lock },
        ]}
        onChange={(next) => onChange(next === 'enforced')}
      />
    </span>
  )
}

type RowProps = {
  label: string
  /**
   * Names the setting whose lock this row shows, and is handed back by onToggleLock, so one
   * handler can serve several rows.
   */
  lockPath: ExportSetting
  settings: ExportSettings
  onToggleLock: (lockPath: ExportSetting, enforced: boolean) => void
  disabled?: boolean
  children: ReactNode
}

export function ExportSettingRow({ label, lockPath, settings, onToggleLock, disabled, children }: RowProps) {
  return (
    <div className="grid gap-1.5 py-1">
      <div className="flex flex-wrap items-center justify-between gap-x-2 gap-y-1 text-sm">
        {label}
        <EnforcementSwitch
          label={label}
          enforced={isEnforced(settings, lockPath)}
          disabled={disabled}
          onChange={(enforced) => onToggleLock(lockPath, enforced)}
        />
      </div>
      {children}
    </div>
  )
}

/** As which files designs leave that are made from the template. */
export function ExportRules() {
  const { t } = useTranslation('rules')
  const { exporting, writeExporting } = useDesignRules()
  // Every form on offer, taken without a limit. It gives the checkboxes their order and is the
  // base for toggle.
  const every = openForms(undefined)
  const named = textsIn(exporting.allowedFormats)
  // No named format means no limit, and the boxes then stay empty with a note that people get all.
  // The check keeps that case away from openForms, which gives the full list when it gets
  // undefined.
  const chosen = named.length > 0 ? openForms(named) : []
  const toggle = (form: DesignForm, isOn: boolean) => {
    // Rebuilt from the full list, so the order stays fixed however people click. With forms A, B
    // and C and only C chosen, switching A on gives A and C.
    const next = every.filter((one) => (one === form ? isOn : chosen.includes(one)))
    // Unchecking the last form stores undefined, which lifts the limit; it doesn't forbid all
    // export.
    writeExporting({ allowedFormats: next.length > 0 ? next : undefined })
  }
  // What both rows have in common, spread into each of them; the lock path is given per row.
  const row = {
    settings: exporting,
    // The present locks are spread first, so locking "scale" passes the lock of "allowedFormats"
    // along unchanged.
    onToggleLock: (path: ExportSetting, enforced: boolean) =>
      writeExporting({ enforced: { ...exporting.enforced, [path]: enforced } }),
  }
  // For the size, "any" stands for no stored number and is written as undefined; "2" is turned
  // back into the number 2.
  return (
    <InspectorSection title={t('export.title', 'Export')}>
      <ExportSettingRow label={t('export.formats', 'Formats')} lockPath="allowedFormats" {...row}>
        <div className="flex flex-wrap gap-x-4 gap-y-2">
          {every.map((form) => (
            <Checkbox
              key={form}
              label={formLabels[form]}
              value={chosen.includes(form)}
              onChange={(isOn) => toggle(form, isOn)}
            />
          ))}
        </div>
        {chosen.length === 0 && (
          <p className="text-xs text-muted-foreground">{t('export.any', 'Without a choice people get all of them.')}</p>
        )}
      </ExportSettingRow>
      <ExportSettingRow label={t('export.size', 'Size of images')} lockPath="scale" {...row}>
        <SegmentedRadioGroup
          hideLabel
          size="sm"
          label={t('export.size', 'Size of images')}
          value={typeof exporting.scale === 'number' ? String(exporting.scale) : 'any'}
          options={[
            { value: 'any', label: t('export.anySize', 'Any') },
            ...[1, 2, 3].map((scale) => ({ value: String(scale), label: `${scale}×` })),
          ]}
          onChange={(scale) => writeExporting({ scale: scale === 'any' ? undefined : Number(scale) })}
        />
      </ExportSettingRow>
    </InspectorSection>
  )
}
