import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Link2, Link2Off, Lock, Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { inviteGroupsQuery } from '~/packages/core/people/groupsData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { CopyField } from '~/shared/sharing/CopyField'
import { Button } from '~/shared/ui/Button'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import { QueryView } from '~/shared/ui/QueryView'
import { TextField } from '~/shared/ui/TextField'
import { useFocusInPlace } from '~/shared/ui/useFocusInPlace'
import { useToday } from '~/shared/ui/useToday'
import { folderAddress } from './libraryFile'
import {
  changeFileLink,
  createFileLink,
  fileLinkQuery,
  fileLinksQuery,
  isLinkOpen,
  readParentRestriction,
  sharedCountQuery,
  type FileLink,
  type NewFileLink,
  type SharedThing,
} from './shareLinksData'

type Props = {
  thing: SharedThing
  name: string
  folderId: string | null
  onClose: () => void
}

/** Links that show a file, or the files of a folder, to people outside. */
export function ShareFileDialog({ thing, name, folderId, onClose }: Props) {
  const { t } = useTranslation('files')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const query = useQuery(fileLinksQuery(thing))
  const [newId, setNewId] = useState<string>()
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['file-links', thing.id] })
  const create = useMutation({
    mutationFn: (link: NewFileLink) => createFileLink(workspaceId, thing, link),
    onSuccess: async () => {
      await refresh()
      setNewId(undefined)
    },
    meta: { failureTitle: t('links.notCreated', 'The link could not be created') },
  })
  const end = useMutation({
    mutationFn: (id: string) => changeFileLink(id, { is_active: false }),
    onSuccess: refresh,
    meta: { failureTitle: t('links.notEnded', 'The link could not be switched off') },
  })
  const begin = () => setNewId(crypto.randomUUID())
  return (
    <Dialog title={t('links.shareNamed', 'Share “{{name}}”', { name })} onClose={onClose}>
      <div className="grid gap-4">
        {folderId && <ParentNotice folderId={folderId} />}
        {thing.type === 'folder' && <LeftOutNotice folderId={thing.id} />}
        {newId && (
          <NewLinkForm
            isSaving={create.isPending}
            onCreate={(link) => create.mutate({ ...link, id: newId })}
            onCancel={() => setNewId(undefined)}
          />
        )}
        <QueryView
          query={query}
          size="panel"
          errorTitle={t('links.notRead', 'The links could not be loaded')}
          empty={
            newId ? (
              <></>
            ) : (
              <EmptyState
                size="panel"
                icon={Link2}
                title={t('links.none', 'No links yet')}
                text={t('links.use', 'Give it to people outside, who need no account')}
                actions={
                  <Button variant="primary" onClick={begin}>
                    {t('links.create', 'Create link')}
                  </Button>
                }
              />
            )
          }
        >
          {(links) => (
            <section>
              <div className="flex h-8 items-center justify-between">
                <h3 className="text-sm font-medium">{t('links.title', 'Links')}</h3>
                {!newId && (
                  <Button size="sm" icon={Plus} onClick={begin}>
                    {t('links.new', 'New link')}
                  </Button>
                )}
              </div>
              <ul className="mt-2 divide-y border-t">
                {links.map((link) => (
                  <LinkRow
                    key={link.id}
                    link={link}
                    isEnding={end.isPending && end.variables === link.id}
                    onEnd={() => end.mutate(link.id)}
                  />
                ))}
              </ul>
            </section>
          )}
        </QueryView>
      </div>
    </Dialog>
  )
}

/** Drafts and files that may not be shared stay in the house. */
function LeftOutNotice({ folderId }: { folderId: string }) {
  const { t } = useTranslation('files')
  const { data } = useQuery(sharedCountQuery(folderId))
  if (!data || data.shown === data.total) return null
  return (
    <p className="rounded-md bg-amber-soft px-3 py-2 text-sm text-amber-text">
      {data.shown === 0
        ? t('links.showsNone', 'None of the files here may be shared, so a link would show nothing.')
        : t('links.showsSome', 'A link shows {{shown}} of {{total}} files. The others may not be shared.', data)}
    </p>
  )
}

/** A link leads past the groups of a folder: whoever makes one should know. */
function ParentNotice({ folderId }: { folderId: string }) {
  const { t, i18n } = useTranslation('files')
  const { data: parent } = useQuery({
    queryKey: ['parent-restriction', folderId],
    queryFn: () => readParentRestriction(folderId),
  })
  const { data: groups = [] } = useQuery(inviteGroupsQuery(useWorkspaceId()))
  if (!parent) return null
  const names = groups.filter(({ id }) => parent.groupIds.includes(id)).map((group) => group.name)
  return (
    <p className="flex gap-2 rounded-md bg-amber-soft px-3 py-2 text-sm text-amber-text">
      <Lock size={16} className="mt-0.5 shrink-0" aria-hidden />
      <span>
        {t('links.limited', 'In the workspace only {{groups}} can see the folder {{folder}}.', {
          groups: new Intl.ListFormat(i18n.language).format(names) || t('links.fewPeople', 'few people'),
          folder: parent.parentName,
        })}{' '}
        <Link to={`${folderAddress(parent.parentId)}&share=1`} className="font-medium underline underline-offset-2">
          {t('links.toGroups', 'Change who sees it')}
        </Link>
      </span>
    </p>
  )
}

type FormProps = { isSaving: boolean; onCreate: (link: Omit<NewFileLink, 'id'>) => void; onCancel: () => void }

function NewLinkForm({ isSaving, onCreate, onCancel }: FormProps) {
  const { t } = useTranslation('files')
  const today = useToday()
  const [password, setPassword] = useState('')
  const [lastDay, setLastDay] = useState<string | null>(null)
  const [most, setMost] = useState<number | null>(null)
  const create = () =>
    onCreate({
      password,
      // Until the end of that day, where the owner is.
      expires_at: lastDay && new Date(`${lastDay}T23:59:59`).toISOString(),
      max_downloads: most,
    })
  return (
    <div ref={useFocusInPlace()} className="grid gap-4 rounded-lg bg-muted p-4">
      <TextField
        label={t('links.password', 'Password')}
        placeholder={t('links.noPassword', 'None')}
        autoComplete="off"
        maxLength={72}
        value={password}
        onChange={setPassword}
      />
      <div className="grid gap-4 sm:grid-cols-2">
        <DatePicker label={t('links.lastDay', 'Last day')} min={today} value={lastDay} onChange={setLastDay} />
        <NumberField label={t('links.mostDownloads', 'Downloads at most')} min={1} value={most} onChange={setMost} />
      </div>
      <div className="flex justify-end gap-2">
        <Button variant="ghost" onClick={onCancel}>
          {t('common:cancel', 'Cancel')}
        </Button>
        <Button variant="primary" loading={isSaving} onClick={create}>
          {t('links.create', 'Create link')}
        </Button>
      </div>
    </div>
  )
}

function LinkRow({ link, isEnding, onEnd }: { link: FileLink; isEnding: boolean; onEnd: () => void }) {
  const { t, i18n } = useTranslation('files')
  const [now] = useState(() => new Date())
  const isOpen = isLinkOpen(link, now)
  const address = useQuery({ ...fileLinkQuery(link.id), enabled: isOpen })
  const { download_count: count, max_downloads: most, expires_at: end, has_password: isLocked } = link
  const facts = [
    most
      ? t('links.downloadsOf', '{{count}} of {{most}} downloads', { count, most })
      : t('links.downloads', {
          defaultValue_one: '{{count}} download',
          defaultValue_other: '{{count}} downloads',
          count,
        }),
    end && t('links.until', 'until {{day}}', { day: new Date(end).toLocaleDateString(i18n.language) }),
    isLocked && t('links.withPassword', 'with password'),
  ]
  return (
    <li className="grid gap-2 py-3">
      <div className="flex min-h-8 items-center gap-2 text-sm">
        <span className="min-w-0 flex-1 text-muted-foreground">{facts.filter(Boolean).join(', ')}</span>
        {isOpen ? (
          <IconButton
            icon={Link2Off}
            size="sm"
            label={t('links.switchOff', 'Switch off')}
            loading={isEnding}
            onClick={onEnd}
          />
        ) : (
          <span className="text-xs text-muted-foreground">{t('links.ended', 'Ended')}</span>
        )}
      </div>
      {isOpen && (
        <CopyField
          label={t('links.address', 'Address of the link')}
          value={address.data ?? ''}
          disabled={address.isError}
        />
      )}
    </li>
  )
}
