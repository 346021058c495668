import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import type { Recording } from '~/modules/recordings/services/recordings'
import { useRecordingChanges } from '~/modules/recordings/services/recordingsData'
import { getAppOrigin } from '~/packages/core/hosts/platformAddress'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { dayOf } from '~/packages/core/time/days'
import { changeRow } from '~/shared/records/changeRow'
import { CopyField } from '~/shared/sharing/CopyField'
import { linkSecretQuery, setLinkPassword } from '~/shared/sharing/linkSecret'
import { NewPassword } from '~/shared/sharing/NewPassword'
import { Button } from '~/shared/ui/Button'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { useToday } from '~/shared/ui/useToday'

const hasPassed = (moment: string | null) => moment !== null && new Date(moment) <= new Date()

/** The link of a film for people outside, once somebody asks for one, and who in the workspace finds it. */
export function ShareFilmDialog({ recording, onClose }: { recording: Recording; onClose: () => void }) {
  const { t } = useTranslation('social')
  const queryClient = useQueryClient()
  const { change } = useRecordingChanges()
  const { id, expires_at, is_linked, is_active } = recording
  const secret = linkSecretQuery('film', id)
  const switching = useMutation({
    mutationFn: async (isOn: boolean) => {
      // Its last day stays, unless that has passed.
      const ends = isOn && hasPassed(expires_at) ? null : expires_at
      await changeRow('social_recordings', id, { is_active: isOn, expires_at: ends })
      if (isOn) await queryClient.fetchQuery(secret)
    },
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['social-recordings'] }),
    meta: { failureTitle: t('linkNotSwitched', 'The link could not be changed') },
  })
  const isStored = is_linked && is_active !== false && !hasPassed(expires_at)
  const isOn = switching.isPending ? switching.variables : isStored
  return (
    <Dialog size="sm" title={t('shareFilm', 'Share "{{title}}"', { title: recording.title })} onClose={onClose}>
      <div className="grid gap-4">
        <Switch
          label={t('shareByLink', 'Share by link')}
          help={t('shareFilmText', 'Everybody with the link can watch it and comment, without an account.')}
          value={isOn}
          onChange={(next) => switching.mutate(next)}
        />
        {isStored && isOn && <FilmLink recording={recording} />}
        <Select
          label={t('whoFinds', 'Who finds it in the workspace')}
          options={[
            { value: 'workspace', label: t('findable.all', 'Everybody who works in Create') },
            { value: 'private', label: t('findable.me', 'Only me') },
          ]}
          value={recording.visibility === 'private' ? 'private' : 'workspace'}
          onChange={(visibility) => change.mutate({ id, visibility })}
        />
      </div>
    </Dialog>
  )
}

/** The address, and what limits it. */
function FilmLink({ recording: { id, expires_at, has_password } }: { recording: Recording }) {
  const { t } = useTranslation('sharing')
  const queryClient = useQueryClient()
  const today = useToday()
  const { change } = useRecordingChanges()
  const secret = useQuery(linkSecretQuery('film', id))
  const [isWriting, setWriting] = useState(false)
  const locking = useMutation({
    mutationFn: (password: string) => setLinkPassword('film', id, password),
    onSuccess: () => setWriting(false),
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['social-recordings'] }),
    meta: { failureTitle: t('links.notLocked', 'The password could not be changed') },
  })
  return (
    <>
      <CopyField
        label={t('links.address', 'Address of the link')}
        value={secret.data ? `${getAppOrigin()}/p/r/${secret.data}` : ''}
        disabled={secret.isError}
      />
      <DatePicker
        label={t('links.lastDay', 'Last day')}
        min={today}
        value={expires_at && dayOf(new Date(expires_at))}
        // Until the end of that day, where the owner is.
        onChange={(day) => change.mutate({ id, expires_at: day && new Date(`${day}T23:59:59`).toISOString() })}
      />
      {isWriting ? (
        <NewPassword isSaving={locking.isPending} onSave={locking.mutate} onCancel={() => setWriting(false)} />
      ) : (
        <div className="flex flex-wrap gap-2">
          <Button size="sm" onClick={() => setWriting(true)}>
            {has_password ? t('links.changePassword', 'Change password') : t('links.setPassword', 'Set password')}
          </Button>
          {has_password && (
            <Button size="sm" variant="ghost" loading={locking.isPending} onClick={() => locking.mutate('')}>
              {t('links.removePassword', 'Remove password')}
            </Button>
          )}
        </div>
      )}
    </>
  )
}
