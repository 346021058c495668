/*
 * Loads one link by the id in the route and shows it once the query has an answer. Opened works
 * out rights, display status and unpublished changes from the loaded link, then hands the results
 * to Sidebar as props, so that the page head and the sidebar decide on the same values.
 * Publishing, unpublishing and archiving run through the mutations of useSignLinks, while the
 * sidebar writes single values with changeSignLink and then refreshes. Entries has a list state
 * and a query of its own, which exist only while it is mounted, and Opened mounts it just for
 * those who may see who signed.
 */
import { useQuery } from '@tanstack/react-query'
import { Archive, ExternalLink, Globe, Inbox, PencilLine, Unlink } from 'lucide-react'
import { useNavigate, useParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { text } from '~/packages/core/text'
import { BackgroundField } from '~/modules/legal/services/signing/BackgroundField'
import { useUserId } from '~/packages/core/identity/useUserId'
import { DayProperty, LongTextProperty } from '~/shared/records/properties'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable, type RecordColumn } from '~/shared/records/RecordTable'
import { RecordView } from '~/shared/records/RecordView'
import { StateBadge } from '~/shared/records/states'
import { useRecordList } from '~/shared/records/useRecordList'
import { CopyField } from '~/shared/sharing/CopyField'
import { SigningColors } from '~/modules/legal/services/signing/useBrandColorVariables'
import { BackToList } from '~/shared/ui/BackToList'
import { PageHead } from '~/shared/ui/PageHead'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { endOfDay, lastDay } from '~/shared/ui/lastDay'
import { Moment } from '~/shared/ui/Moment'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { PropertyList } from '~/shared/ui/PropertyList'
import { RecordLink } from '~/shared/ui/RecordLink'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import {
  entryAddress,
  entryList,
  entryStatus,
  entryStatuses,
  publicSignLinkAddress,
  signLinkDisplayStatus,
  signLinkEditorAddress,
  signLinkList,
  signLinkStatuses,
} from './signLinks'
import { changeSignLink, entriesQuery, signLinkQuery, type ListedEntry, type SignLink } from './signLinksData'
import { useSignLinks } from './useSignLinks'

/** One link: its address, how it looks to visitors, and who has signed. */
export function SignLinkDetail() {
  const { t } = useTranslation('esignature')
  const { id = '' } = useParams()
  return (
    <RecordView
      query={useQuery(signLinkQuery(id))}
      failed={t('signLinkFailed', 'This SignLink could not be loaded')}
      missing={t('signLinkMissing', 'This SignLink no longer exists, or you do not have access')}
      list={signLinkList}
    >
      {(found) => <Opened key={found.id} link={found} />}
    </RecordView>
  )
}

/**
 * Gets a link that is already loaded, so nothing below has to handle a missing one. The caller
 * keys it by the link's id: going from one link to another mounts it afresh instead of carrying
 * state over.
 */
function Opened({ link }: { link: SignLink }) {
  const { t } = useTranslation('esignature')
  const navigate = useNavigate()
  const { canAccess } = useModuleAccess()
  const canEdit = canAccess('esignature', 'contribute')
  // Whoever made the link sees its entries even without the manage level. The hook stands on the
  // left of || so that it runs on every render; behind canAccess it would be skipped whenever that
  // returned true, which breaks the rule that hooks run in the same order.
  const seesEntries = useUserId() === link.created_by || canAccess('esignature', 'manage')
  const { publish, progress, unpublish, archive } = useSignLinks()
  const { id, name } = link
  // The status is derived from the whole link and not read from one stored column, which is why
  // the badge below gets null as its stored value. Everything that depends on the link being open
  // goes through isOpen.
  const status = signLinkDisplayStatus(link)
  const isOpen = status === 'published'
  // True when an open link was edited after it was last published. Published at 10:00 and edited
  // at 10:05 gives true; equal times give false, and so does a link that is not open, whatever its
  // times are.
  const hasChanges = isOpen && link.published_at !== null && link.edited_at > link.published_at
  usePageTitle(name)
  const hasFields = link.fields.length > 0
  // At most one main button, chosen in this order: none without the right to edit, Place fields
  // while the document has no fields, Publish when the link is closed or has newer edits, and none
  // when an open link is up to date. An open link without fields therefore still gets Place
  // fields. While publishing reports progress, 0.426 reads as 43%; a progress of 0 or none leaves
  // the words in place.
  const main = !canEdit ? null : !hasFields ? (
    <Button variant="primary" icon={PencilLine} onClick={() => void navigate(signLinkEditorAddress(id))}>
      {t('placeFields', 'Place fields')}
    </Button>
  ) : !isOpen || hasChanges ? (
    <Button variant="primary" icon={Globe} loading={publish.isPending} onClick={() => publish.mutate(id)}>
      {progress
        ? t('makingPages', '{{share}}%', { share: Math.round(progress * 100) })
        : hasChanges
          ? t('publishChanges', 'Publish changes')
          : t('publish', 'Publish')}
    </Button>
  ) : null
  // Menu entries that do not apply are passed as false and not left out. Opening the page needs an
  // open link with an access link, but no right to edit. Unpublish and Archive exclude each other
  // through isOpen, so an open link has to be unpublished before this menu offers to archive it.
  return (
    <main className="flex min-h-0 min-w-0 flex-1 flex-col bg-card [--ground:hsl(var(--card))]">
      <SigningColors />
      <PageHead
        hasLine
        title={name}
        path={<BackToList href={signLinkList.href} />}
        beside={<StateBadge states={signLinkStatuses} state={status} stored={null} />}
        actions={
          <>
            {main}
            <MoreMenu
              entries={[
                canEdit && { label: t('edit', 'Edit'), icon: PencilLine, href: signLinkEditorAddress(id) },
                isOpen &&
                  link.access_link !== null && {
                    label: t('openPage', 'Open the page'),
                    icon: ExternalLink,
                    href: publicSignLinkAddress(link.access_link),
                  },
                canEdit &&
                  isOpen &&
                  !publish.isPending && {
                    label: t('unpublish', 'Unpublish'),
                    icon: Unlink,
                    // Offered only while no publishing started from here is under way, so that the
                    // two changes do not run against each other from the same page.
                    onSelect: () => unpublish.mutate(id),
                  },
                canEdit &&
                  !isOpen && {
                    label: t('archive', 'Archive'),
                    icon: Archive,
                    // Leaves for the list only after archiving succeeded; a failure keeps the
                    // person on the page. A callback given to mutate, unlike one given to
                    // useMutation, runs only if this component is still mounted by then, so it
                    // does not pull back someone who has already gone elsewhere.
                    onSelect: () => archive.mutate(id, { onSuccess: () => void navigate(signLinkList.href) }),
                  },
              ]}
            />
          </>
        }
      />
      <div className="flex min-h-0 flex-1 max-lg:flex-col max-lg:overflow-y-auto">
        <aside className="order-last px-5 py-5 max-lg:order-first lg:w-panel lg:shrink-0 lg:overflow-y-auto lg:border-s">
          <Sidebar link={link} canEdit={canEdit} isOpen={isOpen} hasChanges={hasChanges} />
        </aside>
        <div className="flex min-h-0 min-w-0 flex-1 flex-col max-lg:min-h-100 max-lg:border-t">
          {seesEntries ? (
            <Entries id={id} />
          ) : (
            <EmptyState
              icon={Inbox}
              title={t('entriesClosed', 'Only some see who has signed')}
              text={t('entriesClosedText', 'Whoever made this SignLink, and those who manage all signatures')}
            />
          )}
        </div>
      </div>
    </main>
  )
}

type SidebarProps = { link: SignLink; canEdit: boolean; isOpen: boolean; hasChanges: boolean }

/**
 * Shows the address and the settings that are edited in place. The address appears only while the
 * link is open. A closed link that already has an access link tells that the same one will work
 * again, and one without it tells that publishing brings it.
 */
function Sidebar({ link, canEdit, isOpen, hasChanges }: SidebarProps) {
  const { t } = useTranslation('esignature')
  const { refresh } = useSignLinks()
  const { id, workspace_id, landing_page_settings: page } = link
  // Writes first and refreshes after, so that the queries do not load the old values again. If the
  // write fails, the refresh is skipped and the rejection reaches the property that called save.
  // The type of values is taken from changeSignLink, so the two cannot drift apart.
  const change = async (values: Parameters<typeof changeSignLink>[1]) => {
    await changeSignLink(id, values)
    await refresh()
  }
  // Hands back the write function to those who may edit and undefined to the others, so one check
  // covers both properties. The comma in the type parameter is needed in a .tsx file, where a bare
  // one would be read as the start of an element.
  const save = <Value,>(write: (value: Value) => Promise<unknown>) => (canEdit ? write : undefined)
  // The type of this setting is not relied on: below, anything but a filled string counts as no
  // picture and becomes null.
  const { backgroundImageUrl: picture } = page
  // Clearing the last day sends null, because the && passes an empty day on before endOfDay is
  // reached; a chosen day is stored as its end. The background goes out together with all other
  // page settings, since landing_page_settings is written as one value and sending the picture
  // alone would leave the rest out.
  return (
    <>
      <h2 className="mb-2 text-sm font-semibold">{t('publicAddress', 'Link for visitors')}</h2>
      {link.access_link && isOpen ? (
        <CopyField label={t('publicAddress', 'Link for visitors')} value={publicSignLinkAddress(link.access_link)} />
      ) : (
        <p className="text-sm text-muted-foreground">
          {link.access_link
            ? t('addressRests', 'The same link opens again once you publish it')
            : t('addressComes', 'You get the link when you publish it')}
        </p>
      )}
      {hasChanges && (
        <p className="mt-3 rounded-md bg-amber-soft px-3 py-2 text-sm text-amber-text">
          {t('signLinkChanges', 'Visitors still see the version before your last changes.')}
        </p>
      )}
      <div className="mt-5 border-t pt-3">
        <PropertyList>
          <LongTextProperty
            draftOf={`${id} description`}
            label={t('description', 'Description')}
            value={link.description}
            save={save((description: string | null) => change({ description }))}
          />
          <DayProperty
            label={t('lastDay', 'Last day')}
            value={lastDay(link.expires_at)}
            save={save((day: string | null) => change({ expires_at: day && endOfDay(day) }))}
          />
        </PropertyList>
      </div>
      {canEdit && (
        <div className="mt-5 border-t pt-4">
          <BackgroundField
            place={`${workspace_id}/signlink-branding/${id}/background-`}
            value={typeof picture === 'string' && picture ? picture : null}
            uploaded={t('i18n.backgroundUploaded', 'Background uploaded')}
            onChange={(path) => void change({ landing_page_settings: { ...page, backgroundImageUrl: path } })}
          />
        </div>
      )}
    </>
  )
}

/**
 * Built by a function because the address of an entry needs the link's id as well as its own. The
 * labels use text with the namespace in the key, since no hook can be called outside a component.
 * Each sort names a field of the entry, which can differ from the column's id: begun sorts by
 * created_at.
 */
const columns = (id: string): RecordColumn<ListedEntry>[] => [
  {
    id: 'name',
    label: text('esignature:name', 'Name'),
    sort: 'signer_name',
    width: 180,
    grow: 1,
    cell: (entry) => <RecordLink name={entry.signer_name} href={entryAddress(id, entry.id)} hasMark={false} />,
  },
  {
    id: 'email',
    label: text('esignature:email', 'Email'),
    sort: 'signer_email',
    width: 220,
    grow: 1,
    cell: ({ signer_email }) => signer_email,
  },
  {
    id: 'status',
    label: text('esignature:statusLabel', 'Status'),
    sort: 'status',
    width: 160,
    stays: true,
    // The badge gets both the state that entryStatus makes of the stored status and the stored
    // status itself.
    cell: ({ status }) => <StateBadge states={entryStatuses} state={entryStatus(status)} stored={status} />,
  },
  {
    id: 'begun',
    label: text('esignature:begun', 'Begun'),
    sort: 'created_at',
    width: 132,
    cell: ({ created_at }) => <Moment value={created_at} />,
  },
]

/**
 * The list state drives the query: a change made through the bar or the table lands in
 * control.state, which is passed to entriesQuery and so decides what is loaded. Bar and table must
 * share this one control and the same columns, or they would show different lists.
 */
function Entries({ id }: { id: string }) {
  const { t } = useTranslation('esignature')
  const control = useRecordList(entryList(id))
  const page = useQuery(entriesQuery(id, control.state))
  const own = columns(id)
  return (
    <>
      <ListBar control={control} searchLabel={t('searchEntries', 'Search entries')} columns={own} />
      <RecordTable
        control={control}
        query={page}
        columns={own}
        label={t('entries', 'Entries')}
        nameOf={(entry) => entry.signer_name}
        listRow={(entry) => ({
          href: entryAddress(id, entry.id),
          title: entry.signer_name,
          detail: entry.signer_email,
          badge: <StateBadge states={entryStatuses} state={entryStatus(entry.status)} stored={entry.status} />,
        })}
        empty={
          <EmptyState
            icon={Inbox}
            title={t('noEntries', 'Nobody has signed yet')}
            text={t('noEntriesText', 'Share the link. Each signature appears here at once')}
          />
        }
        noMatch={t('noEntryMatches', 'No entries match')}
        failed={t('entriesFailed', 'The entries could not be loaded')}
      />
    </>
  )
}
