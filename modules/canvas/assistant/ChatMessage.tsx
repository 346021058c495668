import { useMutation } from '@tanstack/react-query'
import { Plus, RefreshCw, RotateCw, Undo2 } from 'lucide-react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { StaticPageView } from '~/shared/drawing/page/StaticPageView'
import { unionOf } from '~/shared/drawing/vectors/geometry'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { addGeneratedToCanvas } from './addGeneratedToCanvas'
import { GenerationProgress } from './GenerationProgress'
import { gradientToCss } from './gradients'
import type { AssistantMessage } from './messages'
import { OfferedInstead } from './OfferedInstead'
import type { useDesignChat } from './useDesignChat'

/** Elements in their true proportions. */
function SmallElements({ elements }: { elements: CanvasElement[] }) {
  const boxOf = ({ x = 0, y = 0, width = 0, height = 0 }: CanvasElement) => ({ x, y, width, height })
  const bounds = unionOf(elements.map(boxOf))
  if (!bounds || bounds.width <= 0 || bounds.height <= 0) return null
  const moved = elements.map((one) =>
    one.parentId ? one : { ...one, x: (one.x ?? 0) - bounds.x, y: (one.y ?? 0) - bounds.y },
  )
  return (
    <div style={{ width: `min(100%, calc(7.5rem * ${bounds.width / bounds.height}))` }}>
      <StaticPageView
        elements={moved}
        canvasWidth={bounds.width}
        canvasHeight={bounds.height}
        background={{ type: 'color', color: 'transparent' }}
      />
    </div>
  )
}

function Result({ message }: { message: AssistantMessage }) {
  const { generatedGradient, generatedElements, generatedImage, generatedVideo, posterAddress, request } = message
  if (generatedGradient)
    return <span className="size-full rounded-sm" style={{ background: gradientToCss(generatedGradient) }} />
  if (generatedElements) return <SmallElements elements={generatedElements} />
  if (generatedVideo) {
    return (
      <video
        src={generatedVideo}
        poster={posterAddress}
        muted
        loop
        playsInline
        controls
        preload="metadata"
        aria-label={request}
        className="max-h-full max-w-full rounded-sm"
      />
    )
  }
  return <img src={resolveMediaSrc(generatedImage)} alt={request ?? ''} className="max-h-full max-w-full rounded-sm" />
}

type Props = ReturnType<typeof useDesignChat> & { message: AssistantMessage }

export function ChatMessage({ message, chat, around }: Props) {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const undoable = useObservable(chat.undoable)
  const progress = useObservable(chat.progress)
  const add = useMutation({
    mutationFn: () => addGeneratedToCanvas(editor, around.userId, message),
    meta: { failureTitle: t('aiAssistant.notAdded', 'It could not be added to the page') },
  })
  const { id, role, content, isLoading, hasFailed, generationType, actions, isWithoutProvider, request } = message
  if (role === 'user')
    return (
      <p className="max-w-[90%] self-end rounded-lg bg-muted px-3 py-2 text-sm wrap-anywhere whitespace-pre-wrap">
        {content}
      </p>
    )
  if (isLoading) return <GenerationProgress generationType={generationType} staticText={progress} />
  const hasResult =
    message.generatedGradient ?? message.generatedElements ?? message.generatedImage ?? message.generatedVideo
  return (
    <div className="mb-3 grid min-w-0 justify-items-start gap-2">
      <p className="text-sm wrap-anywhere whitespace-pre-wrap">{content}</p>
      {hasResult && (
        <div className="flex h-36 w-full items-center justify-center overflow-hidden rounded-md bg-muted p-2">
          <Result message={message} />
        </div>
      )}
      {isWithoutProvider && request && <OfferedInstead request={request} around={around} />}
      {hasResult && actions && (
        <div className="flex max-w-full gap-0.5">
          <Button size="sm" icon={Plus} loading={add.isPending} onClick={() => add.mutate()}>
            {t('aiAssistant.addToCanvas', 'Add to Canvas')}
          </Button>
          <Button size="sm" variant="ghost" icon={RefreshCw} onClick={() => chat.again(message, around)}>
            {t('aiAssistant.regenerate', 'Regenerate')}
          </Button>
        </div>
      )}
      {undoable === id && (
        <Button size="sm" icon={Undo2} onClick={chat.undo}>
          {t('common:undo', 'Undo')}
        </Button>
      )}
      {hasFailed && request && (
        <Button size="sm" icon={RotateCw} onClick={() => chat.again(message, around)}>
          {t('common:tryAgain', 'Try again')}
        </Button>
      )}
    </div>
  )
}
