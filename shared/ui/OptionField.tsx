import { ChevronDown, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { FieldSize } from './fieldBox'
import { FieldPopover } from './FieldPopover'
import { FormField, type FieldWords } from './FormField'
import { FoundOptions } from './FoundOptions'
import { Input } from './Input'
import { OptionMark } from './OptionMark'
import type { Option } from './options'
import { useOptionSearch, type SearchRules } from './useOptionSearch'

export type OptionFieldLook = FieldWords & {
  placeholder?: string
  size?: FieldSize
  inset?: boolean
  disabled?: boolean
}

type Props = OptionFieldLook &
  SearchRules & {
    chosen: Option | null | undefined
    onChoose: (option: Option | null) => void
  }

/** One option found by typing: what `Combobox`, `PersonPicker` and `RecordPicker` share. */
export function OptionField({
  label,
  hideLabel,
  help,
  problem,
  required,
  placeholder,
  size,
  inset,
  disabled,
  chosen,
  onChoose,
  ...rules
}: Props) {
  const { t } = useTranslation('common')
  const search = useOptionSearch({ ...rules, current: chosen?.value, onChoose })
  const leave = () => {
    if (search.text === '' && chosen && !required) onChoose(null)
    search.leave()
  }
  return (
    <FormField {...{ label, hideLabel, help, required }} problem={search.problem ?? problem}>
      {(control) => (
        <FieldPopover
          isOpen={search.isOpen}
          onClose={search.hide}
          field={
            <Input
              {...control}
              {...search.input}
              value={search.text ?? chosen?.label ?? ''}
              onFocus={(event) => event.target.select()}
              onClick={(event) => {
                // What is typed next replaces the choice, also in a field that has the focus already.
                if (search.text === undefined) event.currentTarget.select()
                search.input.onClick()
              }}
              onBlur={leave}
              placeholder={placeholder ?? t('choose', 'Choose')}
              disabled={disabled}
              size={size}
              inset={inset}
              prefix={chosen && search.text === undefined && <OptionMark option={chosen} />}
              suffix={
                <>
                  {chosen && !required && !disabled && (
                    <button
                      type="button"
                      tabIndex={-1}
                      aria-label={t('clear', 'Clear')}
                      onClick={() => onChoose(null)}
                      className="touch-target relative hidden rounded-xs group-focus-within/field:flex group-hover/field:flex hover:text-foreground"
                    >
                      <X size={14} aria-hidden />
                    </button>
                  )}
                  <ChevronDown size={14} aria-hidden />
                </>
              }
            />
          }
        >
          <FoundOptions
            label={label}
            search={search}
            isSearching={rules.isSearching}
            hasFailed={rules.hasFailed}
            isChosen={(option) => option.value === chosen?.value}
          />
        </FieldPopover>
      )}
    </FormField>
  )
}
