import type { LucideIcon } from 'lucide-react'
import { memo } from 'react'
import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { refusalIn, sayNotice, sayNoticeDetail } from '~/packages/core/notices/sayNotice'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Avatar } from '~/shared/ui/Avatar'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { Moment } from '~/shared/ui/Moment'
import { Progress } from '~/shared/ui/Progress'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { toneClasses } from '~/shared/ui/tones'
import { noticeOf, type CatchUpItem, type Request } from './catchUp'
import { lookOf } from './itemLook'

/** In pixels; all rows are alike, so that only those in view need to be drawn. */
export const rowHeight = 64

export type RowAction = { icon: LucideIcon; label: string; shortcut?: string; run: (item: CatchUpItem) => void }

type Props = { item: CatchUpItem; onOpen: (item: CatchUpItem) => void; actions: RowAction[] }

/** Fingers see the buttons all the time, beside the text. */
const roomFor = ['', 'pointer-coarse:pe-14', 'pointer-coarse:pe-21', 'pointer-coarse:pe-28']

/** Remembered, because scrolling through thousands of them brings new ones at every step. */
export const CatchUpRow = memo(function CatchUpRow({ item, onOpen, actions }: Props) {
  const { t, i18n } = useTranslation('notices')
  const { workspaceName } = item
  const isRequest = item.source === 'request'
  const notice = noticeOf(item)
  const sender = notice ? sayNotice(t, i18n, notice.type, item.sender) : item.sender
  const refusal = isRequest ? item.ref.status === 'failed' && item.title : notice && refusalIn(notice)
  const reason = useStoredRefusal(refusal || undefined)
  const title = isRequest
    ? reason || sayNoticeDetail(t, i18n, { type: item.ref.kind, message: item.title, details: null })
    : item.title
  const told = notice && reason ? { ...notice, message: reason } : notice
  const preview = told ? sayNoticeDetail(t, i18n, told) : item.preview
  const workspaceId = useWorkspaceId()
  const isElsewhere = notice && notice.workspace_id !== workspaceId
  const words = [isElsewhere && workspaceName, item.reason, title, notice && preview]
  const detail = words.filter(Boolean).join(' · ')
  return (
    <li className="group/row relative h-16 border-b">
      <button
        type="button"
        data-item={item.id}
        onClick={() => onOpen(item)}
        className={classes(
          'ring-inset-focus flex size-full scroll-mt-9 items-center gap-3 px-4 text-start hover:bg-hover',
          roomFor[Math.min(actions.length, 3)],
        )}
      >
        <ItemMark item={item} />
        <span className="min-w-0 flex-1">
          <span className="flex items-baseline gap-2">
            <span className="line-clamp-2 min-w-0 flex-1 text-sm font-medium sm:line-clamp-1">{sender}</span>
            <ItemTime at={item.sortTs} hasActions={actions.length > 0} />
          </span>
          {(detail || isRequest) && (
            <span className="flex h-5 items-center gap-2 text-xs text-muted-foreground">
              <span dir="auto" className="min-w-0 flex-1 truncate">
                {detail}
              </span>
              {isRequest && <RequestState request={item.ref} words={preview} />}
            </span>
          )}
        </span>
      </button>
      {actions.length > 0 && (
        <span className="absolute end-3 top-1.5 flex opacity-0 group-focus-within/row:opacity-100 group-hover/row:opacity-100 pointer-coarse:top-4.5 pointer-coarse:opacity-100">
          {actions.map(({ run, ...action }) => (
            <IconButton key={action.label} size="sm" {...action} onClick={() => run(item)} />
          ))}
        </span>
      )}
    </li>
  )
})

function RequestState({ request, words }: { request: Request; words: string }) {
  if (request.progress === undefined) return <StatusBadge status={request.status} />
  return (
    <span className="tnum flex items-center gap-1.5">
      {words}
      <Progress variant="ring" label={request.title} value={request.progress / 100} />
    </span>
  )
}

function ItemMark({ item }: { item: CatchUpItem }) {
  const person = noticeOf(item)?.source
  if (person?.display_name) return <Avatar name={person.display_name} url={person.avatar_url} />
  const [Icon, tone] = lookOf(item)
  return (
    <span className={classes('flex size-7 shrink-0 items-center justify-center rounded-full', toneClasses[tone].soft)}>
      <Icon size={14} aria-hidden />
    </span>
  )
}

const ItemTime = ({ at, hasActions }: { at: string; hasActions: boolean }) => (
  <span
    className={classes(
      'tnum shrink-0 text-xs text-subtle-foreground',
      hasActions && 'pointer-fine:group-focus-within/row:invisible pointer-fine:group-hover/row:invisible',
    )}
  >
    <Moment value={at} />
  </span>
)
