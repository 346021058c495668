import { useQuery, useQueryClient } from '@tanstack/react-query'
import { CircleCheck, FolderKanban, PanelRight, RotateCcw, Trash2 } from 'lucide-react'
import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, useNavigate, useParams } from 'react-router'
import { isSolved, ticketAddress, ticketsAddress } from '~/shared/tickets/ticket'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { rememberRecord } from '~/packages/core/workspace/recentRecords'
import { RecordView } from '~/shared/records/RecordView'
import { useSteps } from '~/shared/records/useSteps'
import { Button } from '~/shared/ui/Button'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Sheet } from '~/shared/ui/Sheet'
import { TitleLine } from '~/shared/ui/TitleLine'
import { Person } from '~/shared/people/Person'
import { useFocusOnArrival } from '~/shared/ui/useFocusOnArrival'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { useShortcut } from '~/shared/ui/useShortcut'
import { BackToList } from '~/shared/ui/BackToList'
import { groupAddress } from '~/modules/support/tickets/groups/ticketGroups'
import { TicketGroupBadge } from '~/modules/support/tickets/SimilarTicketsBadge'
import { ticketList } from '~/modules/support/tickets/ticketList'
import { ErrorMark, TicketStatusBadge } from '~/modules/support/tickets/TicketMarks'
import { ticketsPageQuery } from '~/modules/support/tickets/ticketsData'
import { useDeleteTickets } from '~/modules/support/tickets/useDeleteTickets'
import { useSupportTicketMutations } from '~/modules/support/tickets/useSupportTicketMutations'
import { useTicketReader } from '~/modules/support/tickets/useTicketReader'
import { useTicketRights } from '~/modules/support/tickets/useTicketRights'
import { AutoFixCard } from './AutoFixCard'
import { ConversationView } from './ConversationView'
import { AlsoWriting } from './AlsoWriting'
import { conversationOf } from './conversation'
import { JiraCard } from './JiraCard'
import { LinkedProjects } from './LinkedProjects'
import { LinkProjectDialog } from './LinkProjectDialog'
import { PreviouslyFixedBadge } from './PreviouslyFixedBadge'
import { ReplyField } from './ReplyField'
import { Requester } from './Requester'
import { ticketDetailQuery, type TicketDetail } from './ticketDetail'
import { SolveTicket } from './SolveTicket'
import { TicketDetails } from './TicketDetails'
import { TicketSideList } from './TicketSideList'
import { usePreviousFix } from './usePreviousFix'

/** One ticket, read like a mail, beside the list from which it was opened. */
export function TicketScreen() {
  const { t } = useTranslation('support')
  const { id = '' } = useParams()
  const ticket = useQuery(ticketDetailQuery(useWorkspaceId(), id))
  return (
    <div className="flex min-h-0 flex-1 bg-card">
      <TicketSideList openId={id} />
      <RecordView
        query={ticket}
        failed={t('oneFailed', 'This ticket could not be loaded')}
        missing={t('missing', 'This ticket no longer exists, or you do not have access')}
        list={ticketList}
      >
        {(found) => <OpenTicket key={found.id} ticket={found} />}
      </RecordView>
    </div>
  )
}

function OpenTicket({ ticket }: { ticket: TicketDetail }) {
  const { t } = useTranslation('support')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const reader = useTicketReader()
  const { canEdit } = useTicketRights()
  const { change } = useSupportTicketMutations()
  const remove = useDeleteTickets()
  const previousFix = usePreviousFix(ticket)
  const hasSide = useMatchMedia('(min-width: 80rem)')
  const [isSheetOpen, setSheetOpen] = useState(false)
  const [isLinking, setLinking] = useState(false)
  const [isSolving, setSolving] = useState(false)
  const { back, previous, next } = useSteps(ticketList, ticket.id, (state) =>
    queryClient.fetchQuery(ticketsPageQuery(reader, state)),
  )
  useShortcut('J', () => next?.())
  useShortcut('K', () => previous?.())
  useShortcut('Escape', () => void navigate(back))
  usePageTitle(ticket.subject)
  const { id, subject, workspace_id } = ticket
  useEffect(() => rememberRecord(workspace_id, { kind: 'ticket', id, name: subject }), [workspace_id, id, subject])

  const lines = conversationOf(ticket)
  const scroller = useRef<HTMLDivElement>(null)
  // It opens at the newest, and follows what comes.
  useLayoutEffect(() => {
    scroller.current?.scrollTo({ top: scroller.current.scrollHeight })
  }, [lines.length])

  const solved = isSolved(ticket)
  const turning = {
    label: solved ? t('reopen', 'Reopen') : t('resolve', 'Resolve'),
    icon: solved ? RotateCcw : CircleCheck,
    onSelect: () => (solved ? change.mutate({ changes: [{ id, status: 'open' }] }) : setSolving(true)),
  }
  const details = (
    <>
      <div className="px-5 pt-4 pb-5">
        <TicketDetails ticket={ticket} />
      </div>
      <LinkedProjects ticket={ticket} />
      <Requester ticket={ticket} />
      <AlsoWriting ticket={ticket} />
      <JiraCard ticket={ticket} />
      <AutoFixCard ticket={ticket} />
    </>
  )
  return (
    <>
      <main {...useFocusOnArrival()} className="flex min-h-0 min-w-0 flex-1 flex-col outline-none">
        <header className="flex min-h-14 shrink-0 items-center border-b px-4 py-2 md:px-6">
          <TitleLine
            title={subject}
            start={
              <span className="lg:hidden">
                <BackToList href={back} label={t('title', 'Tickets')} />
              </span>
            }
            beside={
              <>
                {!hasSide && (
                  <>
                    <TicketStatusBadge status={ticket.status} />
                    <Person id={ticket.assigned_to} isFaceOnly />
                  </>
                )}
                <ErrorMark ticket={ticket} />
                {ticket.group && (
                  <Link to={groupAddress(ticket.group.id)} className="rounded-full">
                    <TicketGroupBadge group={ticket.group} />
                  </Link>
                )}
                <PreviouslyFixedBadge
                  previousFix={previousFix}
                  onOpen={() => void navigate(ticketAddress(previousFix?.ticket_id ?? ''))}
                />
              </>
            }
            actions={
              <>
                {canEdit && (
                  <span className="hidden sm:contents">
                    <Button icon={turning.icon} onClick={turning.onSelect}>
                      {turning.label}
                    </Button>
                  </span>
                )}
                {(canEdit || !hasSide) && (
                  <MoreMenu
                    entries={[
                      !hasSide && {
                        label: t('common:details', 'Details'),
                        icon: PanelRight,
                        onSelect: () => setSheetOpen(true),
                      },
                      canEdit && turning,
                      canEdit && {
                        label: t('linkProject', 'Link to project'),
                        icon: FolderKanban,
                        onSelect: () => setLinking(true),
                      },
                      'line',
                      canEdit && {
                        label: t('common:delete', 'Delete'),
                        icon: Trash2,
                        danger: true,
                        onSelect: () => {
                          void remove([ticket]).then((isGone) => isGone && navigate(ticketsAddress))
                        },
                      },
                    ]}
                  />
                )}
              </>
            }
          />
        </header>
        <div ref={scroller} className="flex min-h-0 flex-1 flex-col overflow-y-auto">
          <div className="mx-auto mt-auto w-full max-w-read px-4 pt-4 md:px-6">
            <ConversationView lines={lines} />
          </div>
        </div>
        {canEdit && (
          <div className="mx-auto w-full max-w-read shrink-0 px-4 pb-4 md:px-6">
            <ReplyField ticket={ticket} />
          </div>
        )}
      </main>
      {isSolving && <SolveTicket ticket={ticket} onClose={() => setSolving(false)} />}
      {isLinking && <LinkProjectDialog ticket={ticket} onClose={() => setLinking(false)} />}
      {hasSide ? (
        <aside
          aria-label={t('common:details', 'Details')}
          className="w-panel shrink-0 overflow-y-auto border-s bg-background"
        >
          {details}
        </aside>
      ) : (
        <Sheet title={t('common:details', 'Details')} isOpen={isSheetOpen} onClose={() => setSheetOpen(false)}>
          {details}
        </Sheet>
      )}
    </>
  )
}
