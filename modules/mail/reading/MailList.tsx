/*
 * Draws a mail list that loads further pages as its end comes near and renders only the rows
 * around the view. Loaded rows pass through one funnel: an active cleanup chip narrows them, the
 * chosen ids are matched against what is left, and the slice in view is drawn. Most actions on
 * rows go through act, which tells the parent, runs the action and clears the choice and the chip.
 * Opening a row is left to the parent through onOpen.
 */
import { useInfiniteQuery, useQuery } from '@tanstack/react-query'
import { Archive, Inbox, MailOpen, Search, Trash2 } from 'lucide-react'
import { useEffect, useEffectEvent, useMemo, useRef, useState, type ReactNode } from 'react'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { SelectionBar } from '~/shared/ui/SelectionBar'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { useRowsInView } from '~/shared/ui/useRowsInView'
import { mailFoldersQuery } from '~/modules/mail/services/mailFolders'
import { CleanupChipBar } from './CleanupChipBar'
import { buildCleanupChips, isKept, type CleanupChip, type MailRow } from './mail'
import { mailListQuery } from './mailData'
import { MailListRow, rowHeight } from './MailListRow'
import { MailListSkeleton } from './MailListSkeleton'
import type { MailActions } from './useMailActions'
import type { MailPlace } from './useMailPlace'

const NewRule = nextPart(() => import('~/modules/mail/rules/NewRule').then((file) => file.NewRule))

type Props = {
  mailboxId: string
  place: MailPlace
  actions: MailActions
  onOpen: (row: MailRow) => void
  /** After these rows have gone from the list. */
  onGone: (ids: string[]) => void
  /** What stands above the rows of an empty list, too. */
  children?: ReactNode
}

const nearEnd = 800
/**
 * One shared set, so clearing an already empty choice sets the same value and React can skip the
 * redraw. It must not be changed in place, which is why choose works on a copy.
 */
const noIds: ReadonlySet<string> = new Set()

/** The rows of a list, as far as somebody has read on. */
export function useMailRows(
  mailboxId: string,
  { view, query, isWithin }: Pick<MailPlace, 'view' | 'query' | 'isWithin'>,
) {
  const list = useInfiniteQuery(mailListQuery(mailboxId, view, query, isWithin))
  // Keeps the same array until the data changes; MailClient derives its received messages from it
  // and would otherwise redo that in each render.
  const rows = useMemo(() => list.data?.pages.flatMap((page) => page.rows) ?? [], [list.data])
  return { ...list, rows }
}

/** A list of mail, drawn as far as it is in view. */
export function MailList({ mailboxId, place, actions, onOpen, onGone, children }: Props) {
  const { t } = useTranslation('comms')
  const { view, query, messageId, addressOf } = place
  const isMobile = useIsMobile()
  const scroller = useRef<HTMLDivElement>(null)
  const {
    rows: all,
    isPending,
    isPaused,
    isError,
    refetch,
    hasNextPage,
    isFetching,
    fetchNextPage,
  } = useMailRows(mailboxId, place)
  const { data: folders } = useQuery(mailFoldersQuery(mailboxId))
  const labels = useMemo(() => folders?.filter(({ kind }) => kind === 'label') ?? [], [folders])
  // Only the key is kept, since chips are built anew from the rows. If the chip with this key
  // disappears, none is found and the whole list shows again.
  const [chipKey, setChipKey] = useState<string>()
  const [ruleChip, setRuleChip] = useState<CleanupChip>()
  const [chosenIds, setChosen] = useState(noIds)
  const lastChosen = useRef<string>(undefined)

  const isInbox = (view === 'inbox' || view === 'other') && !query
  const chips = isInbox ? buildCleanupChips(all) : []
  const chip = chips.find(({ key }) => key === chipKey)
  const rows = chip ? all.filter(({ id }) => chip.emailIds.includes(id)) : all
  // Ids that have left the list or are hidden by the chip stay in chosenIds but don't count here.
  // With five chosen and a chip showing two of them, the bar says two and acts on two.
  const chosenRows = rows.filter(({ id }) => chosenIds.has(id))
  const chosen = chosenRows.map(({ id }) => id)
  // What is scheduled has to be called off first.
  const movable = chosenRows.filter(({ folder }) => folder !== 'scheduled').map(({ id }) => id)
  // first and end are places in the narrowed rows, so the count has to be that of rows and not of
  // all.
  const { first, end, style } = useRowsInView({ scroller, count: rows.length, rowHeight, most: 40 })

  const goOn = () => {
    const box = scroller.current
    // With 5000 pixels of content, 3600 scrolled and a box of 700, 700 are left below, which is
    // under 800, so the next page is asked for. Before the box exists nothing happens.
    const isNearEnd = box && box.scrollHeight - box.scrollTop - box.clientHeight < nearEnd
    // The check on isFetching stops the many scroll events from asking again while a page or a
    // refresh is on its way.
    if (isNearEnd && hasNextPage && !isFetching) void fetchNextPage()
  }
  // Also after rows have left: the list then ends earlier.
  const look = useEffectEvent(goOn)
  // A list too short to scroll sends no scroll events, for instance when a chip leaves three rows.
  // The end of each fetch runs this again, so pages keep coming until the box is filled or none
  // are left.
  useEffect(() => look(), [rows.length, isFetching, hasNextPage])

  const choose = (row: MailRow, isChosen: boolean, isSpan: boolean) => {
    // Places are looked up anew at each click, because rows may have come or gone since the last
    // one. No previous click, or a row that has left, gives -1.
    const [from, to] = [lastChosen.current, row.id].map((id) => rows.findIndex((other) => other.id === id))
    // Works in both directions: from 6 to 2 gives slice(2, 7), five rows with both ends in.
    // Without a usable start only the clicked row is taken.
    const span =
      isSpan && from !== undefined && to !== undefined && from !== -1
        ? rows.slice(Math.min(from, to), Math.max(from, to) + 1)
        : [row]
    // A copy, because React compares by reference and would miss a change inside the old set. The
    // whole span takes the new state of the clicked row and isn't toggled row by row.
    const next = new Set(chosenIds)
    for (const { id } of span) {
      if (isChosen) next.add(id)
      else next.delete(id)
    }
    // Also set when a row is unchosen, so the next span starts from the last click of either kind.
    lastChosen.current = row.id
    setChosen(next)
  }
  // isMove is false for actions that leave the rows in place, such as marking as read; the parent
  // then isn't told that they go. It is told before run is called, and choice and chip are cleared
  // in both cases.
  const act = (run: (ids: string[]) => void, ids: string[], isMove = true) => {
    if (isMove) onGone(ids)
    run(ids)
    setChosen(noIds)
    setChipKey(undefined)
  }
  // The same functions for each row, so that only rows that changed are drawn anew.
  const latest = useRef({ choose, onOpen, act, actions })
  // Without a dependency list, so it runs after each render. The handlers below are made once and
  // look in here when called; otherwise choose would go on working with the rows and the choice of
  // the first render.
  useEffect(() => {
    latest.current = { choose, onOpen, act, actions }
  })
  const [handlers] = useState(() => ({
    choose: (...asked: Parameters<typeof choose>) => latest.current.choose(...asked),
    open: (row: MailRow) => latest.current.onOpen(row),
    archive: ({ id }: MailRow) => latest.current.act(latest.current.actions.archive, [id]),
  }))
  const unreadIds = chosenRows.filter(({ is_read }) => !is_read).map(({ id }) => id)
  // Decides on both the button in the selection bar and swiping on phones.
  const canArchive = !['archive', 'drafts', 'sent', 'scheduled', 'failed'].includes(view)

  // The error takes the place of rows only when there are none, so a failed further page leaves
  // the loaded mail readable. Pending while paused counts as an error, since a skeleton would
  // promise mail that isn't being fetched. The empty text also waits until no page is left,
  // because a later one may still bring rows.
  return (
    <>
      <CleanupChipBar
        chips={chips}
        active={chip?.key}
        onChoose={setChipKey}
        onArchive={(ids) => act(actions.archive, ids)}
        onRule={place.mailbox?.may_write ? setRuleChip : undefined}
      />
      {ruleChip && (
        <NewRule
          mailboxId={mailboxId}
          cleared={{ category: ruleChip.ruleCategory, minutes: ruleChip.ruleMinutes }}
          onClose={() => setRuleChip(undefined)}
        />
      )}
      <div className="relative flex min-h-0 flex-1 flex-col">
        <div ref={scroller} onScroll={goOn} className="min-h-0 flex-1 overflow-y-auto" data-mail-list>
          {children}
          {rows.length > 0 && (
            <ul aria-label={t('messages', 'Messages')} style={style}>
              {rows.slice(first, end).map((row) => (
                <MailListRow
                  key={row.id}
                  row={row}
                  query={query}
                  labels={labels}
                  to={addressOf({ message: row.id })}
                  isOpen={row.id === messageId}
                  isChosen={chosenIds.has(row.id)}
                  isChoosing={chosen.length > 0}
                  canSwipe={isMobile && canArchive && isKept(row)}
                  onChoose={handlers.choose}
                  onOpen={handlers.open}
                  onArchive={handlers.archive}
                />
              ))}
            </ul>
          )}
          {isPending && !isPaused && <MailListSkeleton />}
          {(isError || (isPending && isPaused)) && rows.length === 0 && (
            <ErrorState
              title={t('listFailed', 'Your email could not be loaded')}
              text={t('listFailedText', 'Nothing is lost. What you opened before can still be read.')}
              onRetry={() => void refetch()}
            />
          )}
          {!isPending && !isError && rows.length === 0 && !hasNextPage && <NothingHere place={place} />}
        </div>
        {chosen.length > 0 && (
          <SelectionBar
            count={chosen.length}
            isNarrow={messageId !== undefined}
            onClear={() => setChosen(noIds)}
            actions={[
              ...(canArchive && movable.length > 0
                ? [
                    {
                      label: t('archiveAction', 'Archive'),
                      icon: Archive,
                      onSelect: () => act(actions.archive, movable),
                    },
                  ]
                : []),
              ...(view === 'trash' || view === 'spam' || view === 'archive'
                ? [
                    {
                      label: t('toInbox', 'Move to inbox'),
                      icon: Inbox,
                      onSelect: () => act(actions.toInbox, chosen),
                    },
                  ]
                : []),
              {
                label: unreadIds.length > 0 ? t('markRead', 'Mark as read') : t('markUnread', 'Mark as unread'),
                icon: MailOpen,
                // One unread message among three marks all three as read; only when all are read
                // does the button turn to unread.
                onSelect: () => act((ids) => actions.read(ids, unreadIds.length > 0), chosen, false),
              },
              ...(view === 'trash' || movable.length === 0
                ? []
                : [
                    {
                      label: t('common:delete', 'Delete'),
                      icon: Trash2,
                      // Leaves out scheduled messages and isn't offered in the trash, so choosing
                      // only scheduled ones shows no delete button.
                      onSelect: () => act(actions.bin, movable),
                    },
                  ]),
            ]}
          />
        )}
      </div>
    </>
  )
}

function NothingHere({ place: { view, query, go } }: { place: MailPlace }) {
  const { t } = useTranslation('comms')
  // Comes before the view, because a search without hits says nothing about whether the folder is
  // empty.
  if (query) {
    return (
      <EmptyState
        icon={Search}
        title={t('nothingFound', 'No messages match')}
        text={t('nothingFoundText', 'Try another word, a name or an address.')}
        actions={<Button onClick={() => go({ q: undefined }, true)}>{t('common:clearSearch', 'Clear search')}</Button>}
      />
    )
  }
  const words: Record<string, string> = {
    inbox: t('empty.inbox', 'Nothing in the inbox'),
    other: t('empty.other', 'Nothing else in the inbox'),
    reply: t('empty.reply', 'Nobody is waiting for your reply'),
    starred: t('empty.starred', 'Nothing has a star'),
    snoozed: t('empty.snoozed', 'Nothing is snoozed'),
    drafts: t('empty.drafts', 'No drafts'),
    sent: t('empty.sent', 'Nothing sent yet'),
    scheduled: t('empty.scheduled', 'Nothing is scheduled'),
    failed: t('empty.failed', 'Everything got through'),
    archive: t('empty.archive', 'Nothing is archived'),
    spam: t('empty.spam', 'No spam'),
    trash: t('empty.trash', 'The trash is empty'),
  }
  // Views without words of their own, such as a folder somebody made, fall back to the general
  // text.
  return <EmptyState title={words[view] ?? t('empty.folder', 'Nothing here yet')} />
}
