import { type ReactNode, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { FilmComment } from '~/packages/core/recordings/film'
import type { Player } from '~/shared/recording/player'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { Comments } from './Comments'
import { type Draft, useCommentForm } from './useCommentForm'

/** How somebody from outside talks about a film. */
export type VisitorTalk = {
  filmId: string
  /** Of this browser or person, by which reactions know them. */
  ownId: string
  /** Whether nobody knows their name yet. It is asked once: whoever leaves it empty stays nameless. */
  asksName: boolean
  /** Absent where they may only read. Rejects where it was not stored. */
  post?: (draft: Draft, name: string) => Promise<unknown>
  onReact?: (comment: FilmComment, emoji: string) => void
  /** What stands below a comment, such as the answers to it. */
  below?: (comment: FilmComment) => ReactNode
}

/** Within so many milliseconds a second press is a double click, which leaves no name empty. */
const doubleClick = 600

type Props = { comments: FilmComment[]; player: Player; talk: VisitorTalk }

/** The comments on a film, for people who have no colleagues to name there. */
export function VisitorComments({ comments, player, talk }: Props) {
  const { t } = useTranslation('social')
  const { filmId, ownId, asksName, post, onReact, below } = talk
  const [name, setName] = useState('')
  const [askedAt, setAskedAt] = useState<number>()
  const mayPost = () => {
    if (!asksName) return true
    setAskedAt(askedAt ?? Date.now())
    return askedAt !== undefined && (name.trim() !== '' || Date.now() - askedAt > doubleClick)
  }
  const form = useCommentForm(player, filmId, async (draft) => post?.(draft, name.trim()), mayPost)
  return (
    <Comments
      comments={comments}
      player={player}
      ownId={ownId}
      onReact={onReact}
      below={below}
      form={post && form}
      field={
        <div className="grid gap-2">
          <Textarea
            hideLabel
            rows={1}
            label={t('addComment', 'Add a comment')}
            placeholder={t('addComment', 'Add a comment')}
            maxLength={5000}
            value={form.text}
            onChange={form.type}
          />
          {askedAt !== undefined && asksName && (
            <TextField
              // It has just been asked for.
              // oxlint-disable-next-line jsx-a11y/no-autofocus
              autoFocus
              label={t('yourName', 'Your name')}
              help={t('yourNameHelp', 'It appears beside what you add.')}
              maxLength={80}
              autoComplete="name"
              value={name}
              onChange={setName}
            />
          )}
        </div>
      }
    />
  )
}
