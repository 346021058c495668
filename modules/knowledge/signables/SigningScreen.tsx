/*
 * Shows what goes out for signature as one list page with two faces: the requests sent to
 * recipients, or the templates behind them. The view held in the list control decides which table
 * is mounted, and the pills with the numbers change that view. Whichever table shows builds its
 * query from the workspace and the same control state, so view, search and sort reach the data by
 * one path. The numbers come from a query of their own. Sending and switching of templates start
 * in the row menus, and an id carried by the control opens the dialog that makes a template from a
 * wiki page.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { CircleCheck, CircleX, Files, Hourglass, LayoutTemplate, Power, Send } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable, type RecordColumn } from '~/shared/records/RecordTable'
import { StateBadge } from '~/shared/records/states'
import { useRecordList, type ListControl } from '~/shared/records/useRecordList'
import { BackToList } from '~/shared/ui/BackToList'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { Page } from '~/shared/ui/Page'
import { RecordLink } from '~/shared/ui/RecordLink'
import { StatusPills, type StatusPill } from '~/shared/ui/StatusPills'
import { Tag } from '~/shared/ui/Tag'
import { CreateSignableTemplateDialog } from './CreateSignableTemplateDialog'
import { SendTemplate } from './SendSignableDialog'
import {
  requestAddress,
  showsTemplates,
  SignableIcon,
  signableState,
  signableStates,
  signingList,
  signingView,
  templateAddress,
  templateCategories,
  type SigningView,
} from './signables'
import {
  requestsQuery,
  signableStatsQuery,
  templatesQuery,
  type ListedRequest,
  type ListedTemplate,
} from './signablesData'
import { useRequestActions } from './useRequestActions'
import { useSignables } from './useSignables'

/** Documents that were sent to be signed, and the templates behind them. */
export function SigningScreen() {
  const { t } = useTranslation('signables')
  const navigate = useNavigate()
  // One control serves both tables, though they have different columns. The pills therefore put
  // the sort back to that of `signingList` along with the new view: a sort by `recipient_name`,
  // say, has no column among the templates.
  const control = useRecordList(signingList)
  // Taken as the id of a wiki page. While it is set, the create dialog lies over the list, and
  // closing it leads to that page under `/knowledge/`, not back to this list.
  const { newWith: pageId } = control
  // The pills and the choice of table both use this one value, so the marked pill and the table
  // below it cannot disagree.
  const view = signingView(control.state.view)
  return (
    <Page
      title={t('nav:pagesToSign', 'Pages to sign')}
      ground="sheet"
      scrolls={false}
      path={<BackToList href="/intelligence/wiki" label={t('toWiki', 'Go to the wiki')} />}
    >
      <Numbers view={view} onView={(next) => control.change({ view: next, sort: signingList.sort })} />
      {showsTemplates(view) ? <Templates control={control} /> : <Requests control={control} />}
      {pageId && <CreateSignableTemplateDialog pageId={pageId} onClose={() => void navigate(`/knowledge/${pageId}`)} />}
    </Page>
  )
}

/** How many there are of each, as the way to them. */
function Numbers({ view, onView }: { view: SigningView; onView: (view: SigningView) => void }) {
  const { t } = useTranslation('signables')
  // Asks for the workspace as a whole. Search and sort of the list are not passed on, so the
  // numbers stay the same while somebody narrows the table.
  const { data } = useQuery(signableStatsQuery(useWorkspaceId()))
  // The answer is a list of which the first row counts. While it loads, or if the list is empty,
  // `stats` is undefined and the pills get no counts at all, rather than zeros.
  const stats = data?.[0]
  // Each value but `all` has its number under the same name in `counts` below. A view added here
  // needs an entry there too if it is to show one.
  const pills: StatusPill<SigningView>[] = [
    { value: 'all', label: t('view.all', 'All documents'), icon: Files },
    { value: 'pending', label: t('view.pending', 'Waiting'), icon: Send, tone: 'blue' },
    { value: 'signed', label: t('state.signed', 'Signed'), icon: CircleCheck, tone: 'green' },
    { value: 'declined', label: t('state.declined', 'Declined'), icon: CircleX, tone: 'red' },
    { value: 'expired', label: t('state.expired', 'Expired'), icon: Hourglass, tone: 'amber' },
    { value: 'templates', label: t('view.templates', 'Templates'), icon: LayoutTemplate },
    { value: 'active', label: t('view.active', 'Templates in use'), icon: Power },
  ]
  return (
    <div className="pb-2">
      <StatusPills
        variant="quiet"
        label={t('view.label', 'What to show')}
        pills={pills}
        value={view}
        onChange={onView}
        counts={
          stats && {
            pending: stats.pending_requests,
            signed: stats.signed_requests,
            declined: stats.declined_requests,
            expired: stats.expired_requests,
            templates: stats.total_templates,
            active: stats.active_templates,
          }
        }
      />
    </div>
  )
}

/**
 * Stands outside a component, where the translation hook cannot be called, hence `text` for the
 * labels. The bar and the table get this same array, so a new column reaches both. `id` names the
 * column and `sort` the field of the record, and the two may differ: `until` sorts by
 * `valid_until`.
 */
const requestColumns: RecordColumn<ListedRequest>[] = [
  {
    id: 'recipient',
    label: text('signables:recipient', 'Recipient'),
    sort: 'recipient_name',
    width: 200,
    grow: 1,
    cell: ({ id, recipient_name }) => <RecordLink name={recipient_name} href={requestAddress(id)} hasMark={false} />,
  },
  {
    id: 'document',
    label: text('signables:document', 'Document'),
    sort: 'document_name',
    width: 220,
    grow: 1,
    cell: ({ document_name }) => document_name,
  },
  {
    id: 'status',
    label: text('signables:status', 'Status'),
    sort: 'status',
    width: 120,
    stays: true,
    // The badge gets the state worked out from the status and also the status as stored. `listRow`
    // in `Requests` builds the same badge again, so change both together.
    cell: ({ status }) => <StateBadge states={signableStates} state={signableState(status)} stored={status} />,
  },
  {
    id: 'sent',
    label: text('signables:state.sent', 'Sent'),
    sort: 'sent_at',
    width: 110,
    // For a request without a sending time, `&&` hands on the empty value and no `Moment` is
    // mounted, which leaves the cell blank.
    cell: ({ sent_at }) => sent_at && <Moment value={sent_at} />,
  },
  {
    id: 'reminded',
    label: text('signables:lastReminded', 'Last reminded'),
    sort: 'last_reminder_at',
    width: 130,
    // Blank in the same way as long as no reminder is recorded.
    cell: ({ last_reminder_at }) => last_reminder_at && <Moment value={last_reminder_at} />,
  },
  {
    id: 'until',
    label: text('signables:lastDay', 'Last day to sign'),
    sort: 'valid_until',
    width: 130,
    cell: ({ valid_until }) => <Day value={valid_until} />,
  },
]

/**
 * The table of requests. Columns and `listRow` describe the same record for two layouts, so a
 * field that matters in both has to be added twice.
 */
function Requests({ control }: { control: ListControl }) {
  const { t } = useTranslation('signables')
  const { menuOf } = useRequestActions()
  // A chosen view counts as narrowing too. With the view `signed` and no rows, the empty state
  // says “No documents here” and leaves out the hint; “Nothing sent yet” is kept for `all` without
  // any narrowing, where it is true of the whole workspace.
  const isNarrowed = control.isNarrowed || control.state.view !== 'all'
  return (
    <>
      <ListBar control={control} searchLabel={t('searchDocuments', 'Search documents')} columns={requestColumns} />
      <RecordTable
        control={control}
        query={useQuery(requestsQuery(useWorkspaceId(), control.state))}
        columns={requestColumns}
        label={t('view.all', 'All documents')}
        nameOf={({ recipient_name }) => recipient_name}
        menuOf={menuOf}
        listRow={(request) => ({
          href: requestAddress(request.id),
          title: request.recipient_name,
          detail: request.document_name,
          badge: <StateBadge states={signableStates} state={signableState(request.status)} stored={request.status} />,
        })}
        empty={
          <EmptyState
            icon={SignableIcon}
            title={isNarrowed ? t('noneHere', 'No documents here') : t('noDocuments', 'Nothing sent yet')}
            text={
              isNarrowed
                ? undefined
                : t('documentUse', 'Choose “Make signable” in the menu of a wiki page, and send it to whoever signs it')
            }
          />
        }
        noMatch={t('noDocumentMatches', 'No documents match')}
        failed={t('documentsFailed', 'The documents could not be loaded')}
      />
    </>
  )
}

/**
 * The category is the one column here without a `sort`. The names under `sort` are fields of a
 * template, which is why a sort chosen for requests does not fit.
 */
const templateColumns: RecordColumn<ListedTemplate>[] = [
  {
    id: 'name',
    label: text('signables:name', 'Name'),
    sort: 'name',
    width: 240,
    grow: 1,
    // A template in use carries no tag, so the tag marks the exception. `min-w-0` lets the flex
    // box become narrower than its content; without it a long name would keep the cell from
    // shrinking.
    cell: ({ id, name, is_active }) => (
      <span className="flex min-w-0 items-center gap-2">
        <RecordLink name={name} href={templateAddress(id)} hasMark={false} />
        {!is_active && <Off />}
      </span>
    ),
  },
  {
    id: 'category',
    label: text('signables:categoryLabel', 'Category'),
    width: 150,
    // A component and not a plain text, since finding the translated name takes a hook. `Off` is a
    // component for the same reason.
    cell: ({ category }) => <Category category={category} />,
  },
  {
    id: 'created',
    label: text('signables:made', 'Created'),
    sort: 'created_at',
    width: 118,
    stays: true,
    cell: ({ created_at }) => <Day value={created_at} />,
  },
]

function Off() {
  const { t } = useTranslation('signables')
  return <Tag>{t('off', 'Off')}</Tag>
}

/**
 * Gives the translated name of a known category. An unknown one shows as it is stored, and null
 * shows nothing.
 */
function Category({ category }: { category: string | null }) {
  const { t } = useTranslation('signables')
  // `Object.entries` lists own keys only, so a stored word such as “constructor” finds nothing,
  // where a direct index would reach the prototype. The empty array stands in when there is no
  // match, because undefined cannot be taken apart.
  const [, known] = Object.entries(templateCategories).find(([name]) => name === category) ?? []
  return known ? t(known.key, known.english) : category
}

/**
 * The table of templates. For a template that is switched off, the first menu entry becomes
 * `false`, so sending is offered only while it is on; the switch is there in both cases.
 */
function Templates({ control }: { control: ListControl }) {
  const { t } = useTranslation('signables')
  const { updateTemplate } = useSignables()
  // The id of the template being sent, undefined while no dialog is open. It lives here and not in
  // a row, so one dialog serves the whole table.
  const [sending, setSending] = useState<string>()
  const turn = useMutation({
    // Writes the opposite of what the row showed, not of what is stored by now. If a colleague has
    // switched the template off meanwhile, a click on “Switch off” writes false once more instead
    // of switching it on again. Nothing but the id and the switch is sent.
    mutationFn: ({ id, is_active }: ListedTemplate) => updateTemplate({ id, is_active: !is_active }),
    meta: { failureTitle: t('notSaved', 'The template could not be saved') },
  })
  return (
    <>
      <ListBar control={control} searchLabel={t('searchTemplates', 'Search templates')} columns={templateColumns} />
      <RecordTable
        control={control}
        query={useQuery(templatesQuery(useWorkspaceId(), control.state))}
        columns={templateColumns}
        label={t('view.templates', 'Templates')}
        nameOf={({ name }) => name}
        menuOf={(template) => [
          template.is_active && {
            label: t('send', 'Send'),
            icon: Send,
            onSelect: () => setSending(template.id),
          },
          {
            label: template.is_active ? t('turnOff', 'Switch off') : t('turnOn', 'Switch on'),
            icon: Power,
            onSelect: () => turn.mutate(template),
          },
        ]}
        listRow={({ id, name, category, is_active }) => ({
          href: templateAddress(id),
          title: name,
          detail: <Category category={category} />,
          badge: !is_active && <Off />,
        })}
        empty={
          <EmptyState
            icon={SignableIcon}
            title={t('noTemplates', 'No templates yet')}
            text={t('templateUse', 'Choose “Make signable” in the menu of a wiki page')}
          />
        }
        noMatch={t('noTemplateMatches', 'No templates match')}
        failed={t('templatesFailed', 'The templates could not be loaded')}
      />
      {sending && <SendTemplate id={sending} onClose={() => setSending(undefined)} />}
    </>
  )
}
