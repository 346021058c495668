import { ExternalLink, Pencil, Star, Trash2, X } from 'lucide-react'
import { useEffect, useEffectEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Avatar } from '~/shared/ui/Avatar'
import { IconButton } from '~/shared/ui/IconButton'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { safeLink } from '~/shared/ui/safeLink'
import { Sheet } from '~/shared/ui/Sheet'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { LastUses } from '~/modules/legal/vault/activity/LastUses'
import { useLogVaultEvent } from '~/modules/legal/vault/activity/useVaultAuditLog'
import { hostOf } from '~/modules/legal/vault/hostOf'
import { CodeRow } from '~/modules/legal/vault/parts/CodeRow'
import { PasswordStrengthBar } from '~/modules/legal/vault/parts/PasswordStrengthBar'
import { VaultFieldRow } from '~/modules/legal/vault/parts/VaultFieldRow'
import type { DecryptedItem } from './useDecryptedVaultItems'
import { useItemActs } from './useItemActs'

type Props = {
  item: DecryptedItem
  /** Who manages the collection sees who used it. */
  mayManage: boolean
  onEdit: () => void
  onClose: () => void
}

function ItemFields({ item: { row, payload }, mayManage }: Pick<Props, 'item' | 'mayManage'>) {
  const { t } = useTranslation('passwords')
  const log = useLogVaultEvent()
  const { id: itemId, collection_id: collectionId } = row
  const noteCopy = (field: string) => () => log.mutate({ action: 'copied', collectionId, itemId, details: { field } })
  const noteOpening = useEffectEvent(() => log.mutate({ action: 'opened', collectionId, itemId }))
  useEffect(() => noteOpening(), [itemId])
  const { url, username, password, totp, notes } = payload
  const isNote = row.item_type === 'note'
  const link = safeLink(url)
  return (
    <>
      <div className="flex items-center gap-3 border-b px-5 pb-4 max-xl:pt-4">
        <Avatar name={row.name} size={36} shape="square" />
        <div className="min-w-0">
          <h2 className="heading text-xl wrap-anywhere">{row.name}</h2>
          {link && (
            <a
              href={link}
              target="_blank"
              rel="noreferrer"
              className="inline-flex max-w-full items-center gap-1 text-sm text-primary-text hover:underline"
            >
              <span className="truncate">{hostOf(link)}</span>
              <ExternalLink size={14} className="shrink-0" aria-hidden />
            </a>
          )}
        </div>
      </div>
      {url && !link && <VaultFieldRow label={t('fields.url', 'Website')} value={url} onCopied={noteCopy('url')} />}
      {username && (
        <VaultFieldRow label={t('fields.username', 'Username')} value={username} onCopied={noteCopy('username')} />
      )}
      {password && (
        <VaultFieldRow
          label={t('fields.password', 'Password')}
          value={password}
          isMono
          isMasked
          onCopied={noteCopy('password')}
        >
          <PasswordStrengthBar password={password} />
        </VaultFieldRow>
      )}
      {totp && <CodeRow stored={totp} onCopied={noteCopy('code')} />}
      {notes && (
        <VaultFieldRow
          label={isNote ? t('fields.text', 'Text') : t('fields.notes', 'Notes')}
          value={notes}
          isLong
          isMasked={isNote}
          onCopied={noteCopy('notes')}
        />
      )}
      {mayManage && <LastUses collectionId={collectionId} itemId={itemId} />}
    </>
  )
}

/** One item, beside its list or over it. */
export function ItemPanel({ item, mayManage, onEdit, onClose }: Props) {
  const { t } = useTranslation('passwords')
  const hasSide = useMatchMedia('(min-width: 80rem)')
  const { mark, remove } = useItemActs()
  const { row } = item
  const title = row.item_type === 'note' ? t('item.note', 'Note') : t('item.login', 'Login')
  const actions = (
    <>
      <IconButton icon={Pencil} label={t('item.edit', 'Edit')} onClick={onEdit} />
      <MoreMenu
        name={row.name}
        entries={[
          {
            label: t('fields.favorite', 'Favorite'),
            icon: Star,
            checked: row.is_favorite,
            onSelect: () => void mark(row),
          },
          'line',
          {
            label: t('item.delete', 'Delete'),
            icon: Trash2,
            danger: true,
            onSelect: () => {
              onClose()
              void remove(row)
            },
          },
        ]}
      />
    </>
  )
  // Another one begins hidden again.
  const fields = <ItemFields key={row.id} item={item} mayManage={mayManage} />
  if (!hasSide) {
    return (
      <Sheet title={title} onClose={onClose} actions={actions}>
        {fields}
      </Sheet>
    )
  }
  return (
    <aside aria-label={title} className="w-panel shrink-0 overflow-y-auto border-s bg-background">
      <div className="flex justify-end gap-1 p-3">
        {actions}
        <IconButton icon={X} iconSize={18} label={t('common:close', 'Close')} onClick={onClose} />
      </div>
      {fields}
    </aside>
  )
}
