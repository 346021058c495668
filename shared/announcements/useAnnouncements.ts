import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useLocation } from 'react-router'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { getRoutingRegion } from '~/packages/db/routingRegion'
import { useNow } from '~/shared/ui/useNow'
import { filterAnnouncements, isOnAir, type DisplayMode, type PlatformAnnouncement } from './announcements'
import { announcementsQuery, dismissAnnouncement, sessionDismissals } from './announcementsData'

type Options = { displayModes: DisplayMode[]; enabled?: boolean }

/** What the platform has to tell this person now, the most important first. */
export function useAnnouncements({ displayModes, enabled = true }: Options) {
  const { i18n } = useTranslation()
  const queryClient = useQueryClient()
  const { pathname } = useLocation()
  const { currentWorkspace, currentMembership, isAdmin } = useCurrentWorkspace()
  const now = useNow()
  const query = announcementsQuery(useUserId())
  const { data = [] } = useQuery({ ...query, enabled: enabled && query.enabled })

  // The list of all countries is fetched only where an announcement is for some of them.
  const { data: country } = useQuery({
    queryKey: ['announcements', 'country', currentWorkspace?.id, currentWorkspace?.updated_at],
    queryFn: async () => {
      const [{ countryOfWorkspace }, { browserCountry }] = await Promise.all([
        import('~/packages/core/workspace/countryOfWorkspace'),
        import('~/packages/core/countries'),
      ])
      return countryOfWorkspace(currentWorkspace) ?? browserCountry()
    },
    enabled: data.some(({ target_regions }) => target_regions && target_regions.length > 0),
    staleTime: Infinity,
  })

  const dismissal = useMutation({
    mutationFn: dismissAnnouncement,
    // It is gone at once and stays gone, or comes back with the message that this has failed.
    onMutate: ({ id }) => {
      const before = queryClient.getQueryData(query.queryKey)
      queryClient.setQueryData(query.queryKey, (all) => all?.filter((announcement) => announcement.id !== id))
      return before
    },
    onError: (_error, _announcement, before) => queryClient.setQueryData(query.queryKey, before),
  })

  const announcements = filterAnnouncements(data, {
    dismissedIds: new Set(data.filter(({ dismissals }) => dismissals.length > 0).map(({ id }) => id)),
    sessionDismissedIds: new Set(sessionDismissals()),
    viewCounts: new Map(data.map(({ id, views }) => [id, views[0]?.view_count ?? 0])),
    isAdmin,
    role: currentMembership?.role,
    workspaceId: currentMembership?.workspace_id,
    // To find it out takes longer than all else here, and mostly there is nothing to tell.
    region: data.length > 0 ? getRoutingRegion() : '',
    country,
    locale: i18n.language,
    pathname,
  })
  return {
    announcements: announcements.filter(
      (announcement) =>
        isOnAir(announcement, now) && displayModes.some((displayMode) => displayMode === announcement.display_mode),
    ),
    dismiss: (announcement: PlatformAnnouncement) => dismissal.mutate(announcement),
  }
}
