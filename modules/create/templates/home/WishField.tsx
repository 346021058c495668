import { Search, X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'

type Props = { value: string; onChange: (value: string) => void }

/** The one field in which people say what they need. */
export function WishField({ value: known, onChange }: Props) {
  const { t } = useTranslation('templates')
  const isWide = useMatchMedia('(min-width: 48rem)')
  // The address follows a moment later than people type.
  const [typed, setTyped] = useState<string>()
  const value = typed ?? known
  const write = (next: string) => {
    setTyped(next)
    onChange(next)
  }
  return (
    <label className="flex h-12 w-full items-center gap-3 rounded-lg border border-input/70 bg-card ps-4 pe-2 text-lg shadow-xs focus-within:border-primary focus-within:outline-2 focus-within:outline-primary/25 md:h-14">
      <Search size={20} className="shrink-0 text-subtle-foreground" aria-hidden />
      <input
        type="search"
        enterKeyHint="search"
        autoComplete="off"
        aria-label={t('search', 'Search templates')}
        placeholder={
          isWide
            ? t('need', 'What do you need? A menu, a post for the autumn sale')
            : t('needShort', 'What do you need?')
        }
        value={value}
        onChange={(event) => write(event.target.value)}
        onBlur={() => setTyped(undefined)}
        onKeyDown={(event) => {
          if (event.key !== 'Escape' || !value) return
          event.stopPropagation()
          write('')
        }}
        className="h-full min-w-0 flex-1 appearance-none bg-transparent outline-none [&::-webkit-search-cancel-button]:hidden"
      />
      {value && (
        <IconButton
          icon={X}
          iconSize={18}
          label={t('common:clearSearch', 'Clear search')}
          onClick={() => onChange('')}
        />
      )}
    </label>
  )
}
