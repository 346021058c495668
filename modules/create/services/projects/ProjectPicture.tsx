import { lazy, memo, Suspense, useEffect, useEffectEvent } from 'react'
import { projectKinds } from '~/shared/editor/projects/projectKinds'
import { wantThumbnail } from '~/modules/create/services/thumbnails/thumbnailQueue'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { classes } from '~/shared/ui/classes'
import { toneClasses } from '~/shared/ui/tones'
import type { ListedProject } from '~/modules/create/services/projects/listedProject'

const FirstPage = lazy(() => import('./FirstPage').then((file) => ({ default: file.FirstPage })))

type Props = Pick<
  ListedProject,
  'id' | 'kind' | 'thumbnail_url' | 'has_old_picture' | 'first_page' | 'canvas_width' | 'canvas_height'
> & { size?: 'card' | 'row' }

/**
 * What a project looks like: its picture, else its first page, else the sign of its kind. It fills its place, and is not
 * drawn again when only its list is.
 */
export const ProjectPicture = memo(function ProjectPicture(props: Props) {
  const { id, kind, thumbnail_url, has_old_picture, first_page, size = 'card', ...canvas } = props
  const workspaceId = useWorkspaceId()
  const want = useEffectEvent(() => wantThumbnail({ projectId: id, workspaceId, kind }))
  const isMissing = !thumbnail_url || has_old_picture === true
  useEffect(() => {
    if (isMissing) want()
  }, [isMissing])
  const { icon: Icon, tone } = projectKinds[kind]
  const isCard = size === 'card'
  const frame = classes('flex size-full items-center justify-center overflow-hidden', isCard && 'p-3')
  if (thumbnail_url) {
    const ratio = (canvas.canvas_width || 1) / (canvas.canvas_height || 1)
    return (
      <span className={classes(frame, 'bg-muted [container-type:size]')}>
        <img
          src={resolveMediaSrc(thumbnail_url)}
          alt=""
          loading="lazy"
          decoding="async"
          draggable={false}
          onError={() => wantThumbnail({ projectId: id, workspaceId, kind })}
          // As large as it will be, before it is there.
          style={canvas.canvas_width ? { width: `min(100cqw, ${100 * ratio}cqh)`, aspectRatio: ratio } : undefined}
          className={classes('max-h-full max-w-full object-contain', isCard && 'rounded-xs shadow-sm')}
        />
      </span>
    )
  }
  if (first_page?.elements) {
    return (
      <span className={classes(frame, 'bg-muted')}>
        <Suspense>
          <FirstPage page={first_page} />
        </Suspense>
      </span>
    )
  }
  return (
    <span className={classes(frame, toneClasses[tone].soft)}>
      <Icon size={isCard ? 28 : 16} aria-hidden />
    </span>
  )
})
