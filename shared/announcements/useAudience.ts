import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { getRoutingRegion } from '~/packages/db/routingRegion'
import { useNow } from '~/shared/ui/useNow'
import type { Announced, AnnouncementAudience } from './announcements'
import { countryQuery } from './announcementsData'

/** Who reads these announcements: the same for each place in which some stand. */
export function useAudience(announcements: Announced[] = []): AnnouncementAudience {
  const { i18n } = useTranslation()
  const { currentWorkspace, currentMembership, isAdmin, loading } = useCurrentWorkspace()
  const isForSome = announcements.some(({ target_regions }) => target_regions && target_regions.length > 0)
  const { data: country } = useQuery({ ...countryQuery(currentWorkspace), enabled: isForSome && !loading })
  return {
    now: useNow(),
    isAdmin,
    role: currentMembership?.role,
    workspaceId: currentMembership?.workspace_id,
    // To find it out takes longer than all else here, and mostly there is nothing to tell.
    region: announcements.length > 0 ? getRoutingRegion() : '',
    country,
    locale: i18n.language,
  }
}
