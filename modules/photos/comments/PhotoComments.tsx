/*
 * Shows a photo's comments in three places that work together through the editor's `comments`
 * observable: a button, pins over the photo and a list. Undefined there means that the list is
 * closed, and an object, even an empty one, that it is open; the object may also name the selected
 * thread and say that a spot is being chosen. Each `set` replaces the whole object, so whatever
 * isn't passed on is dropped. The draft of a new pin is kept apart, in the state of
 * `CommentsOnPhoto`.
 */
import { MapPinPlus, MessageSquareText, X } from 'lucide-react'
import { useState } from 'react'
import { MentionForm } from '~/modules/create/services/comments/MentionForm'
import { ProjectComments } from '~/modules/create/services/comments/ProjectComments'
import { SharedCommentsLayer } from '~/modules/create/services/comments/SharedCommentsLayer'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { toStage } from '~/modules/photos/stage/view'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Point } from '~/shared/drawing/vectors/geometry'
import { useObservable } from '~/shared/editor/observable'
import { IconButton } from '~/shared/ui/IconButton'
import { Sheet } from '~/shared/ui/Sheet'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { usePhotoComments } from './usePhotoComments'

/** Opens the list of comments, and says whether something in it is new. */
export function CommentsButton() {
  const { t } = useTranslation('sharing')
  const { comments } = usePhotoEditor()
  const { unread } = usePhotoComments()
  const isOpen = useObservable(comments) !== undefined
  const words = t('comments.title', 'Comments')
  return (
    <span className="relative flex">
      <IconButton
        icon={MessageSquareText}
        label={unread.size ? t('comments.titleUnread', 'Comments, {{count}} unread', { count: unread.size }) : words}
        aria-pressed={isOpen}
        onClick={() => comments.set(isOpen ? undefined : {})}
      />
      {unread.size > 0 && (
        <span aria-hidden className="pointer-events-none absolute end-1 top-1 size-2 rounded-full bg-amber" />
      )}
    </span>
  )
}

/** Comments on spots of the photo, and the one that is being written. */
export function CommentsOnPhoto() {
  const { photo, view, comments: open } = usePhotoEditor()
  const { width, height } = useObservable(photo.content)
  const shown = useObservable(view)
  const now = useObservable(open)
  const comments = usePhotoComments()
  const [newComment, setNewComment] = useState<Point>()
  // A resolved thread keeps its pin only while it is selected. Threads without a position appear
  // in the list alone.
  const pins = comments.threads.filter(
    ({ position, resolved, id }) => position && (!resolved || id === now?.selectedId),
  )
  const isPlacing = now?.isPlacing === true && comments.canComment
  // `newComment` has to count here: choosing a spot ends placing, and without it the form would
  // vanish on a photo that has no pins.
  if (pins.length === 0 && !isPlacing && !newComment) return null
  // The outer element gets the photo's place and size on the stage, while the layer's `box` stays
  // in the photo's own pixels, as do the positions that are stored.
  const { x, y, ...size } = toStage(shown, { x: 0, y: 0, width, height })
  async function send(content: string): Promise<void> {
    // The draft is cleared only after the comment was added, so if that fails the spot is still
    // there. Selecting the new id also opens the list if it was closed meanwhile.
    const id = await comments.add(content, newComment && { position: newComment })
    setNewComment(undefined)
    open.set({ selectedId: id })
  }
  return (
    <div className="pointer-events-none absolute inset-0 overflow-hidden" dir="ltr">
      <div className="absolute top-0 left-0" style={{ transform: `translate(${x}px, ${y}px)`, ...size }}>
        <SharedCommentsLayer
          box={{ x: 0, y: 0, width, height }}
          comments={pins}
          selectedId={now?.selectedId}
          onSelect={(selectedId) => open.set({ selectedId })}
          unread={comments.unread}
          isPlacing={isPlacing}
          newComment={newComment}
          onPlace={(position) => {
            // Without a position this only drops the draft. With one, the empty object ends
            // placing and clears the selection, but leaves the list open.
            setNewComment(position)
            if (position) open.set({})
          }}
          drawForm={(form) => <MentionForm {...form} draftOf={`${comments.projectId}:pin`} />}
          onSend={send}
        />
      </div>
    </div>
  )
}

/** The list of comments: beside the stage, on phones in a sheet. */
export function CommentsSide() {
  const { t } = useTranslation('sharing')
  const { comments: open } = usePhotoEditor()
  const now = useObservable(open)
  const comments = usePhotoComments()
  const isWide = useMatchMedia('(min-width: 1024px)')
  if (!now) return null
  const title = t('comments.title', 'Comments')
  // Closing ends placing too, since that is part of the same object. A spot chosen already keeps
  // its form over the photo.
  const close = () => open.set(undefined)
  const place = (
    <IconButton
      size="sm"
      icon={MapPinPlus}
      label={t('photos:comments.place', 'Comment on a spot')}
      aria-pressed={now.isPlacing === true}
      disabled={!comments.canComment}
      onClick={() => open.set({ ...now, isPlacing: !now.isPlacing })}
    />
  )
  // Both layouts show this list, but under different parents, so crossing 1024 pixels mounts it
  // anew and loses the state it holds itself.
  const list = (
    <ProjectComments
      comments={comments}
      selectedId={now.selectedId}
      onSelect={({ id }) => open.set({ selectedId: id })}
    />
  )
  if (!isWide)
    return (
      <Sheet side="bottom" isModal={false} title={title} onClose={close}>
        <div className="flex h-[45dvh] flex-col">
          <div className="flex justify-end px-3">{place}</div>
          {list}
        </div>
      </Sheet>
    )
  return (
    <aside aria-label={title} className="flex w-80 shrink-0 flex-col border-s">
      <div className="flex h-12 shrink-0 items-center ps-4 pe-2">
        <h2 className="flex-1 text-sm font-semibold">{title}</h2>
        {place}
        <IconButton size="sm" icon={X} label={t('comments.close', 'Close comments')} onClick={close} />
      </div>
      <div className="min-h-0 flex-1">{list}</div>
    </aside>
  )
}
