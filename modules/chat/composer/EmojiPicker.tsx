import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { SearchField } from '~/shared/ui/SearchField'
import { emojis } from './emojis'

/** Signs to choose from, found by what they show. */
export function EmojiPicker({ onChoose }: { onChoose: (sign: string) => void }) {
  const { t } = useTranslation('chat')
  const [query, setQuery] = useState('')
  const found = emojis.filter(({ words }) => words.includes(query.trim().toLowerCase()))
  return (
    <div className="grid gap-2">
      <SearchField label={t('findEmoji', 'Search emoji')} value={query} onChange={setQuery} />
      <div className="grid max-h-56 grid-cols-8 overflow-y-auto">
        {found.map(({ sign, words }) => (
          <button
            key={sign}
            type="button"
            aria-label={words}
            title={words}
            onClick={() => onChoose(sign)}
            className="flex size-8 items-center justify-center rounded-md text-lg hover:bg-hover"
          >
            {sign}
          </button>
        ))}
      </div>
      {found.length === 0 && (
        <p className="py-4 text-center text-muted-foreground">{t('noEmoji', 'Nothing has this name')}</p>
      )}
    </div>
  )
}
