import { useQuery } from '@tanstack/react-query'
import { Check, Clock, Download, Eye, MessagesSquare, PencilLine } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ProjectKind } from '~/shared/editor/projects/projectKinds'
import { collectPageStorageKeys } from '~/shared/drawing/media/elementStorageKeys'
import { ReplyForm } from '~/modules/create/services/comments/ReplyForm'
import { CommentThread } from '~/modules/create/services/comments/CommentThread'
import type { DesignComment } from '~/modules/create/services/comments/designComment'
import type { SharedDesignRecord } from '~/modules/create/sharing/dialog/useShareLinks'
import { ScreenView } from '~/modules/create/sharing/viewer/ScreenView'
import { boxOfScreen, buildPresenterScreens, screenAt } from '~/modules/create/services/visitors/sharedDesign'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { clockOf } from './insights'
import { sharedPagesQuery, type Responses } from './responsesData'
import { ScreenReactionsList } from './ScreenReactionsList'
import { StatTile } from './StatTile'
import { useResponses } from './useResponses'

type SharedProject = SharedDesignRecord & { kind: ProjectKind }

/** Everything that came back by the links of a design. */
export function ShareResponses({ design }: { design: SharedProject }) {
  const { t } = useTranslation('sharing')
  const { responses, answer, toggleResolved } = useResponses(design)
  return (
    <QueryView query={responses} size="panel" errorTitle={t('responses.notRead', 'The responses could not be loaded')}>
      {(given) =>
        given.visits === 0 && given.signoffs.length === 0 && given.comments.length === 0 ? (
          <EmptyState
            icon={MessagesSquare}
            title={t('responses.empty', 'Nobody has looked yet')}
            text={
              design.kind === 'video'
                ? t('responses.useFilm', 'Here you will see who approves, what they say, and how long they watch.')
                : t(
                    'responses.use',
                    'Here you will see who approves, what they say, and how long they look at each screen.',
                  )
            }
          />
        ) : (
          <Given
            design={design}
            given={given}
            onAnswer={(id, content) => answer({ id, content })}
            onToggleResolved={toggleResolved}
          />
        )
      }
    </QueryView>
  )
}

type GivenProps = {
  design: SharedProject
  given: Responses
  onAnswer: (id: string, content: string) => Promise<unknown>
  onToggleResolved: (comment: DesignComment) => void
}

function Given({ design, given, onAnswer, onToggleResolved }: GivenProps) {
  const { t } = useTranslation('sharing')
  // A film has moments in place of screens.
  const hasScreens = design.kind !== 'video'
  const { data: pages = [] } = useQuery({ ...sharedPagesQuery(design.id), enabled: hasScreens })
  const { urls } = useBatchSignedUrls(collectPageStorageKeys(pages))
  const screens = buildPresenterScreens(pages)
  const total = [...given.times.values()].reduce((sum, time) => sum + time, 0)

  const pictureOf = (key: string) => {
    const screen = screens.find((one) => one.key === key)
    const page = screen && pages[screen.pageIndex]
    if (!page) return null
    const { width, height } = boxOfScreen(screen, page)
    return (
      <div inert className="shadow-sm" style={{ width: `${Math.min(100, (100 * width) / height)}%` }}>
        <ScreenView screen={screen} page={page} pageCount={pages.length} urls={urls} />
      </div>
    )
  }
  const placeOf = ({ pageId, position, second }: DesignComment) => {
    if (second !== undefined) return clockOf(second * 1000)
    const screen = screenAt(screens, pages, pageId, position)
    return screen && t('shareLinks.screenN', 'Screen {{n}}', { n: screens.indexOf(screen) + 1 })
  }

  return (
    <div className="grid gap-6">
      <dl className="grid grid-cols-3 gap-2">
        <StatTile icon={Eye} label={t('responses.visits', 'Visits')} value={String(given.visits)} />
        <StatTile icon={Clock} label={t('responses.time', 'Time spent')} value={clockOf(total)} />
        <StatTile icon={Download} label={t('responses.downloads', 'Downloads')} value={String(given.downloads)} />
      </dl>
      {given.signoffs.length > 0 && (
        <ul className="grid gap-2">
          {given.signoffs.map(({ id, status, note, author_name, created_at, link }) => {
            const isApproved = status === 'approved'
            const Icon = isApproved ? Check : PencilLine
            const words = isApproved
              ? t('responses.approved', '{{name}} approved', { name: author_name })
              : t('responses.asked', '{{name}} asked for changes', { name: author_name })
            return (
              <li
                key={id}
                className={`flex gap-2.5 rounded-lg px-3 py-2.5 text-sm ${isApproved ? 'bg-green-soft' : 'bg-amber-soft'}`}
              >
                <Icon
                  size={16}
                  className={`mt-0.5 shrink-0 ${isApproved ? 'text-green-text' : 'text-amber-text'}`}
                  aria-hidden
                />
                <div className="min-w-0 flex-1">
                  <p className="flex justify-between gap-2">
                    <b className="font-medium">{words}</b>
                    <span className="shrink-0 text-xs text-muted-foreground">
                      {link.name && `${link.name}, `}
                      <Day value={created_at} />
                    </span>
                  </p>
                  {note && <p className="mt-0.5 wrap-anywhere whitespace-pre-line">{note}</p>}
                </div>
              </li>
            )
          })}
        </ul>
      )}
      {hasScreens && (
        <section>
          <h3 className="text-sm font-medium">{t('responses.screens', 'Screens')}</h3>
          <ScreenReactionsList
            insights={{
              pages: screens.map(({ key }) => ({ page_id: key })),
              reactions: given.reactions,
              times: given.times,
            }}
            pictureOf={pictureOf}
          />
        </section>
      )}
      {given.comments.length > 0 && (
        <section>
          <h3 className="text-sm font-medium">{t('comments.title', 'Comments')}</h3>
          <ul className="-mx-4 divide-y">
            {given.comments.map((comment) => (
              <CommentThread key={comment.id} comment={comment} place={placeOf(comment)}>
                <CommentActions
                  id={comment.id}
                  isResolved={comment.resolved}
                  onAnswer={(content) => onAnswer(comment.id, content)}
                  onToggleResolved={() => onToggleResolved(comment)}
                />
              </CommentThread>
            ))}
          </ul>
        </section>
      )}
    </div>
  )
}

type ActionsProps = {
  id: string
  isResolved: boolean
  onAnswer: (content: string) => Promise<unknown>
  onToggleResolved: () => void
}

function CommentActions({ id, isResolved, onAnswer, onToggleResolved }: ActionsProps) {
  const { t } = useTranslation('sharing')
  const [isAnswering, setAnswering] = useState(false)
  const reply = t('comments.reply', 'Reply')
  if (isAnswering) {
    return (
      <ReplyForm
        label={reply}
        draftOf={id}
        asksName={false}
        onSend={async (content) => {
          await onAnswer(content)
          setAnswering(false)
        }}
      />
    )
  }
  return (
    <span className="-my-1 ms-7 flex gap-1">
      <Button size="xs" variant="ghost" onClick={() => setAnswering(true)}>
        {reply}
      </Button>
      <Button size="xs" variant="ghost" icon={Check} onClick={onToggleResolved}>
        {isResolved ? t('comments.reopen', 'Reopen') : t('comments.resolve', 'Resolve')}
      </Button>
    </span>
  )
}
