import { comma } from '~/packages/core/languages/comma'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Link2, Link2Off, Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { CopyField } from '~/shared/sharing/CopyField'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { DatePicker } from '~/shared/ui/DatePicker'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import { QueryView } from '~/shared/ui/QueryView'
import { TextField } from '~/shared/ui/TextField'
import { useFocusInPlace } from '~/shared/ui/useFocusInPlace'
import { useToday } from '~/shared/ui/useToday'
import {
  changeFileLink,
  createFileLink,
  fileLinkQuery,
  fileLinksQuery,
  isLinkOpen,
  type FileLink,
  type NewFileLink,
  type SharedThing,
} from './shareLinksData'

/** Links that show a file, or the files of a folder, to whoever has them. */
export function FileLinks({ thing }: { thing: SharedThing }) {
  const { t } = useTranslation('files')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const query = useQuery({
    ...fileLinksQuery(thing),
    // Those of single people outside stand beside them.
    select: (links) => links.filter(({ outside }) => outside.length === 0),
  })
  const [newId, setNewId] = useState<string>()
  const [now] = useState(() => new Date())
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['file-links', thing.id] })
  const create = useMutation({
    mutationFn: ({ link, insteadOf }: { link: NewFileLink; insteadOf: string[] }) =>
      createFileLink(workspaceId, thing, link, insteadOf),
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
  const unprotected = (query.data ?? []).filter((link) => isLinkOpen(link, now) && !link.has_password)
  return (
    <div className="grid gap-4">
      {newId && (
        <NewLinkForm
          isSaving={create.isPending}
          unprotected={unprotected}
          onCreate={(link, insteadOf) => create.mutate({ link: { ...link, id: newId }, insteadOf })}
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
              text={t('links.use', 'People outside can open it with a link, without an account')}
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
  )
}

type FormProps = {
  isSaving: boolean
  /** Links that open without a password. */
  unprotected: FileLink[]
  onCreate: (link: Omit<NewFileLink, 'id'>, insteadOf: string[]) => void
  onCancel: () => void
}

function NewLinkForm({ isSaving, unprotected, onCreate, onCancel }: FormProps) {
  const { t, i18n } = useTranslation('files')
  const today = useToday()
  const [password, setPassword] = useState('')
  const [lastDay, setLastDay] = useState<string | null>(null)
  const [most, setMost] = useState<number | null>(null)
  const [replaces, setReplaces] = useState(true)
  const leaks = password !== '' && unprotected.length > 0
  const days = unprotected.map(({ created_at }) => new Date(created_at).toLocaleDateString(i18n.language))
  const create = () =>
    onCreate(
      {
        password,
        // Until the end of that day, where the owner is.
        expires_at: lastDay && new Date(`${lastDay}T23:59:59`).toISOString(),
        max_downloads: most,
      },
      leaks && replaces ? unprotected.map(({ id }) => id) : [],
    )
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
        <NumberField
          label={t('links.mostDownloads', 'Maximum downloads')}
          decimals={0}
          min={1}
          value={most}
          onChange={setMost}
        />
      </div>
      {leaks && (
        <div className="grid gap-2 rounded-md bg-amber-soft px-3 py-2 text-sm text-amber-text">
          <p>
            {t('links.opensWithout', {
              defaultValue_one: 'A link from {{days}} opens it without a password.',
              defaultValue_other: 'Links from {{days}} open it without a password.',
              count: unprotected.length,
              days: new Intl.ListFormat(i18n.language).format(days),
            })}
          </p>
          <Checkbox
            label={t('links.replace', 'Switch off the open ones once the new link is there')}
            value={replaces}
            onChange={setReplaces}
          />
        </div>
      )}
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
        <span className="min-w-0 flex-1 text-muted-foreground">{facts.filter(Boolean).join(comma())}</span>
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
