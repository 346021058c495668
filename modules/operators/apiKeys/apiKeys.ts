/*
 * Defines the statuses of an API key, how they look, and how one is derived from a row. It also
 * describes the key list itself: its id, address, first sort order and status filter. The ids of
 * keyStatuses double as the values of that filter.
 */
import { Ban, CircleCheck, Hourglass, KeyRound } from 'lucide-react'
import { text } from '~/packages/core/text'
import type { RecordList } from '~/shared/records/recordList'
import type { States } from '~/shared/records/states'

export type KeyStatus = 'active' | 'revoked' | 'expired'

/**
 * The States type asks for an entry for each KeyStatus, so a new status needs its label, icon and
 * tone here.
 */
export const keyStatuses: States<KeyStatus> = {
  active: { label: text('admin:apiKeys.active', 'Active'), icon: CircleCheck, tone: 'green' },
  revoked: { label: text('admin:apiKeys.revoked', 'Revoked'), icon: Ban, tone: 'red' },
  expired: { label: text('admin:apiKeys.expired', 'Expired'), icon: Hourglass, tone: 'amber' },
}
export const allKeys = { label: text('admin:apiKeys.all', 'All'), icon: KeyRound }

type Key = { is_active: boolean; revoked_at: string | null; expires_at: string | null }

/** What matters most about a key; one that ran out may still be active by its row. */
export function keyStatus({ is_active, revoked_at, expires_at }: Key, now: Date): KeyStatus {
  // Revocation is checked first, so a key that is both revoked and past its expiry reads as
  // revoked. With expires_at at 12:00 and now at 12:01 an unrevoked key is expired; at exactly
  // 12:00 it is still active, and without expires_at it does not run out.
  if (revoked_at || !is_active) return 'revoked'
  return expires_at && Date.parse(expires_at) < now.getTime() ? 'expired' : 'active'
}

export const keyList: RecordList = {
  id: 'api-keys',
  name: text('nav:apiKeys', 'API Keys'),
  href: '/super-admin/api-keys',
  sort: '-created_at',
  filters: [{ id: 'status', kind: 'choice', label: text('common:statusLabel', 'Status') }],
}
