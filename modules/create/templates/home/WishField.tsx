import { ArrowRight, Search, X } from 'lucide-react'
import { type ReactNode, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { ClarificationModal } from './ClarificationModal'
import { type AmbiguousTerm, clarifiedWish, detectCreationIntent } from './creationIntents'

type Props = {
  value: string
  /** Told of each letter, where a list follows them. */
  onChange?: (value: string) => void
  /** Enter takes the words as a description of what is needed. */
  onWish: (value: string) => void
  /** Opens the template that is called so, and says whether there is one. */
  openNamed?: (name: string) => Promise<boolean>
  /** What opens below it while somebody types. */
  suggest?: (typed: string) => ReactNode
}

/** The one field in which people say what they need. */
export function WishField({ value: known, onChange, onWish, openNamed, suggest }: Props) {
  const { t } = useTranslation('templates')
  const isWide = useMatchMedia('(min-width: 48rem)')
  const field = useRef<HTMLInputElement>(null)
  // The address follows a moment later than people type.
  const [typed, setTyped] = useState<string>()
  const [isIn, setIn] = useState(false)
  const [term, setTerm] = useState<AmbiguousTerm | null>(null)
  const value = isIn || !onChange ? (typed ?? known) : known
  const write = (next: string) => {
    setTyped(next)
    onChange?.(next)
  }
  const wish = (words: string) => {
    setTerm(null)
    setTyped(words)
    onWish(words)
  }
  const submit = async () => {
    const name = value.trim()
    if (name && (await openNamed?.(name).catch(() => false))) return
    const { ambiguousTerm } = detectCreationIntent(value)
    if (ambiguousTerm) setTerm(ambiguousTerm)
    else if (value.trim()) wish(value)
  }
  return (
    // What happens within reaches it, whichever part has the focus.
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions
    <search
      className="relative block"
      onFocus={() => setIn(true)}
      onBlur={({ currentTarget, relatedTarget }) => {
        if (currentTarget.contains(relatedTarget)) return
        setIn(false)
        // A list may have been cleared from elsewhere.
        if (onChange) setTyped(undefined)
      }}
      onKeyDown={(event) => {
        if (event.key !== 'Escape' || !isIn || !value) return
        event.stopPropagation()
        if (event.target === field.current) write('')
        else field.current?.focus()
      }}
    >
      <label className="flex h-12 w-full items-center gap-3 rounded-lg border border-input/70 bg-card ps-4 pe-2 text-lg shadow-xs focus-within:border-primary focus-within:outline-2 focus-within:outline-primary/25 md:h-14">
        <Search size={20} className="shrink-0 text-subtle-foreground" aria-hidden />
        <input
          ref={field}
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
          onKeyDown={(event) => {
            if (event.key === 'Enter' && !event.nativeEvent.isComposing) void submit()
            const [first] = event.currentTarget.closest('search')?.querySelectorAll<HTMLElement>('ul button') ?? []
            if (event.key !== 'ArrowDown' || !first) return
            event.preventDefault()
            event.stopPropagation()
            first.focus()
          }}
          className="h-full min-w-0 flex-1 appearance-none bg-transparent outline-none [&::-webkit-search-cancel-button]:hidden"
        />
        {value && (
          <IconButton
            icon={X}
            iconSize={18}
            label={t('common:clearSearch', 'Clear search')}
            onClick={() => write('')}
          />
        )}
        {suggest && (
          <button
            type="button"
            aria-label={t('find', 'Find templates')}
            disabled={!value.trim()}
            onClick={() => void submit()}
            className="flex size-9 shrink-0 items-center justify-center rounded-md bg-primary text-primary-foreground hover:bg-primary-hover disabled:opacity-50 md:size-10"
          >
            <ArrowRight size={18} className="rtl:-scale-x-100" aria-hidden />
          </button>
        )}
      </label>
      {isIn && !term && value.trim().length > 1 && suggest?.(value)}
      {term && (
        <ClarificationModal
          term={term}
          onSelect={(meant) => wish(clarifiedWish(value, term, meant))}
          onClose={() => setTerm(null)}
        />
      )}
    </search>
  )
}
