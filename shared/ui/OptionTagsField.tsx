import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FieldPopover } from './FieldPopover'
import { FormField } from './FormField'
import { FoundOptions } from './FoundOptions'
import type { OptionFieldLook } from './OptionField'
import type { Option } from './options'
import { TagsBox } from './TagsBox'
import { useOptionSearch, type SearchRules } from './useOptionSearch'

type Props = Omit<OptionFieldLook, 'inset'> &
  SearchRules & {
    chosen: Option[]
    onChoose: (options: Option[]) => void
  }

/** Several options found by typing: what `MultiSelect`, `PersonPicker` and `RecordPicker` share. */
export function OptionTagsField({
  label,
  hideLabel,
  help,
  problem,
  required,
  placeholder,
  size,
  disabled,
  chosen,
  onChoose,
  ...rules
}: Props) {
  const { t } = useTranslation('common')
  const isChosen = (option: Option) => chosen.some(({ value }) => value === option.value)
  const remove = (option: Option) => onChoose(chosen.filter(({ value }) => value !== option.value))
  const search = useOptionSearch({
    ...rules,
    isChosen,
    onChoose: (option) => (isChosen(option) ? remove(option) : onChoose([...chosen, option])),
  })
  return (
    <FormField {...{ label, hideLabel, help, required }} problem={search.problem ?? problem}>
      {(control) => (
        <FieldPopover
          isOpen={search.isOpen}
          onClose={search.hide}
          field={
            <TagsBox
              {...control}
              {...search.input}
              tags={chosen}
              onRemove={remove}
              value={search.text ?? ''}
              onBlur={search.leave}
              placeholder={placeholder ?? t('choose', 'Choose')}
              disabled={disabled}
              size={size}
            />
          }
        >
          <FoundOptions
            label={label}
            search={search}
            isSearching={rules.isSearching}
            hasFailed={rules.hasFailed}
            isChosen={isChosen}
            isMultiple
          />
        </FieldPopover>
      )}
    </FormField>
  )
}
