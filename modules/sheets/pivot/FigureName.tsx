/*
 * An input that holds its own text while somebody types and reports the trimmed name on blur, if
 * it differs from the one given. Enter and Escape both end in that blur.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'

type Props = { field: string; name: string; onRename: (name: string) => void }

/** The name under which a figure stands above its column. */
export function FigureName({ field, name, onRename }: Props) {
  const { t } = useTranslation('sheets')
  return (
    <input
      aria-label={t('pivot.figureName', 'Name of {{field}} in the table', { field })}
      title={name}
      defaultValue={name}
      maxLength={100}
      size={1}
      onKeyDown={(event) => {
        // The old name has to be back before the blur, or the blur would report what was typed.
        if (event.key === 'Escape') event.currentTarget.value = name
        if (event.key === 'Enter' || event.key === 'Escape') event.currentTarget.blur()
      }}
      onBlur={({ target }) => {
        const next = target.value.trim()
        // An emptied input falls back to the name of the field.
        if (next !== name) onRename(next || field)
      }}
      className="h-7 min-w-0 flex-1 truncate rounded-xs bg-transparent px-1 outline-none focus-visible:ring-2 focus-visible:ring-ring"
    />
  )
}
