import { ArrowUp, Clock, Plus, Smile, Trash2 } from 'lucide-react'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { mentionPieces, plainComment } from '~/modules/recordings/services/recordings'
import { commentEmoji, type FilmComment } from '~/packages/core/recordings/film'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { clockText } from '~/shared/recording/clockText'
import { type Player, usePlayer } from '~/shared/recording/player'
import { Avatar } from '~/shared/ui/Avatar'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { Moment } from '~/shared/ui/Moment'
import { Tag } from '~/shared/ui/Tag'
import type { CommentFormState } from './useCommentForm'

type Props = {
  comments: FilmComment[]
  player: Player
  /** Of this person or browser, by which reactions know them. */
  ownId: string
  /** Absent where nobody reacts to comments. */
  onReact?: (comment: FilmComment, emoji: string) => void
  /** What stands below one, such as the answers to it. */
  below?: (comment: FilmComment) => ReactNode
  onDelete?: (comment: FilmComment) => void
  mayDelete?: (comment: FilmComment) => boolean
  /** Absent where one may only read. */
  form?: CommentFormState
  /** The field itself, which names colleagues only where there are some. */
  field: ReactNode
}

/** How long a comment belongs to the moment, in seconds. */
const moment = 8

const inOrder = (comments: FilmComment[]) =>
  comments.toSorted(
    (one, other) =>
      (one.timestamp_seconds ?? Infinity) - (other.timestamp_seconds ?? Infinity) ||
      one.created_at.localeCompare(other.created_at),
  )

/** What people say about a film, in its order. Those of the moment are tinted, and the list follows until somebody scrolls. */
export function Comments(props: Props) {
  const { comments, player, ownId, onReact, below, onDelete, mayDelete, form, field } = props
  const { t } = useTranslation('social')
  const list = useRef<HTMLUListElement>(null)
  const [follows, setFollows] = useState(true)
  const now = usePlayer(player, () => Math.floor(player.time()))
  const sorted = inOrder(comments)
  const isNow = ({ timestamp_seconds: at }: FilmComment) => at !== null && at <= now && now < at + moment
  const current = sorted.find(isNow)?.id
  useEffect(() => {
    if (!follows || !current) return
    list.current?.querySelector(`[data-comment="${current}"]`)?.scrollIntoView({ block: 'nearest' })
  }, [current, follows])
  return (
    <section aria-label={t('comments', 'Comments')} className="flex min-h-0 flex-1 flex-col">
      <h2 className="px-5 py-4 text-sm font-semibold">
        {t('comments', 'Comments')} <span className="tnum font-normal text-subtle-foreground">{comments.length}</span>
      </h2>
      <ul
        ref={list}
        onWheel={() => setFollows(false)}
        onTouchMove={() => setFollows(false)}
        className="min-h-0 flex-1 overflow-y-auto"
      >
        {sorted.map((comment) => (
          <Comment
            key={comment.id}
            comment={comment}
            isNow={isNow(comment)}
            ownId={ownId}
            onPlay={(at) => {
              setFollows(true)
              player.seek(at)
            }}
            onReact={onReact && ((emoji) => onReact(comment, emoji))}
            onDelete={onDelete && mayDelete?.(comment) ? () => onDelete(comment) : undefined}
          >
            {below?.(comment)}
          </Comment>
        ))}
        {form?.sending && (
          <li className="px-5 py-3 text-sm opacity-60">
            <p className="wrap-anywhere whitespace-pre-line">{plainComment(form.sending.text).text}</p>
          </li>
        )}
        {comments.length === 0 && form && !form.sending && (
          <li className="px-5 py-3 text-sm text-muted-foreground">
            {t('noComments', 'Say something about a moment, and the comment stays at that time.')}
          </li>
        )}
      </ul>
      {form && <Form form={form}>{field}</Form>}
    </section>
  )
}

function Form({ form, children }: { form: CommentFormState; children: ReactNode }) {
  const { t } = useTranslation('social')
  const [isChoosing, setChoosing] = useState(false)
  const { at, emoji, text } = form
  return (
    <div className="border-t p-4">
      {children}
      {isChoosing && (
        <div className="flex gap-1 pt-2">
          {commentEmoji.map((one) => (
            <button
              key={one}
              type="button"
              aria-pressed={emoji === one}
              onClick={() => {
                form.setEmoji(emoji === one ? null : one)
                setChoosing(false)
              }}
              className="size-9 rounded-md text-lg hover:bg-hover aria-pressed:bg-primary-soft"
            >
              {one}
            </button>
          ))}
        </div>
      )}
      <div className="flex items-center gap-1 pt-2">
        <button
          type="button"
          aria-pressed={at !== null}
          onClick={form.toggleTime}
          className="tnum inline-flex h-7 items-center gap-1.5 rounded-md px-2 text-xs font-medium text-muted-foreground hover:bg-hover aria-pressed:bg-primary-soft aria-pressed:text-primary-text"
        >
          <Clock size={14} aria-hidden />
          {at === null
            ? t('withoutTime', 'Without a time')
            : t('atTime', 'At {{time}}', { time: clockText(at * 1000) })}
        </button>
        <span className="flex-1" />
        {emoji && <span className="text-lg">{emoji}</span>}
        <IconButton icon={Smile} label={t('addEmoji', 'Add an emoji')} onClick={() => setChoosing(!isChoosing)} />
        <IconButton
          icon={ArrowUp}
          variant={text.trim() ? 'primary' : 'ghost'}
          label={t('postComment', 'Post comment')}
          disabled={!text.trim()}
          onClick={() => void form.send()}
        />
      </div>
    </div>
  )
}

type CommentProps = {
  comment: FilmComment
  isNow: boolean
  ownId: string
  onPlay: (at: number) => void
  onReact?: (emoji: string) => void
  onDelete?: () => void
  children?: ReactNode
}

function Comment({ comment, isNow, ownId, onPlay, onReact, onDelete, children }: CommentProps) {
  const { t } = useTranslation('social')
  const { id, author_name, avatar_url, user_id, timestamp_seconds: at, text, emoji, reactions, created_at } = comment
  const name = author_name || t('anonymous', 'Anonymous')
  return (
    <li
      data-comment={id}
      className={classes('group/comment relative flex gap-3 px-5 py-3 text-sm', isNow && 'bg-primary-soft')}
    >
      <Avatar name={name} url={avatar_url} />
      <div className="min-w-0 flex-1">
        <p className="flex items-baseline gap-2">
          <span className="min-w-0 truncate font-semibold">{name}</span>
          {!user_id && <Tag>{t('guest', 'Guest')}</Tag>}
          <span className="tnum ms-auto shrink-0 text-xs text-subtle-foreground">
            <Moment value={created_at} />
          </span>
        </p>
        <p className="wrap-anywhere whitespace-pre-line">
          {at !== null && (
            <>
              <button
                type="button"
                onClick={() => onPlay(at)}
                className="tnum font-medium text-primary-text hover:underline"
              >
                {clockText(at * 1000)}
              </button>{' '}
            </>
          )}
          {mentionPieces(text).map((piece, place) =>
            piece.isMention ? (
              <span key={place} className="font-medium text-primary-text">
                {piece.text}
              </span>
            ) : (
              piece.text
            ),
          )}{' '}
          {emoji}
        </p>
        <div className="mt-1 flex flex-wrap items-center gap-1 empty:hidden">
          {Object.entries(reactions).map(
            ([sign, people]) =>
              people.length > 0 && (
                <button
                  key={sign}
                  type="button"
                  aria-pressed={people.includes(ownId)}
                  onClick={() => onReact?.(sign)}
                  className="tnum inline-flex h-6 items-center gap-1 rounded-full border bg-card px-2 text-xs aria-pressed:border-primary"
                >
                  {sign} {people.length}
                </button>
              ),
          )}
        </div>
        {/* Where a pointer shows them they take no room of their own. */}
        <div className="flex items-center gap-1 [--touch-height:1.5rem] pointer-fine:absolute pointer-fine:end-4 pointer-fine:bottom-1">
          {onReact && <CommentReactionPicker onReact={onReact} />}
          {onDelete && (
            <span className="opacity-0 group-focus-within/comment:opacity-100 group-hover/comment:opacity-100 pointer-coarse:opacity-100">
              <IconButton size="xs" icon={Trash2} label={t('delete', 'Delete')} onClick={onDelete} />
            </span>
          )}
        </div>
        {children}
      </div>
    </li>
  )
}

/** Offers five emoji behind a small plus. */
export function CommentReactionPicker({ onReact }: { onReact: (emoji: string) => void }) {
  const { t } = useTranslation('social')
  const [isOpen, setOpen] = useState(false)
  return (
    <span
      className={classes(
        'relative flex',
        !isOpen &&
          'opacity-0 group-focus-within/comment:opacity-100 group-hover/comment:opacity-100 pointer-coarse:opacity-100',
      )}
    >
      <IconButton
        size="xs"
        icon={Plus}
        aria-expanded={isOpen}
        label={t('react', 'React')}
        onClick={() => setOpen(!isOpen)}
      />
      {isOpen && (
        <span className="absolute bottom-7 z-popover pointer-coarse:start-0 pointer-fine:end-0 flex animate-pop rounded-full bg-popover p-1 shadow-md">
          {commentEmoji.map((emoji) => (
            <button
              key={emoji}
              type="button"
              onClick={() => {
                setOpen(false)
                onReact(emoji)
              }}
              className="size-8 rounded-full text-base hover:bg-hover"
            >
              {emoji}
            </button>
          ))}
        </span>
      )}
    </span>
  )
}
