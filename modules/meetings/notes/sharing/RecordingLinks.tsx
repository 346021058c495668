import { useQuery } from '@tanstack/react-query'
import { Link2, Lock, Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CopyField } from '~/shared/sharing/CopyField'
import { Button } from '~/shared/ui/Button'
import { DatePicker } from '~/shared/ui/DatePicker'
import { EmptyState } from '~/shared/ui/EmptyState'
import { NumberField } from '~/shared/ui/NumberField'
import { QueryView } from '~/shared/ui/QueryView'
import { TextField } from '~/shared/ui/TextField'
import { useFocusInPlace } from '~/shared/ui/useFocusInPlace'
import { useToday } from '~/shared/ui/useToday'
import { linkEnd, type NewRecordingLink, type RecordingLink, recordingLinkQuery } from './recordingShares'
import { useRecordingLinks } from './useRecordingShares'

type FormProps = { isSaving: boolean; onCreate: (link: Omit<NewRecordingLink, 'id'>) => void; onCancel: () => void }

function NewLink({ isSaving, onCreate, onCancel }: FormProps) {
  const { t } = useTranslation('notes')
  const today = useToday()
  const [link, setLink] = useState<Omit<NewRecordingLink, 'id'>>({ name: '', password: '', lastDay: null, views: null })
  const change = (changes: Partial<typeof link>) => setLink({ ...link, ...changes })
  return (
    <div ref={useFocusInPlace()} className="grid gap-4 rounded-lg bg-muted p-4">
      <TextField
        label={t('share.for', 'Who is it for?')}
        help={t('share.forHelp', 'Only you see this name.')}
        maxLength={80}
        value={link.name}
        onChange={(name) => change({ name })}
      />
      <div className="grid gap-4 sm:grid-cols-3">
        <TextField
          label={t('share.password', 'Password')}
          placeholder={t('share.none', 'None')}
          autoComplete="off"
          maxLength={72}
          value={link.password}
          onChange={(password) => change({ password })}
        />
        <DatePicker
          label={t('share.lastDay', 'Last day')}
          min={today}
          value={link.lastDay}
          onChange={(lastDay) => change({ lastDay })}
        />
        <NumberField
          label={t('share.views', 'Views')}
          placeholder={t('share.unlimited', 'Any number')}
          min={1}
          max={100_000}
          decimals={0}
          value={link.views}
          onChange={(views) => change({ views })}
        />
      </div>
      <div className="flex justify-end gap-2">
        <Button variant="ghost" onClick={onCancel}>
          {t('common:cancel', 'Cancel')}
        </Button>
        <Button variant="primary" loading={isSaving} onClick={() => onCreate(link)}>
          {t('share.create', 'Create link')}
        </Button>
      </div>
    </div>
  )
}

type RowProps = { link: RecordingLink; isBusy: boolean; onSwitchOff: () => void }

function LinkRow({ link, isBusy, onSwitchOff }: RowProps) {
  const { t, i18n } = useTranslation('notes')
  const day = link.expires_at && new Date(link.expires_at).toLocaleDateString(i18n.language, { dateStyle: 'medium' })
  const [now] = useState(() => new Date())
  const end = linkEnd(link, now)
  const address = useQuery({ ...recordingLinkQuery(link.id), enabled: !end })
  const ends = {
    off: t('share.off', 'Switched off'),
    expired: t('share.expired', 'Expired'),
    'used up': t('share.usedUp', 'All views used'),
  }
  return (
    <li className="grid gap-2 py-3">
      <div className="flex min-h-8 items-center gap-2">
        <span className="truncate text-sm font-medium">{link.name || t('share.unnamed', 'Link')}</span>
        {link.has_password && (
          <Lock size={14} className="shrink-0 text-muted-foreground" aria-label={t('share.locked', 'With password')} />
        )}
        <span className="min-w-0 flex-1 truncate text-xs text-muted-foreground">
          {link.max_views === null
            ? t('share.seen', {
                count: link.view_count,
                defaultValue_one: '{{count}} view',
                defaultValue_other: '{{count}} views',
              })
            : t('share.seenOf', '{{count}} of {{most}} views', { count: link.view_count, most: link.max_views })}
          {day && !end && ` · ${t('share.until', 'until {{day}}', { day })}`}
        </span>
        {end ? (
          <span className="text-xs text-muted-foreground">{ends[end]}</span>
        ) : (
          <Button size="sm" variant="ghost" loading={isBusy} onClick={onSwitchOff}>
            {t('share.switchOff', 'Switch off')}
          </Button>
        )}
      </div>
      {!end && (
        <CopyField
          label={t('share.address', 'Address of the link')}
          value={address.data ?? ''}
          disabled={address.isError}
        />
      )}
    </li>
  )
}

/** The links by which people outside hear and read a recording. */
export function RecordingLinks({ recordingId }: { recordingId: string }) {
  const { t } = useTranslation('notes')
  const { links, make, isMaking, switchOff, busyId } = useRecordingLinks(recordingId)
  const [newId, setNewId] = useState<string>()
  const begin = () => setNewId(crypto.randomUUID())
  return (
    <section className="grid gap-3">
      {!newId && Boolean(links.data?.length) && (
        <div>
          <Button size="sm" icon={Plus} onClick={begin}>
            {t('share.newLink', 'New link')}
          </Button>
        </div>
      )}
      {newId && (
        <NewLink
          isSaving={isMaking}
          onCancel={() => setNewId(undefined)}
          onCreate={(link) =>
            void make({ id: newId, ...link }).then(
              () => setNewId(undefined),
              () => undefined,
            )
          }
        />
      )}
      <QueryView
        query={links}
        size="panel"
        errorTitle={t('share.linksNotRead', 'The links could not be loaded')}
        empty={
          !newId && (
            <EmptyState
              size="panel"
              icon={Link2}
              title={t('share.noLinks', 'No links yet')}
              text={t(
                'share.noLinksText',
                'Anyone with a link can play the recording and read it, without an account.',
              )}
              actions={
                <Button variant="primary" onClick={begin}>
                  {t('share.create', 'Create link')}
                </Button>
              }
            />
          )
        }
      >
        {(all) => (
          <ul className="divide-y">
            {all.map((link) => (
              <LinkRow key={link.id} link={link} isBusy={busyId === link.id} onSwitchOff={() => switchOff(link.id)} />
            ))}
          </ul>
        )}
      </QueryView>
    </section>
  )
}
