import { X } from 'lucide-react'
import { useEffect, useEffectEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import type { DesignComment } from '~/modules/create/services/comments/designComment'
import { ProjectComments } from '~/modules/create/services/comments/ProjectComments'
import { usePart } from '~/shared/editor/observable'
import { IconButton } from '~/shared/ui/IconButton'
import { Sheet } from '~/shared/ui/Sheet'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { useDesignComments } from './useDesignComments'

/** The list of comments: beside the stage, on phones in a sheet. */
export function CommentsSide() {
  const { t } = useTranslation('sharing')
  const { design, handleSelectPage } = useCanvasEditor()
  const comments = useDesignComments()
  const selectedId = usePart(design.state, (now) => now.comments?.selectedId)
  const pageId = usePart(design.state, (now) => now.pageId)
  const isWide = useMatchMedia('(min-width: 1024px)')
  const title = t('comments.title', 'Comments')
  const close = () => design.update({ comments: undefined })

  const select = (comment: DesignComment) => {
    if (comment.pageId && design.store.page(comment.pageId)) handleSelectPage(comment.pageId)
    design.update({ comments: { selectedId: comment.id } })
  }
  // Who comes by a notice is led to the page of its comment.
  const isAsked = usePart(design.state, (now) => now.comments?.isAsked)
  const asked = isAsked ? comments.threads.find(({ id }) => id === selectedId) : undefined
  const showAsked = useEffectEvent(() => asked && select(asked))
  useEffect(() => {
    showAsked()
  }, [asked])
  const list = (
    <ProjectComments
      comments={comments}
      placeOf={(comment) => design.store.page(comment.pageId ?? '')?.name}
      selectedId={selectedId}
      onSelect={select}
      newPlace={{ pageId }}
    />
  )
  if (!isWide) {
    return (
      <Sheet side="bottom" isModal={false} title={title} onClose={close}>
        <div className="flex h-[45dvh] flex-col">{list}</div>
      </Sheet>
    )
  }
  return (
    <aside aria-label={title} className="flex w-80 shrink-0 flex-col border-s">
      <div className="flex h-12 shrink-0 items-center ps-4 pe-2">
        <h2 className="flex-1 text-sm font-semibold">{title}</h2>
        <IconButton size="sm" icon={X} label={t('comments.close', 'Close comments')} onClick={close} />
      </div>
      <div className="min-h-0 flex-1">{list}</div>
    </aside>
  )
}
