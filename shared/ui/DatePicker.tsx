import { CalendarDays } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from './Button'
import { nextWorkWeek } from './days'
import type { FieldSize } from './fieldBox'
import { FieldPopover } from './FieldPopover'
import { FormField, type FieldWords } from './FormField'
import { Input } from './Input'
import { LazyCalendar } from './LazyCalendar'
import { useDayText } from './useDayText'
import { useToday } from './useToday'

type Props = FieldWords & {
  /** "2026-05-14" */
  value: string | null
  onChange: (day: string | null) => void
  min?: string
  max?: string
  placeholder?: string
  size?: FieldSize
  disabled?: boolean
}

/** A day, typed in any usual form or picked. */
export function DatePicker({
  label,
  hideLabel,
  help,
  problem,
  required,
  value,
  onChange,
  min,
  max,
  placeholder,
  size,
  disabled,
}: Props) {
  const { t, i18n } = useTranslation('common')
  const [opened, setOpened] = useState<'pointer' | 'keys'>()
  const day = useDayText({ value, onChange, min, max })
  const today = useToday()
  const shortcuts = [
    { label: t('today', 'Today'), day: today },
    { label: t('nextWeek', 'Next week'), day: nextWorkWeek(today, i18n.language) },
  ].filter((shortcut) => (!min || shortcut.day >= min) && (!max || shortcut.day <= max))
  const pick = (picked: string | null) => {
    onChange(picked)
    setOpened(undefined)
  }

  return (
    <FormField {...{ label, hideLabel, help, required }} problem={problem ?? day.problem}>
      {(control) => (
        <FieldPopover
          isOpen={opened !== undefined}
          onClose={() => setOpened(undefined)}
          label={label}
          field={
            <Input
              {...control}
              {...day.input}
              onBlur={day.leave}
              onClick={() => setOpened('pointer')}
              onKeyDown={(event) => {
                if (event.key === 'Enter') day.leave()
                if (event.key !== 'ArrowDown') return
                event.preventDefault()
                day.leave()
                setOpened('keys')
              }}
              placeholder={placeholder}
              disabled={disabled}
              size={size}
              suffix={<CalendarDays size={14} aria-hidden />}
            />
          }
        >
          <LazyCalendar
            key={`${opened}${value}`}
            autoFocus={opened === 'keys'}
            chosen={value}
            onPick={pick}
            min={min}
            max={max}
          />
          <div className="mt-2 flex gap-1 border-t pt-2">
            {shortcuts.map((shortcut) => (
              <Button key={shortcut.label} size="sm" variant="soft" onClick={() => pick(shortcut.day)}>
                {shortcut.label}
              </Button>
            ))}
            {value && !required && (
              <span className="ms-auto">
                <Button size="sm" variant="ghost" onClick={() => pick(null)}>
                  {t('clear', 'Clear')}
                </Button>
              </span>
            )}
          </div>
        </FieldPopover>
      )}
    </FormField>
  )
}
