import { Search, X } from 'lucide-react'
import type { ComponentProps } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Input } from './Input'

type Props = Omit<ComponentProps<typeof Input>, 'prefix' | 'suffix' | 'type' | 'placeholder' | 'inset'> & {
  /** "Search invoices": shown while the field is empty. */
  label: string
}

export function SearchField({ label, value, onChange, ...input }: Props) {
  const { t } = useTranslation('common')
  return (
    <Input
      enterKeyHint="search"
      autoComplete="off"
      {...input}
      type="search"
      aria-label={label}
      placeholder={label}
      value={value}
      onChange={onChange}
      onKeyDown={(event) => {
        input.onKeyDown?.(event)
        if (event.key !== 'Escape' || !value) return
        event.stopPropagation()
        onChange('')
      }}
      prefix={<Search size={14} aria-hidden />}
      suffix={
        value && (
          <button
            type="button"
            aria-label={t('clearSearch', 'Clear search')}
            onClick={() => onChange('')}
            className="touch-target relative rounded-xs hover:text-foreground"
          >
            <X size={14} aria-hidden />
          </button>
        )
      }
    />
  )
}
