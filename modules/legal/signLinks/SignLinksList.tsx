/*
 * Lists the links of the workspace with their status and how many people have signed. Two queries
 * feed the table: one for the page of links, which follows search, sorting and the other list
 * state, and one for the counts, which depends on the workspace alone. They meet in columnsWith
 * and in the list rows by the link's id, so the links can show before the counts arrive. Changes
 * from the row menu go through the mutations of useSignLinks.
 */
import { useQuery } from '@tanstack/react-query'
import { Archive, Globe, Link as LinkIcon, PencilLine, Plus, Unlink } from 'lucide-react'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { SigningTabs } from '~/modules/legal/services/signing/SigningTabs'
import { SigningSettingsLink } from '~/modules/legal/services/signing/SigningSettingsLink'
import { RequireModule } from '~/shared/guards/RequireModule'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable, type RecordColumn } from '~/shared/records/RecordTable'
import { StateBadge } from '~/shared/records/states'
import { useRecordList } from '~/shared/records/useRecordList'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { RecordLink } from '~/shared/ui/RecordLink'
import { showToast } from '~/shared/ui/showToast'
import { NewSignLinkDialog } from './NewSignLinkDialog'
import {
  publicSignLinkAddress,
  signLinkAddress,
  signLinkDisplayStatus,
  signLinkEditorAddress,
  signLinkList,
  signLinkStatuses,
} from './signLinks'
import { signLinkCountsQuery, signLinksQuery, type EntryCounts, type ListedSignLink } from './signLinksData'
import { useSignLinks } from './useSignLinks'

/**
 * Shared by the status column and the compact rows, so both show the same derived status.
 */
const badge = (link: ListedSignLink) => (
  <StateBadge states={signLinkStatuses} state={signLinkDisplayStatus(link)} stored={null} />
)

/**
 * Takes the counts as an argument because they are not part of a listed link. Status and the two
 * count columns have no sort: the first is derived and the others come from a separate query, so
 * the query for the links has no field named for them here.
 */
const columnsWith = (counts: Map<string, EntryCounts> | undefined): RecordColumn<ListedSignLink>[] => [
  {
    id: 'name',
    label: text('esignature:document', 'Document'),
    sort: 'name',
    width: 260,
    grow: 2,
    cell: ({ id, name }) => <RecordLink name={name} href={signLinkAddress(id)} hasMark={false} />,
  },
  {
    id: 'status',
    label: text('esignature:statusLabel', 'Status'),
    width: 124,
    stays: true,
    cell: badge,
  },
  {
    id: 'entries',
    label: text('esignature:entries', 'Entries'),
    width: 92,
    isEnd: true,
    // The cell stays empty while the counts load or when the link has none; the ?. ends the whole
    // chain, so toLocaleString is not reached. In English, 1200 shows as 1,200.
    cell: ({ id }) => counts?.get(id)?.entry_count.toLocaleString(translations.language),
  },
  {
    id: 'completed',
    label: text('esignature:i18n.completed', 'Completed'),
    width: 100,
    isEnd: true,
    cell: ({ id }) => counts?.get(id)?.completed_count.toLocaleString(translations.language),
  },
  {
    id: 'until',
    label: text('esignature:lastDay', 'Last day'),
    sort: 'expires_at',
    width: 118,
    // A link without a last day leaves the cell empty.
    cell: ({ expires_at }) => expires_at && <Day value={expires_at} />,
  },
  {
    id: 'created',
    label: text('crm:created', 'Created'),
    sort: 'created_at',
    width: 118,
    cell: ({ created_at }) => <Day value={created_at} />,
  },
]

/** The documents that everybody signs who has their address, and how many have. */
export const SignLinksList = () => (
  <RequireModule module="esignature" fallback="/ops/autosign/envelopes">
    <Links />
  </RequireModule>
)

/**
 * Holds the list state and both queries. It sits inside RequireModule, so they start only once
 * that guard renders it. Seeing the list asks for less than changing it: the actions that write
 * are tied to canEdit.
 */
function Links() {
  const { t } = useTranslation('esignature')
  const workspaceId = useWorkspaceId()
  const control = useRecordList(signLinkList)
  const { state, openNew, closeNew, newWith } = control
  const page = useQuery(signLinksQuery(workspaceId, state))
  // Does not take the list state, so searching or sorting does not ask for the counts again.
  const { data: counts } = useQuery(signLinkCountsQuery(workspaceId))
  const canEdit = useModuleAccess().canAccess('esignature', 'contribute')
  const { publish, unpublish, archive } = useSignLinks()
  const columns = columnsWith(counts)
  // Confirms only when the copy function reports success; otherwise no message appears from here.
  const copy = async (accessLink: string) => {
    if (await copyTextToClipboard(publicSignLinkAddress(accessLink))) {
      showToast({ title: t('addressCopied', 'Address copied') })
    }
  }
  // Used twice, in the page head and in the empty list. Without the right to contribute it is
  // false, which React renders as nothing.
  const newLink = canEdit && (
    <Button variant="primary" icon={Plus} onClick={() => openNew()}>
      {t('newSignLink', 'New SignLink')}
    </Button>
  )
  // A compact row leaves its detail out until the counts hold the link. With 12 entries of which 3
  // are completed it reads 3 of 12 completed. The dialog needs both newWith and canEdit, so the
  // list state alone does not open it for someone who may only look.
  return (
    <Page
      title={t('nav:sign', 'Sign')}
      ground="sheet"
      scrolls={false}
      actions={
        <>
          <SigningSettingsLink />
          {newLink}
        </>
      }
    >
      <SigningTabs value="links" />
      <ListBar control={control} searchLabel={t('searchSignLinks', 'Search SignLinks')} columns={columns} />
      <RecordTable
        control={control}
        query={page}
        columns={columns}
        label={t('signLinks', 'SignLinks')}
        nameOf={(link) => link.name}
        listRow={(link) => ({
          href: signLinkAddress(link.id),
          mark: <LinkIcon size={20} className="text-muted-foreground" aria-hidden />,
          title: link.name,
          detail: counts?.has(link.id)
            ? t('completedOf', '{{completed_count}} of {{entry_count}} completed', counts.get(link.id))
            : undefined,
          badge: badge(link),
        })}
        menuOf={(link) => {
          const { id, access_link } = link
          // Worked out once per row, so that the entries below agree: an open link offers
          // Unpublish, a closed one Publish and Archive, never both sets.
          const status = signLinkDisplayStatus(link)
          const isOpen = status === 'published'
          return [
            isOpen &&
              access_link !== null && {
                label: t('copyLink', 'Copy link'),
                icon: LinkIcon,
                // The null check above also holds inside this callback, because access_link is a
                // constant taken out of the link; read as link.access_link, it would count as
                // possibly null again here.
                onSelect: () => void copy(access_link),
              },
            canEdit && { label: t('edit', 'Edit'), icon: PencilLine, href: signLinkEditorAddress(id) },
            canEdit && !isOpen && { label: t('publish', 'Publish'), icon: Globe, onSelect: () => publish.mutate(id) },
            canEdit &&
              isOpen && { label: t('unpublish', 'Unpublish'), icon: Unlink, onSelect: () => unpublish.mutate(id) },
            canEdit && !isOpen && { label: t('archive', 'Archive'), icon: Archive, onSelect: () => archive.mutate(id) },
          ]
        }}
        empty={
          <EmptyState
            icon={LinkIcon}
            title={t('noSignLinks', 'No SignLinks yet')}
            text={t('signLinkUse', 'Let visitors, guests or members sign the same document by one link')}
            actions={newLink}
          />
        }
        noMatch={t('noSignLinkMatches', 'No SignLinks match')}
        failed={t('signLinksFailed', 'SignLinks could not be loaded')}
      />
      {newWith !== undefined && canEdit && <NewSignLinkDialog onClose={closeNew} />}
    </Page>
  )
}
