/*
 * Draws a quoted message with the picture and name of its author, and the picture alone for use
 * elsewhere. The author is looked up in people, and the text is left to Snippet.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Avatar } from '~/shared/ui/Avatar'
import type { People } from '~/modules/chat/channels/channel'
import { Snippet } from './Snippet'
import type { Quoted } from './triage'

/**
 * An id that people doesn't hold, or none, gives "?" without a picture.
 */
export function Face({ id = '', people, size }: { id?: string; people: People; size: 20 | 28 }) {
  const person = people.get(id)
  return <Avatar name={person?.display_name ?? '?'} url={person?.avatar_url} size={size} />
}

type SaidProps = { part: Quoted; people: People; hasName: boolean; ownName?: string }

/** A message as a card quotes it. */
export function Said({ part, people, hasName, ownName }: SaidProps) {
  // Without a name the column for the picture stays, empty but as wide as before, so that several
  // messages of one person line up. A part with neither text nor file is shown as deleted.
  const { t } = useTranslation('chat')
  return (
    <div className="flex gap-2">
      <span className="w-7 shrink-0">{hasName && <Face id={part.user_id} people={people} size={28} />}</span>
      <div className="min-w-0 flex-1">
        {hasName && (
          <p className="truncate font-semibold">
            {people.get(part.user_id)?.shortName ?? t('formerColleague', 'Former colleague')}
          </p>
        )}
        <p className="line-clamp-3 wrap-anywhere">
          {part.text || part.file ? (
            <Snippet quoted={part} ownName={ownName} />
          ) : (
            <span className="text-muted-foreground">{t('wasDeleted', 'This message was deleted')}</span>
          )}
        </p>
      </div>
    </div>
  )
}
