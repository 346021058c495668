import { X } from 'lucide-react'
import type { ComponentProps } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from './classes'
import { fieldEdge, type FieldSize } from './fieldBox'
import { OptionMark } from './OptionMark'
import type { Option } from './options'

type Props = Omit<ComponentProps<'input'>, 'className' | 'size' | 'onChange'> & {
  tags: Option[]
  onRemove: (tag: Option) => void
  value: string
  onChange: (text: string) => void
  size?: FieldSize
  /** Without an edge, in a row that has its own. */
  isPlain?: boolean
}

const heights: Record<FieldSize, string> = { sm: 'min-h-7', md: 'min-h-8', lg: 'min-h-10 px-1.5' }

/** A field whose chosen entries stand in it as removable tags, before what is being typed. */
export function TagsBox({ tags, onRemove, value, onChange, size = 'md', isPlain, placeholder, ...input }: Props) {
  const { t } = useTranslation('common')
  return (
    <label
      htmlFor={input.id}
      className={classes(
        'flex min-w-0 flex-wrap items-center gap-1 px-1 py-0.5 has-[input:disabled]:opacity-50',
        isPlain ? 'text-sm pointer-coarse:text-lg' : fieldEdge(size),
        heights[size],
      )}
    >
      {/* The field must not grow as it is left, or the button below slips away from under the pointer. So what is typed
          takes the room that its tag will need. */}
      {tags.map((tag) => (
        <span
          key={tag.value}
          className="inline-flex h-5.5 max-w-[calc(100%-.5rem)] items-center gap-1.5 rounded-sm bg-muted ps-1.5 pe-0.5 text-foreground"
        >
          <OptionMark option={tag} />
          <span className="truncate">{tag.label}</span>
          <button
            type="button"
            tabIndex={-1}
            disabled={input.disabled}
            aria-label={t('removeNamed', 'Remove {{name}}', { name: tag.label })}
            onMouseDown={(event) => event.preventDefault()}
            onClick={() => onRemove(tag)}
            className="touch-target relative flex size-4.5 items-center justify-center rounded-xs text-subtle-foreground hover:bg-hover hover:text-foreground"
          >
            <X size={12} aria-hidden />
          </button>
        </span>
      ))}
      <input
        {...input}
        value={value}
        onChange={(event) => onChange(event.target.value)}
        placeholder={tags.length === 0 ? placeholder : undefined}
        onKeyDown={(event) => {
          const last = tags.at(-1)
          if (event.key === 'Backspace' && !value && last) onRemove(last)
          else input.onKeyDown?.(event)
        }}
        className={classes(
          'h-5.5 w-0 bg-transparent outline-none',
          value
            ? 'field-sizing-content max-w-full min-w-24 flex-auto ps-1.5 pe-9 supports-[field-sizing:content]:w-auto'
            : 'flex-1',
          !value && (tags.length === 0 ? 'min-w-24 px-1.5' : 'min-w-1'),
        )}
      />
    </label>
  )
}
