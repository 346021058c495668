import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useLocation } from 'react-router'
import { useUserId } from '~/packages/core/identity/useUserId'
import { filterAnnouncements, type DisplayMode, type PlatformAnnouncement } from './announcements'
import { announcementsQuery, dismissAnnouncement, sessionDismissals } from './announcementsData'
import { useAudience } from './useAudience'

type Options = { displayModes: DisplayMode[]; enabled?: boolean }

/** What the platform has to tell this person now, the most important first. */
export function useAnnouncements({ displayModes, enabled = true }: Options) {
  const queryClient = useQueryClient()
  const { pathname } = useLocation()
  const query = announcementsQuery(useUserId())
  const { data = [] } = useQuery({ ...query, enabled: enabled && query.enabled })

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

  const audience = {
    ...useAudience(data),
    dismissedIds: new Set(data.filter(({ dismissals }) => dismissals.length > 0).map(({ id }) => id)),
    sessionDismissedIds: new Set(sessionDismissals()),
    viewCounts: new Map(data.map(({ id, views }) => [id, views[0]?.view_count ?? 0])),
    pathname,
  }
  const ofPlace = data.filter(({ display_mode }) => displayModes.some((displayMode) => displayMode === display_mode))
  const unseen = filterAnnouncements(ofPlace, audience)
  const isRead = useIsRead(unseen, pathname)
  return {
    announcements: filterAnnouncements(ofPlace, audience, 'views').filter((one) => unseen.includes(one) || isRead(one)),
    dismiss: (announcement: PlatformAnnouncement) => dismissal.mutate(announcement),
  }
}

/** What stood there since the page was opened is being read: that it was seen by now takes it away with the next page. */
function useIsRead(shown: PlatformAnnouncement[], pathname: string): (announcement: PlatformAnnouncement) => boolean {
  const [reading, setReading] = useState({ pathname, ids: [] as string[] })
  const earlier = reading.pathname === pathname ? reading.ids : []
  const ids = [...new Set([...earlier, ...shown.map(({ id }) => id)])]
  if (reading.pathname !== pathname || ids.length > earlier.length) setReading({ pathname, ids })
  return ({ id }) => ids.includes(id)
}
