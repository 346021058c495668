import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Member } from '~/packages/core/people/membersData'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { useNow } from '~/shared/ui/useNow'
import { activeWithin, neededAs } from './leaving'

/** Why the signed-in member can't leave the workspace; undefined if they can. */
export function useReasonToStay(member: Member | undefined): { label: string; text: string } | undefined {
  const { t } = useTranslation('ui-settings')
  const { members } = useWorkspaceMembers()
  const now = useNow()
  const role = member && neededAs(member, members, now)
  if (role === 'owner') {
    return {
      label: t('team.lastOwner', 'Last owner'),
      text: t('team.lastOwnerText', 'Make another member an owner first'),
    }
  }
  if (role === 'admin') {
    return {
      label: t('team.lastActiveAdmin', 'Last active admin'),
      text: t('team.noOtherActiveAdminDays', 'No other active admin in the last {{days}} days', { days: activeWithin }),
    }
  }
  return undefined
}
