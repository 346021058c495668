import { useQuery } from '@tanstack/react-query'
import {
  Award,
  CalendarDays,
  CalendarRange,
  ChevronRight,
  CircleCheck,
  FileText,
  HardHat,
  IdCard,
  PieChart,
  ReceiptText,
  type LucideIcon,
} from 'lucide-react'
import type { ReactNode } from 'react'
import { Link, Navigate, useSearchParams } from 'react-router'
import { ownHoldingsQuery, ownSharesHref } from '~/modules/legal/services/ownHoldings'
import { ownLeaveAddress } from '~/shared/people/employee'
import { MemberPage } from '~/shared/people/MemberPage'
import { usePortalItems, type PortalItem } from '~/modules/people/services/portalItems'
import { useAuthUser } from '~/packages/core/identity/useAuthUser'
import { useOmnarSession } from '~/packages/core/identity/useOmnarSession'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { resolveFirstName } from '~/shared/people/firstName'
import { greeting } from '~/shared/people/greeting'
import { classes } from '~/shared/ui/classes'
import { ErrorState } from '~/shared/ui/ErrorState'
import { Skeleton } from '~/shared/ui/Skeleton'
import { toneClasses } from '~/shared/ui/tones'
import { useLastRoom } from '~/shared/ui/useLastRoom'
import { useNow } from '~/shared/ui/useNow'
import { OwnRequests } from './OwnRequests'
import { useOwnTasks, type OwnTask } from './useOwnTasks'

/** My HR: what waits for the person, and the way to all that is theirs. */
export function MyHrScreen() {
  const { t } = useTranslation('myHr')
  const { user } = useAuthUser()
  const { session } = useOmnarSession()
  const { currentWorkspace } = useCurrentWorkspace()
  const [params] = useSearchParams()
  const hour = useNow().getHours()
  const { tasks, isAsked, hasRecord, hasFailed, retry } = useOwnTasks()
  const tasksRoom = useLastRoom('my-hr-tasks')
  const partsRoom = useLastRoom('my-hr-parts')
  // Older news lead to leave by this address.
  const leave = params.get('leave')
  if (leave) return <Navigate to={`${ownLeaveAddress}?leave=${leave}`} replace />
  return (
    <MemberPage isFirst title={t('nav:myHr', 'My HR')}>
      <h2 className="heading text-2xl md:text-3xl">{greeting(t, hour, resolveFirstName(session, user))}</h2>
      <p className="mt-1 text-muted-foreground">{currentWorkspace?.name}</p>
      {hasRecord === false && (
        <p className="mt-6 rounded-lg border bg-card px-5 py-4 text-sm text-muted-foreground">
          {t('noRecord', 'Your personal workspace will appear here once your employer sets up your HR profile.')}
        </p>
      )}
      {/* Leave to be answered stands below, and then something does wait. */}
      {!(tasks?.length === 0 && isAsked) && (
        <section aria-label={t('waiting', 'Waiting for you')} className="mt-6">
          <h3 className="text-sm font-semibold">{t('waiting', 'Waiting for you')}</h3>
          <div ref={tasksRoom} className="mt-2 rounded-lg border bg-card">
            {tasks ? (
              <Tasks tasks={tasks} />
            ) : hasFailed ? (
              <ErrorState
                size="panel"
                title={t('waitingFailed', 'What waits for you could not be loaded')}
                onRetry={retry}
              />
            ) : (
              <Skeleton rows={2} size="panel" />
            )}
          </div>
        </section>
      )}
      <div ref={partsRoom} className="mt-5 grid content-start gap-5">
        <FeatureParts place="my hr" recordId={user?.id ?? ''} isQuiet />
        <OwnRequests />
      </div>
      <Tiles hasRecord={hasRecord !== false} />
    </MemberPage>
  )
}

function Tasks({ tasks }: { tasks: OwnTask[] }) {
  const { t } = useTranslation('myHr')
  if (tasks.length === 0) {
    return (
      <p className="flex items-center gap-2.5 px-4 py-4 text-sm text-muted-foreground">
        <CircleCheck size={18} aria-hidden className="text-green-text" />
        {t('nothing', 'Nothing waits for you')}
      </p>
    )
  }
  return (
    <ul className="divide-y">
      {tasks.map((task) => (
        <li key={task.id}>
          <TaskLink task={task}>
            <span
              className={classes('grid size-9 shrink-0 place-items-center rounded-md', toneClasses[task.tone].soft)}
            >
              <task.icon size={18} aria-hidden />
            </span>
            <span className="min-w-0 flex-1">
              <span className="block truncate font-medium">{task.title}</span>
              <span className="block truncate text-xs text-muted-foreground">{task.text}</span>
            </span>
            <ChevronRight size={16} aria-hidden className="shrink-0 text-muted-foreground rtl:-scale-x-100" />
          </TaskLink>
        </li>
      ))}
    </ul>
  )
}

function TaskLink({ task, children }: { task: OwnTask; children: ReactNode }) {
  const look = 'ring-inset-focus flex w-full items-center gap-3 rounded-lg px-4 py-3 text-start text-sm hover:bg-hover'
  if (task.href) {
    return (
      <Link to={task.href} className={look}>
        {children}
      </Link>
    )
  }
  return (
    <button type="button" onClick={task.open} className={look}>
      {children}
    </button>
  )
}

type Tile = {
  item: PortalItem
  icon: LucideIcon
  href: string
  label: string
  text: string
  needsRecord?: boolean
  isHidden?: boolean
}

function Tiles({ hasRecord }: { hasRecord: boolean }) {
  const { t } = useTranslation('myHr')
  const { isItemVisible } = usePortalItems()
  const holdings = useQuery(ownHoldingsQuery(useWorkspaceId())).data
  const tiles: Tile[] = [
    {
      item: 'roster',
      icon: CalendarRange,
      href: '/hr/roster',
      label: t('nav:roster', 'Roster'),
      text: t('tile.roster', 'When you work'),
      needsRecord: true,
    },
    {
      item: 'leave',
      icon: CalendarDays,
      href: ownLeaveAddress,
      label: t('nav:leave', 'Leave'),
      text: t('tile.leave', 'Ask for leave, and see your days'),
      needsRecord: true,
    },
    {
      item: 'payslips',
      icon: ReceiptText,
      href: '/ops/member/payslips',
      label: t('payslips', 'Payslips'),
      text: t('tile.payslips', 'What you were paid'),
      needsRecord: true,
    },
    {
      item: 'contracts',
      icon: FileText,
      href: '/ops/member/documents',
      label: t('documents', 'Documents'),
      text: t('tile.documents', 'Contracts and policies'),
    },
    {
      item: 'certificates',
      icon: Award,
      href: '/ops/member/certifications',
      label: t('certificates', 'Certificates'),
      text: t('tile.certificates', 'What you have passed'),
      needsRecord: true,
    },
    {
      item: 'shares',
      icon: PieChart,
      href: ownSharesHref,
      label: t('equity:mine.title', 'My shares'),
      text: t('tile.shares', 'Grants and certificates'),
      isHidden: !holdings?.length,
    },
    {
      item: 'safety',
      icon: HardHat,
      href: '/ops/member/plotvex',
      label: t('safety', 'Safety'),
      text: t('tile.safety', 'Inspect and report'),
    },
    {
      item: 'details',
      icon: IdCard,
      href: '/ops/member/profile',
      label: t('profile', 'My details'),
      text: t('tile.profile', 'Address and contacts'),
      needsRecord: true,
    },
  ]
  return (
    <ul className="mt-6 grid grid-cols-2 gap-3 md:grid-cols-3">
      {tiles
        .filter(({ item, needsRecord, isHidden }) => !isHidden && isItemVisible(item) && (hasRecord || !needsRecord))
        .map(({ item, icon: Icon, href, label, text }) => (
          <li key={item}>
            <Link
              to={href}
              className="flex h-full flex-col rounded-lg border bg-card p-4 hover:bg-hover active:scale-[.96] motion-reduce:active:scale-100"
            >
              <Icon size={20} aria-hidden className="text-muted-foreground" />
              <span className="mt-3 text-sm font-medium">{label}</span>
              <span className="mt-0.5 text-xs text-muted-foreground">{text}</span>
            </Link>
          </li>
        ))}
    </ul>
  )
}
