/*
 * Offers the group colours as round radio buttons, with the colour itself as background and its
 * translated name for screen readers and as a tooltip.
 */
import { useId } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FormField } from '~/shared/ui/FormField'
import { groupColors } from './groupColors'

/**
 * With null no colour is checked.
 */
type Props = { label: string; value: string | null; onChange: (color: string) => void }

/** One of the nine colours by which groups and roles are told apart. */
export function ColorChoice({ label, value, onChange }: Props) {
  const { t } = useTranslation('ui-settings')
  // Unique per instance, so two choices on one page don't become a single radio group.
  const name = useId()
  // The stored value is put in capitals before comparing, so "#ab12cd" finds "#AB12CD"; the values
  // in groupColors therefore have to be in capitals.
  return (
    <FormField label={label}>
      {(control) => (
        <div {...control} role="radiogroup" className="flex h-8 max-w-58 items-center justify-between ps-0.5">
          {groupColors.map((color) => (
            <input
              key={color.value}
              type="radio"
              name={name}
              aria-label={t(color.label.key, color.label.english)}
              title={t(color.label.key, color.label.english)}
              checked={color.value === value?.toUpperCase()}
              onChange={() => onChange(color.value)}
              style={{ background: color.value }}
              className="touch-target relative size-5 appearance-none rounded-full checked:ring-2 checked:ring-foreground checked:ring-offset-2 checked:ring-offset-popover"
            />
          ))}
        </div>
      )}
    </FormField>
  )
}
