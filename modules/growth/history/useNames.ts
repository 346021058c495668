import { useQueries } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { useUserId } from '~/packages/core/identity/useUserId'
import { profileQuery } from '~/packages/core/people/profilesData'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { entityByIdQuery } from '~/modules/growth/services/useEntityById'
import type { TimelineLine } from './timelineLines'

const distinct = (ids: (string | null)[]) => [...new Set(ids)].filter((id) => id !== null)

/** How the people in a history are called. Members who left are looked up one by one. */
export function useNames(lines: TimelineLine[]) {
  const { t } = useTranslation('crm')
  const me = useUserId()
  const workspaceId = useWorkspaceId()
  const { members, isLoading } = useWorkspaceMembers()
  const known = new Map(members.map((member) => [member.user_id, member.display_name]))
  const gone = distinct(lines.map((line) => line.actor_id)).filter((id) => !isLoading && !known.has(id))
  const profiles = useQueries({ queries: gone.map(profileQuery) })
  const contactIds = distinct(lines.map((line) => (line.source === 'activity' ? line.contact_id : null)))
  const contacts = useQueries({ queries: contactIds.map((id) => entityByIdQuery(workspaceId, 'contact', id)) })

  return {
    member: (id: string | null): string => {
      if (id === null) return t('timeline.nobody', 'Zorvex')
      if (id === me) return t('timeline.you', 'You')
      const profile = profiles[gone.indexOf(id)]?.data
      return known.get(id) ?? profile?.display_name ?? t('timeline.someone', 'Somebody')
    },
    contact: (id: string | null): string => {
      const contact = contacts[contactIds.indexOf(id ?? '')]
      return contact?.isLoading ? '…' : contact?.data?.label || t('timeline.theContact', 'the contact')
    },
  }
}
