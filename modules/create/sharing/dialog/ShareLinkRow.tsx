import { comma } from '~/packages/core/languages/comma'
import { Ellipsis, KeyRound, Link2Off, Lock, LockOpen } from 'lucide-react'
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CopyField } from '~/shared/sharing/CopyField'
import { NewPassword } from '~/shared/sharing/NewPassword'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { isLinkOpen, linkAddressQuery, type ShareLink } from './shareLinksData'
import type { useShareLinks } from './useShareLinks'

type Props = { link: ShareLink } & Pick<
  ReturnType<typeof useShareLinks>,
  'unpublishShareLink' | 'reopen' | 'setPassword' | 'isLocking' | 'busyId'
>

export function ShareLinkRow({ link, unpublishShareLink, reopen, setPassword, isLocking, busyId }: Props) {
  const { t } = useTranslation('sharing')
  const { id, name, has_password, is_active, expires_at, view_count, last_viewed_at } = link
  const [now] = useState(() => new Date())
  const isOpen = isLinkOpen(link, now)
  const address = useQuery({ ...linkAddressQuery(id), enabled: isOpen })
  const [isLockingAnew, setLockingAnew] = useState(false)
  const savePassword = (password: string) =>
    void setPassword({ id, password }).then(
      () => setLockingAnew(false),
      () => undefined,
    )
  return (
    <li className="grid gap-2 py-3">
      <div className="flex min-h-8 items-center gap-2">
        <span className="truncate text-sm font-medium">{name || t('links.unnamed', 'Link')}</span>
        {has_password && (
          <Lock size={14} className="shrink-0 text-muted-foreground" aria-label={t('links.locked', 'With password')} />
        )}
        <span className="flex min-w-0 flex-1 gap-1 truncate text-xs text-muted-foreground">
          {view_count === 0
            ? t('links.notOpened', 'Not opened yet')
            : t('links.visits', {
                count: view_count,
                defaultValue_one: '1 visit',
                defaultValue_other: '{{count}} visits',
              })}
          {last_viewed_at && (
            <>
              {comma()}
              <Day value={last_viewed_at} />
            </>
          )}
        </span>
        {isOpen ? (
          <DropdownMenu
            entries={[
              {
                icon: KeyRound,
                label: has_password
                  ? t('links.changePassword', 'Change password')
                  : t('links.setPassword', 'Set password'),
                onSelect: () => setLockingAnew(true),
              },
              has_password && {
                icon: LockOpen,
                label: t('links.removePassword', 'Remove password'),
                onSelect: () => void setPassword({ id, password: '' }).catch(() => undefined),
              },
              'line',
              {
                icon: Link2Off,
                danger: true,
                label: t('links.switchOff', 'Switch off'),
                onSelect: () => unpublishShareLink(id),
              },
            ]}
            trigger={<IconButton icon={Ellipsis} label={t('common:more', 'More')} loading={busyId === id} />}
          />
        ) : (
          <>
            <span className="text-xs text-muted-foreground">
              {is_active && expires_at ? t('links.ended', 'Ended') : t('links.off', 'Switched off')}
            </span>
            <Button size="sm" loading={busyId === id} onClick={() => reopen(link)}>
              {t('links.switchOn', 'Switch on')}
            </Button>
          </>
        )}
      </div>
      {isOpen && (
        <CopyField
          label={t('links.address', 'Address of the link')}
          value={address.data ?? ''}
          disabled={address.isError}
        />
      )}
      {isLockingAnew && (
        <NewPassword isSaving={isLocking} onSave={savePassword} onCancel={() => setLockingAnew(false)} />
      )}
    </li>
  )
}
