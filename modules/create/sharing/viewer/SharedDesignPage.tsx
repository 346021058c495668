import { Suspense, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Point } from '~/shared/drawing/page/element'
import { type DesignComment, movedWith } from '~/modules/create/services/comments/designComment'
import { CommentForm } from '~/modules/create/services/comments/CommentForm'
import { SharedCommentsLayer } from '~/modules/create/services/comments/SharedCommentsLayer'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { brandRules } from '~/shared/brand/brandRules'
import { useVisitorFonts } from '~/shared/fonts/visitorFonts'
import { isRefusal, useRefusal } from '~/shared/sharing/useRefusal'
import { ErrorState } from '~/shared/ui/ErrorState'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { useShortcut } from '~/shared/ui/useShortcut'
import { ScreenBar } from './ScreenBar'
import { ScreenReactionsBar } from './ScreenReactionsBar'
import { ScreenSkeleton } from './ScreenSkeleton'
import { ScreenStage } from './ScreenStage'
import { SharedDesignBar } from './SharedDesignBar'
import { SignoffButtons } from '~/modules/create/services/visitors/SignoffButtons'
import { boxOfScreen, screenAt } from '~/modules/create/services/visitors/sharedDesign'
import { useFullscreen } from './useFullscreen'
import { useOtherViewers } from '~/modules/create/services/visitors/useOtherViewers'
import { usePresenterKeys } from './usePresenterKeys'
import { useScreenDownload } from './useScreenDownload'
import { useSharedContent } from './useSharedContent'
import { useSharedDesignEngagement } from '~/modules/create/services/visitors/useSharedDesignEngagement'
import { useSharedFeedback, type NewComment } from '~/modules/create/services/visitors/useSharedFeedback'
import type { OpenShare } from '~/shared/sharing/openShare'
import { useViewerIdentity } from '~/modules/create/services/visitors/useViewerIdentity'
import { ViewerAvatarStack } from './ViewerAvatarStack'
import { ViewerCursorsLayer } from './ViewerCursorsLayer'

const Sheet = lazyPart(() => import('~/shared/ui/Sheet').then((file) => file.Sheet))
const SharedComments = lazyPart(() => import('./SharedComments').then((file) => file.SharedComments))

type Props = {
  share: OpenShare
  /** The link was refused after it had opened. */
  onRefused: () => void
}

/** An opened design: one screen at a time, with what visitors say about it. */
export function SharedDesignPage({ share, onRefused }: Props) {
  const { t } = useTranslation('sharing')
  const { design, access, mayComment } = share
  const { identity, setGuestName } = useViewerIdentity()
  useVisitorFonts(design.fonts)
  const { pages, urls, file, screens, error, readAgain } = useSharedContent(share)
  const feedback = useSharedFeedback(access, identity)
  const shown = { name: identity.name || t('viewer.guest', 'Guest'), avatar: identity.avatar }
  const { viewers, point } = useOtherViewers({
    shareLinkId: share.shareLinkId,
    shown,
    enabled: screens.length > 0,
    onFeedback: () => void feedback.readAgain(),
  })
  const { isPresenting, togglePresenting } = useFullscreen()
  const isWide = useMatchMedia('(min-width: 1024px)')
  const isPhone = useMatchMedia('(max-width: 767px)')
  const [current, setCurrent] = useState(0)
  const [isListOpen, setListOpen] = useState(false)
  const [selectedId, setSelectedId] = useState<string>()
  const [isPlacing, setPlacing] = useState(false)
  const [newComment, setNewComment] = useState<Point>()
  const stage = useRef<HTMLElement>(null)
  const download = useScreenDownload(share)

  const screen = screens[current]
  const page = screen && pages[screen.pageIndex]
  useSharedDesignEngagement({ access, pageId: screen?.key, enabled: screen !== undefined })

  useRefusal(isRefusal(feedback.refusal) ? feedback.refusal : error, onRefused)

  const show = (index: number) => {
    if (!screens[index]) return
    setCurrent(index)
    setNewComment(undefined)
  }
  const togglePlacing = () => {
    setNewComment(undefined)
    setPlacing(!isPlacing)
  }
  usePresenterKeys({ current, count: screens.length, onShow: show })
  useShortcut('F', () => togglePresenting?.())
  useShortcut('C', () => mayComment && togglePlacing())
  useShortcut('Escape', () => setPlacing(false))

  const asksName = identity.isAnonymous && !identity.name
  const send = async (said: NewComment, name: string) => {
    const id = crypto.randomUUID()
    await feedback.addComment({ id, ...said, name: name || identity.name })
    if (name) setGuestName(name)
    return id
  }
  const pin = async (content: string, name: string) => {
    const pageSize = page?.isEndless ? undefined : page
    const id = await send({ content, page_id: page?.id, position: newComment, pageSize }, name)
    setNewComment(undefined)
    setSelectedId(id)
  }
  const screenOf = ({ pageId, position }: DesignComment) => screenAt(screens, pages, pageId, position)

  const pinned = feedback.comments
    .filter(
      (comment) => comment.position && screenOf(comment) === screen && (!comment.resolved || comment.id === selectedId),
    )
    .map((comment) => movedWith(comment, page))

  const comments = (
    <SharedComments
      draftOf={design.id}
      comments={feedback.comments}
      screenOf={(comment) => {
        const found = screenOf(comment)
        return found && screens.indexOf(found) + 1
      }}
      selectedId={selectedId}
      onSelect={(comment) => {
        setSelectedId(comment.id)
        const found = screenOf(comment)
        if (found) show(screens.indexOf(found))
      }}
      asksName={asksName}
      onSend={
        mayComment
          ? (content, name, parent_id) => send({ content, parent_id, page_id: parent_id ? undefined : page?.id }, name)
          : undefined
      }
    />
  )
  const signoff = mayComment && (
    <SignoffButtons design={design} access={access} identity={identity} onName={setGuestName} />
  )
  const box = page && boxOfScreen(screen, page)

  return (
    <div className="flex h-dvh flex-col overflow-hidden bg-frame">
      {!share.isDiscoverable && <meta name="robots" content="noindex" />}
      {design.workspace.color && <style>{brandRules(design.workspace.color)}</style>}
      {!isPresenting && (
        <SharedDesignBar
          design={design}
          commentCount={feedback.comments.length}
          isListOpen={isListOpen}
          onToggleList={() => setListOpen(!isListOpen)}
          isPlacing={isPlacing}
          onTogglePlacing={mayComment ? togglePlacing : undefined}
          onDownload={
            share.allowDownload && box
              ? () => download.mutate({ stage: stage.current, width: box.width, number: current + 1, file })
              : undefined
          }
          isDownloading={download.isPending}
          onPresent={togglePresenting}
          people={<ViewerAvatarStack viewers={viewers} />}
        >
          {!isPhone && signoff}
        </SharedDesignBar>
      )}
      <div className="flex min-h-0 flex-1 overflow-hidden rounded-t-lg">
        <main ref={stage} className="flex min-w-0 flex-1 flex-col overflow-hidden bg-stage">
          {pages.length === 0 && !error && <ScreenSkeleton {...design} />}
          {pages.length === 0 && error && (
            <ErrorState
              title={t('sharedDesignViewer.unableToLoad', 'Unable to Load Design')}
              onRetry={() => void readAgain()}
              retry={t('sharedDesignViewer.tryAgain', 'Try Again')}
            />
          )}
          <ScreenStage
            screens={screens}
            pages={pages}
            urls={urls}
            current={current}
            onShow={show}
            onPoint={(position) => point(position && page ? { pageId: page.id, ...position } : null)}
          >
            {page && box && (
              <>
                <ViewerCursorsLayer viewers={viewers} pageId={page.id} box={box} />
                <SharedCommentsLayer
                  box={box}
                  comments={pinned}
                  selectedId={selectedId}
                  onSelect={(id) => {
                    setSelectedId(id)
                    setListOpen(true)
                  }}
                  isPlacing={isPlacing}
                  newComment={newComment}
                  onPlace={(position) => {
                    setNewComment(position)
                    setPlacing(false)
                  }}
                  drawForm={(form) => <CommentForm {...form} draftOf={`${design.id}:pin`} asksName={asksName} />}
                  onSend={pin}
                />
              </>
            )}
          </ScreenStage>
          {screen && (
            <ScreenBar current={current} count={screens.length} onShow={show}>
              {mayComment && !isPresenting && (
                <ScreenReactionsBar
                  reactions={feedback.reactions.filter((reaction) => reaction.page_id === screen.key)}
                  onToggle={(emoji, isOn) => feedback.toggleReaction({ page_id: screen.key, emoji, isOn })}
                />
              )}
            </ScreenBar>
          )}
        </main>
        {isListOpen && isWide && !isPresenting && (
          <aside aria-label={t('comments.title', 'Comments')} className="w-panel shrink-0 border-s bg-background">
            <Suspense>{comments}</Suspense>
          </aside>
        )}
      </div>
      {isPhone && signoff && !isPresenting && (
        <footer className="on-ink shrink-0 px-3 py-2 pb-[max(0.5rem,var(--page-inset-bottom))]">{signoff}</footer>
      )}
      <Suspense>
        {isListOpen && !isWide && (
          <Sheet side="bottom" title={t('comments.title', 'Comments')} onClose={() => setListOpen(false)}>
            {comments}
          </Sheet>
        )}
      </Suspense>
    </div>
  )
}
