import { useQuery } from '@tanstack/react-query'
import { useEffect, useMemo, useState } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { holdsWords } from '~/shared/ui/optionSearch'
import { SearchField } from '~/shared/ui/SearchField'
import { useCustomEmojis } from '~/modules/chat/emoji/customEmojis'
import { ReactionSign } from '~/modules/chat/emoji/CustomEmojiMark'
import { EmojiImage } from '~/modules/chat/emoji/EmojiImage'
import { frequentEmojis, knowsFewEmojis, ownReactionsQuery, recordEmojiUse } from '~/modules/chat/emoji/frequentEmojis'
import { SkinTonePicker } from '~/modules/chat/emoji/SkinTonePicker'
import { useChatPreferences } from '~/modules/chat/preferences/useChatPreferences'
import { inTone, isSameSign, loadEmojis, useEmojis } from './emojis'

/** All others are found by their names. */
const most = 240
const none = {}

type Props = {
  /** Large ones above the search. */
  first?: string[]
  onChoose: (sign: string) => void
  /** The text leaves the workspace, whose own signs nobody knows elsewhere. */
  isForOutside?: boolean
}

/** Signs to choose from, found by what they show; those of the workspace first. */
export function EmojiPicker({ first = [], onChoose: pass, isForOutside = false }: Props) {
  const { t, i18n } = useTranslation('chat')
  const [query, setQuery] = useState('')
  const emojis = useEmojis()
  const { skinTone } = useChatPreferences().preferences.emoji
  const [isNew] = useState(knowsFewEmojis)
  const { data: reacted = none } = useQuery({ ...ownReactionsQuery(useUserId()), enabled: isNew })
  // What is chosen now comes to its place the next time.
  const often = useMemo(() => frequentEmojis(reacted), [reacted])
  const frequent = often.filter((sign) => !isForOutside || !sign.startsWith(':'))
  const nameOf = (sign: string) =>
    emojis.find((emoji) => isSameSign(emoji.sign, sign))?.name ?? sign.replaceAll(':', '')
  const onChoose = (sign: string) => {
    recordEmojiUse(sign, reacted)
    pass(sign)
  }
  useEffect(() => loadEmojis(i18n.language), [i18n.language])
  const wanted = query.trim().toLowerCase()
  const own = useCustomEmojis().filter(({ name }) => !isForOutside && name.includes(wanted))
  const found = emojis.filter(({ words }) => holdsWords(words, wanted)).slice(0, most)
  const button = 'flex size-8 items-center justify-center rounded-md text-lg hover:bg-hover'
  return (
    <div className="grid gap-2">
      {first.length > 0 && (
        <div className="flex justify-between border-b pb-2">
          {first.map((sign) => (
            <button
              key={sign}
              type="button"
              aria-label={nameOf(sign)}
              title={nameOf(sign)}
              // These are at hand already.
              onClick={() => pass(sign)}
              className="size-9 rounded-md text-xl hover:bg-hover"
            >
              {sign}
            </button>
          ))}
        </div>
      )}
      <div className="flex items-center gap-1">
        <span className="min-w-0 flex-1">
          <SearchField label={t('findEmoji', 'Search emoji')} value={query} onChange={setQuery} />
        </span>
        <SkinTonePicker />
      </div>
      {!wanted && frequent.length > 0 && (
        <div className="grid grid-cols-8 border-b pb-2">
          <h3 className="col-span-full text-xs text-subtle-foreground">{t('frequentEmojis', 'Frequently used')}</h3>
          {frequent.map((sign) => (
            <button
              key={sign}
              type="button"
              aria-label={nameOf(sign)}
              title={nameOf(sign)}
              onClick={() => onChoose(sign)}
              className={button}
            >
              <ReactionSign emoji={sign} />
            </button>
          ))}
        </div>
      )}
      <div className="grid max-h-56 grid-cols-8 overflow-y-auto">
        {own.map(({ id, name, image_url }) => (
          <button
            key={id}
            type="button"
            aria-label={name}
            title={`:${name}:`}
            onClick={() => onChoose(`:${name}:`)}
            className={button}
          >
            <EmojiImage src={image_url} alt="" />
          </button>
        ))}
        {found.map((emoji) => (
          <button
            key={emoji.sign}
            type="button"
            aria-label={emoji.name}
            title={emoji.name}
            onClick={() => onChoose(inTone(emoji, skinTone))}
            className={button}
          >
            {inTone(emoji, skinTone)}
          </button>
        ))}
      </div>
      {found.length + own.length === 0 && (
        <p className="py-4 text-center text-muted-foreground">{t('noEmoji', 'No emoji has this name')}</p>
      )}
    </div>
  )
}
