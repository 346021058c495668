import { useQuery } from '@tanstack/react-query'
import { Inbox } from 'lucide-react'
import { useNavigate, useSearchParams } from 'react-router'
import { dealAddress } from '~/shared/customers/deal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Screen } from '~/shared/nav/feature'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { DataTable, type TableColumn } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { RecordLink } from '~/shared/ui/RecordLink'
import { Tabs } from '~/shared/ui/Tabs'
import { DismissedIntakeRow } from './DismissedIntakeRow'
import { IntakeConfidenceBadge } from './IntakeConfidenceBadge'
import {
  intakeCountQuery,
  intakeMailQuery,
  intakeQuery,
  intakeStates,
  type IntakeMail,
  type IntakeState,
} from './intakeData'
import { IntakeSheet } from './IntakeSheet'
import { useIntakeWords } from './useIntakeWords'

/** Mail to the sales team that reads like a request. */
export function IntakeScreen() {
  const { t } = useTranslation('crm')
  const workspaceId = useWorkspaceId()
  const [params, setParams] = useSearchParams()
  const openId = params.get('mail') ?? ''
  // A notice leads to the mail, wherever it stands by now.
  const asked = useQuery(intakeMailQuery(workspaceId, openId)).data?.[0]
  const stateOf = (name: string | null | undefined) => intakeStates.find((one) => one === name)
  const state = stateOf(params.get('state')) ?? stateOf(asked?.status) ?? 'new'
  const mails = useQuery(intakeQuery(workspaceId, state))
  const { data: count } = useQuery(intakeCountQuery(workspaceId))
  const open = mails.data?.find(({ id }) => id === openId) ?? asked
  const show = (next: IntakeState, mail?: string) =>
    setParams({ ...(next !== 'new' && { state: next }), ...(mail && { mail }) }, { replace: true })
  const title = t('nav:salesIntake', 'Sales Intake')
  return (
    <Page title={title} ground="sheet" scrolls={false}>
      <div className="px-4 md:px-6 [&_[role=tablist]]:border-b-0">
        <Tabs
          label={title}
          value={state}
          onChange={(next) => show(next)}
          tabs={[
            { value: 'new', label: t('salesIntake.tab.new', 'Requests'), count },
            { value: 'accepted', label: t('salesIntake.tab.accepted', 'Accepted') },
            { value: 'dismissed', label: t('salesIntake.tab.dismissed', 'Dismissed') },
          ]}
        />
      </div>
      <QueryView
        query={mails}
        errorTitle={t('salesIntake.failed', 'The email could not be loaded')}
        empty={<NothingHere state={state} />}
      >
        {(rows) => <IntakeTable rows={rows} state={state} openId={open?.id} />}
      </QueryView>
      {open && <IntakeSheet key={open.id} mail={open} onClose={() => show(state)} />}
    </Page>
  )
}

type TableProps = { rows: IntakeMail[]; state: IntakeState; openId: string | undefined }

function IntakeTable({ rows, state, openId }: TableProps) {
  const { t } = useTranslation('crm')
  const words = useIntakeWords()
  const hrefOf = ({ id }: IntakeMail) => `?${new URLSearchParams({ state, mail: id })}`
  const sender = { id: 'sender', label: t('salesIntake.sender', 'Sender'), width: 180, grow: 1, cell: words.sender }
  const more: Record<'new' | 'accepted', TableColumn<IntakeMail>[]> = {
    new: [
      sender,
      {
        id: 'confidence',
        label: t('salesIntake.sure', 'How sure'),
        width: 136,
        cell: ({ confidence }) => <IntakeConfidenceBadge value={confidence} />,
      },
    ],
    accepted: [
      sender,
      {
        id: 'deal',
        label: t('salesIntake.deal', 'Deal'),
        width: 120,
        cell: ({ deal_id }) =>
          deal_id && (
            <RecordLink name={t('salesIntake.openDeal', 'Open deal')} href={dealAddress(deal_id)} hasMark={false} />
          ),
      },
    ],
  }
  const columns: TableColumn<IntakeMail>[] = [
    {
      id: 'subject',
      label: t('salesIntake.subject', 'Subject'),
      width: 320,
      grow: 4,
      cell: (mail) =>
        state === 'dismissed' ? (
          <DismissedIntakeRow row={mail} href={hrefOf(mail)} />
        ) : (
          <span className="flex min-w-0 items-center gap-2">
            <span className="max-w-2/3 min-w-0 shrink-0 font-medium">
              <RecordLink name={words.subject(mail)} href={hrefOf(mail)} hasMark={false} />
            </span>
            <span className="min-w-0 truncate-name text-muted-foreground">{mail.summary || mail.preview}</span>
          </span>
        ),
    },
    ...(state === 'dismissed' ? [] : more[state]),
    {
      id: 'received',
      label: t('salesIntake.received', 'Received'),
      width: 110,
      cell: ({ received_at }) => <Moment value={received_at} />,
    },
  ]
  return (
    <DataTable
      label={t('nav:salesIntake', 'Sales Intake')}
      rows={rows}
      columns={columns}
      openId={openId}
      nameOf={words.subject}
      listRow={(mail) => ({
        href: hrefOf(mail),
        mark: <Avatar name={words.sender(mail)} size={36} />,
        title: words.sender(mail),
        end: <Moment value={mail.received_at} />,
        detail: words.subject(mail),
        badge: state === 'new' && <IntakeConfidenceBadge value={mail.confidence} />,
      })}
    />
  )
}

function NothingHere({ state }: { state: IntakeState }) {
  const { t } = useTranslation('crm')
  const navigate = useNavigate()
  const titles = {
    new: t('salesIntake.none', 'No requests are waiting'),
    accepted: t('salesIntake.noneAccepted', 'Nothing accepted yet'),
    dismissed: t('salesIntake.noneDismissed', 'Nothing dismissed yet'),
  }
  return (
    <EmptyState
      icon={Inbox}
      title={titles[state]}
      text={t('salesIntake.use', 'Email to your sales address is read, and what sounds like a request shows up here')}
      actions={
        state === 'new' && (
          <Button onClick={() => void navigate('/settings/departments?tab=intake')}>
            {t('salesIntake.address', 'Show the address')}
          </Button>
        )
      }
    />
  )
}

IntakeScreen.readFirst = ((queryClient, workspaceId) => {
  void queryClient.prefetchQuery(intakeQuery(workspaceId, 'new'))
}) satisfies Screen['readFirst']
