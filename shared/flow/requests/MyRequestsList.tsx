import { CalendarDays, HardHat, Inbox, LoaderCircle, PenLine, type LucideIcon } from 'lucide-react'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { StatusBadge } from '~/shared/ui/StatusBadge'

export type MyRequest = {
  id: string
  kind: 'request' | 'signature' | 'leave' | 'incident'
  title: string
  detail?: string
  /** Left out where the list holds only what is open. */
  status?: string
  statusLabel?: string
  at: string
  href?: string
}

const icons: Record<MyRequest['kind'], LucideIcon> = {
  request: Inbox,
  signature: PenLine,
  leave: CalendarDays,
  incident: HardHat,
}

type Props = {
  requests: MyRequest[]
  isLoading: boolean
  emptyIcon: LucideIcon
  emptyText: string
  /** What can be done from here; a list that only shows leaves it out. */
  onSign?: (request: MyRequest) => void
  onDecline?: (request: MyRequest) => void
  onCancelLeave?: (request: MyRequest) => void
  onDismiss?: (request: MyRequest) => void
}

/** What somebody has asked for, and what they are asked to sign, each with what its kind allows. */
export function MyRequestsList({ requests, isLoading, emptyIcon, emptyText, ...acts }: Props) {
  const { t } = useTranslation('common')
  if (isLoading) {
    return (
      <output className="flex items-center justify-center gap-2 px-4 py-6 text-sm text-muted-foreground">
        <LoaderCircle size={16} aria-hidden className="animate-spin" />
        {t('myRequests.loading', 'Loading…')}
      </output>
    )
  }
  if (requests.length === 0) return <RequestsEmptyState icon={emptyIcon} text={emptyText} />
  return (
    <ul className="divide-y">
      {requests.map((request) => (
        <MyRequestRow key={`${request.kind} ${request.id}`} request={request} {...acts} />
      ))}
    </ul>
  )
}

type RowProps = { request: MyRequest } & Pick<Props, 'onSign' | 'onDecline' | 'onCancelLeave' | 'onDismiss'>

function MyRequestRow({ request, onSign, onDecline, onCancelLeave, onDismiss }: RowProps) {
  const { t } = useTranslation('common')
  const { kind, title, detail, status, statusLabel, at, href } = request
  const Icon = icons[kind]
  const words = (
    <>
      <span className="block truncate font-medium">{title}</span>
      {detail && <span className="block truncate text-xs text-muted-foreground">{detail}</span>}
      <span className="block text-xs text-muted-foreground sm:hidden">
        <Day value={at} />
      </span>
    </>
  )
  return (
    <li className="flex flex-wrap items-center gap-x-3 gap-y-1 px-4 py-2.5 text-sm">
      <Icon size={16} aria-hidden className="shrink-0 text-muted-foreground" />
      {href ? (
        <Link to={href} className="touch-target relative min-w-0 flex-1 rounded-sm hover:underline">
          {words}
        </Link>
      ) : (
        <span className="min-w-0 flex-1">{words}</span>
      )}
      <span className="shrink-0 text-muted-foreground max-sm:hidden">
        <Day value={at} />
      </span>
      {status && <StatusBadge status={status} label={statusLabel} />}
      <span className="flex shrink-0 gap-1 empty:hidden max-sm:w-full max-sm:justify-end">
        {kind === 'signature' && onDecline && (
          <Button size="sm" variant="ghost" onClick={() => onDecline(request)}>
            {t('myRequests.decline', 'Decline')}
          </Button>
        )}
        {kind === 'signature' && onSign && (
          <Button size="sm" icon={PenLine} onClick={() => onSign(request)}>
            {t('myRequests.sign', 'Sign')}
          </Button>
        )}
        {kind === 'leave' && onCancelLeave && (
          <Button size="sm" variant="ghost" onClick={() => onCancelLeave(request)}>
            {t('myRequests.cancelLeave', 'Cancel request')}
          </Button>
        )}
        {kind === 'request' && onDismiss && (
          <Button size="sm" variant="ghost" onClick={() => onDismiss(request)}>
            {t('myRequests.dismiss', 'Take back')}
          </Button>
        )}
      </span>
    </li>
  )
}

/** An icon in a round badge above a few words. */
function RequestsEmptyState({ icon: Icon, text }: { icon: LucideIcon; text: string }) {
  return (
    <div className="flex flex-col items-center gap-3 px-4 py-10 text-center text-sm text-muted-foreground">
      <span className="grid size-12 place-items-center rounded-full bg-muted">
        <Icon size={22} aria-hidden />
      </span>
      {text}
    </div>
  )
}
