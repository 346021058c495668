import { type ComponentProps, Suspense, type MouseEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Box, Point } from '~/shared/drawing/page/element'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { Avatar } from '~/shared/ui/Avatar'
import { classes } from '~/shared/ui/classes'
import type { CommentFormProps } from './CommentForm'
import type { DesignComment } from './designComment'

const NewCommentPin = lazyPart(() => import('./NewCommentPin').then((file) => file.NewCommentPin))

type Props = {
  /** The part of its page that is in view. */
  box: Box
  /** Those with a place in it. */
  comments: DesignComment[]
  selectedId?: string
  onSelect: (id: string) => void
  /** The next click says where a new comment belongs. */
  isPlacing: boolean
  /** The pointer meanwhile. */
  cursor?: string
  newComment?: Point
  onPlace: (position: Point | undefined) => void
  drawForm: ComponentProps<typeof NewCommentPin>['drawForm']
  onSend: CommentFormProps['onSend']
  /** Ids of those in which something is new. */
  unread?: ReadonlySet<string>
}

/** Comments pinned over a screen, and the one that is being written. */
export function SharedCommentsLayer(props: Props) {
  const { box, comments, selectedId, onSelect, isPlacing, newComment, onPlace, drawForm, onSend } = props
  const { unread, cursor = 'crosshair' } = props
  const { t } = useTranslation('sharing')
  const place = ({ x, y }: Point) => {
    return { left: `${((x - box.x) / box.width) * 100}%`, top: `${((y - box.y) / box.height) * 100}%` }
  }
  const put = (event: MouseEvent<HTMLButtonElement>) => {
    const room = event.currentTarget.getBoundingClientRect()
    // Enter on the focused layer has no place of its own: the middle.
    const [left, top] = event.detail === 0 ? [0.5, 0.5] : [event.clientX - room.x, event.clientY - room.y]
    const part = event.detail === 0 ? { x: left, y: top } : { x: left / room.width, y: top / room.height }
    onPlace({ x: Math.round(box.x + part.x * box.width), y: Math.round(box.y + part.y * box.height) })
  }
  const pin = 'absolute -mt-8 flex size-8 items-center justify-center rounded-full rounded-es-none bg-popover shadow-md'
  return (
    <div className="pointer-events-none absolute inset-0 [direction:ltr]">
      {isPlacing && (
        <button
          type="button"
          aria-label={t('comments.place', 'Click where your comment belongs')}
          onClick={put}
          style={{ cursor }}
          className="pointer-events-auto absolute inset-0 ring-2 ring-primary"
        />
      )}
      {comments.map((comment) => (
        <button
          key={comment.id}
          type="button"
          aria-label={t('comments.by', 'Comment by {{name}}', { name: comment.author.name })}
          aria-pressed={comment.id === selectedId}
          onClick={() => onSelect(comment.id)}
          style={comment.position && place(comment.position)}
          className={classes(
            'touch-target pointer-events-auto transition-transform duration-fast hover:scale-110',
            pin,
            comment.id === selectedId && 'z-sticky ring-2 ring-primary',
          )}
        >
          <Avatar name={comment.author.name} url={comment.author.avatar} size={24} />
          {unread?.has(comment.id) && (
            <span className="absolute -end-0.5 -top-0.5 size-2.5 rounded-full bg-primary ring-2 ring-popover" />
          )}
        </button>
      ))}
      <Suspense>
        {newComment && (
          <NewCommentPin
            style={place(newComment)}
            className={classes(pin, 'bg-primary')}
            drawForm={drawForm}
            onSend={onSend}
            onClose={() => onPlace(undefined)}
          />
        )}
      </Suspense>
    </div>
  )
}
