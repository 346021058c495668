import { FileWarning, KeyRound, Star, UserRound } from 'lucide-react'
import { useMemo, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ItemPayload } from '~/packages/core/vault/itemSecrets'
import { Avatar } from '~/shared/ui/Avatar'
import { DataTable, type TableColumn } from '~/shared/ui/DataTable'
import { RowButton } from '~/shared/ui/RowButton'
import { Tag } from '~/shared/ui/Tag'
import { useLogVaultEvent } from '~/modules/legal/vault/activity/useVaultAuditLog'
import { hostOf } from '~/modules/legal/vault/hostOf'
import { CopySecretButton } from '~/modules/legal/vault/parts/CopySecretButton'
import type { HealthReport } from '~/modules/legal/vault/tools/vaultHealthReport'
import type { VaultItemRow } from '~/modules/legal/vault/vaultData'

/** The contents follow the name, once they are opened. */
export type ShownItem = { id: string; row: VaultItemRow; payload?: ItemPayload }

/** What is wrong with a password, in a few words. */
function useFaults(items: ShownItem[], { weak, reused, old }: HealthReport) {
  const { t } = useTranslation('passwords')
  const faults = useMemo(() => {
    const uses = new Map<string, number>()
    for (const { payload } of items) {
      if (payload?.password) uses.set(payload.password, (uses.get(payload.password) ?? 0) + 1)
    }
    return { weak: new Set(weak), reused: new Set(reused), old: new Set(old), uses }
  }, [items, weak, reused, old])
  return ({ id, row, payload }: ShownItem): ReactNode => {
    if (faults.weak.has(id)) return <Tag color="red">{t('fault.weak', 'Weak')}</Tag>
    if (faults.reused.has(id)) {
      const count = faults.uses.get(payload?.password ?? '') ?? 2
      return (
        <Tag color="amber">
          {t('fault.reused', {
            count,
            defaultValue_one: 'Used {{count}} time',
            defaultValue_other: 'Used {{count}} times',
          })}
        </Tag>
      )
    }
    const year = row.password_updated_at?.slice(0, 4)
    return faults.old.has(id) && <Tag>{t('fault.old', 'From {{year}}', { year })}</Tag>
  }
}

function CopyButtons({ item: { id, row, payload } }: { item: ShownItem }) {
  const { t } = useTranslation('passwords')
  const log = useLogVaultEvent()
  const note = (field: string) => () =>
    log.mutate({ action: 'copied', collectionId: row.collection_id, itemId: id, details: { field } })
  return (
    <span className="inline-flex gap-1 opacity-0 group-hover/row:opacity-100 group-aria-[current]/row:opacity-100 focus-within:opacity-100 pointer-coarse:opacity-100">
      {payload?.username && (
        <CopySecretButton
          icon={UserRound}
          value={payload.username}
          label={t('copy.username', 'Copy username')}
          onCopied={note('username')}
        />
      )}
      {payload?.password && (
        <CopySecretButton
          icon={KeyRound}
          value={payload.password}
          label={t('copy.password', 'Copy password')}
          onCopied={note('password')}
        />
      )}
    </span>
  )
}

type Props = {
  items: ShownItem[]
  report: HealthReport
  /** How many can't be read. */
  unreadable: number
  openId: string | undefined
  onOpen: (id: string) => void
}

export function ItemsTable({ items, report, unreadable, openId, onOpen }: Props) {
  const { t } = useTranslation('passwords')
  const faultOf = useFaults(items, report)
  const starOf = (row: VaultItemRow) =>
    row.is_favorite && (
      <Star size={12} className="shrink-0 text-amber-text" aria-label={t('fields.favorite', 'Favorite')} />
    )
  const columns: TableColumn<ShownItem>[] = [
    {
      id: 'vault name',
      label: t('fields.name', 'Name'),
      width: 200,
      grow: 2,
      cell: ({ id, row, payload }) => (
        <span className="flex items-center gap-2.5">
          <Avatar name={row.name} size={24} shape="square" />
          <span className="grid min-w-0">
            <span className="flex min-w-0 items-center gap-1.5 leading-4">
              <RowButton onClick={() => onOpen(id)}>{row.name}</RowButton>
              {starOf(row)}
            </span>
            {payload?.url && (
              <span className="truncate text-2xs leading-3.5 text-muted-foreground">{hostOf(payload.url)}</span>
            )}
          </span>
        </span>
      ),
    },
    {
      id: 'username',
      label: t('fields.username', 'Username'),
      width: 160,
      grow: 2,
      cell: ({ payload }) => payload?.username && <span className="text-muted-foreground">{payload.username}</span>,
    },
    { id: 'password', label: t('fields.password', 'Password'), width: 120, cell: (item) => faultOf(item) || ' ' },
    {
      id: 'copy',
      label: t('copy.label', 'Copy'),
      width: 90,
      grow: 0,
      isEnd: true,
      cell: (item) => <CopyButtons item={item} />,
    },
  ]
  return (
    <DataTable
      label={t('tabs.items', 'Logins')}
      rows={items}
      columns={columns}
      nameOf={({ row }) => row.name}
      openId={openId}
      listRow={(item) => ({
        title: item.row.name,
        end: starOf(item.row),
        mark: <Avatar name={item.row.name} size={36} shape="square" />,
        detail: item.payload?.username ?? hostOf(item.payload?.url),
        badge: faultOf(item),
        onOpen: () => onOpen(item.id),
      })}
      after={
        unreadable > 0 && (
          <output className="flex h-11 items-center gap-2.5 border-b px-4 text-sm text-muted-foreground md:px-9">
            <FileWarning size={16} className="shrink-0" aria-hidden />
            {t('unreadable', {
              count: unreadable,
              defaultValue_one: '{{count}} item cannot be read',
              defaultValue_other: '{{count}} items cannot be read',
            })}
          </output>
        )
      }
    />
  )
}
