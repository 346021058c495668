import { useQueries } from '@tanstack/react-query'
import { languageOfTag } from '~/packages/core/languages/formats'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { youReadsAsName } from '~/packages/core/languages/youReadsAsName'
import { useUserId } from '~/packages/core/identity/useUserId'
import { profileQuery } from '~/packages/core/people/profilesData'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import type { TimelineLine } from './timelineLines'

/** How the people who act in a history are called. Members who left are looked up one by one. */
export function useNames(lines: TimelineLine[]): (id: string | null) => string {
  const { t, i18n } = useTranslation('crm')
  const me = useUserId()
  const { members, isLoading } = useWorkspaceMembers()
  const known = new Map(members.map((member) => [member.user_id, member.display_name]))
  const acting = [...new Set(lines.map((line) => line.actor_id))]
  const gone = acting.filter((id) => id !== null && !isLoading && !known.has(id))
  const profiles = useQueries({ queries: gone.map(profileQuery) })

  return (id) => {
    if (id === null) return t('timeline.nobody', 'Zorvex')
    if (id === me && youReadsAsName(languageOfTag(i18n.language))) return t('timeline.you', 'You')
    const profile = profiles[gone.indexOf(id)]?.data
    return known.get(id) ?? profile?.display_name ?? t('timeline.someone', 'Somebody')
  }
}
