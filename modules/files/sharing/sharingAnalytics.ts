import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

type Shared = { asset_id: string; asset_name: string; record_kind: 'file' | 'folder' }

/** How the links to files and folders are used. Visits, also those refused, are counted among the last fifty. */
export type SharingAnalytics = {
  activeLinks: number
  totalViews: number
  totalDownloads: number
  passwordProtected: number
  failedAttempts: number
  recentAccesses: (Shared & {
    id: string
    share_link_id: string
    accessed_at: string
    user_agent: string | null
    success: boolean
  })[]
  topSharedAssets: (Shared & { link_count: number; access_count: number })[]
}

export function sharingAnalyticsQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['sharing-analytics', workspaceId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .rpc('sharing_analytics', { p_workspace_id: workspaceId })
        .abortSignal(signal)
        .throwOnError()
      return data as SharingAnalytics
    },
    enabled: workspaceId !== '',
    staleTime: 30_000,
  })
}

type Agent = {
  device: 'desktop' | 'mobile' | 'tablet'
  browser: 'Chrome' | 'Safari' | 'Firefox' | 'Edge' | 'Unknown'
}

/** Browsers also name those that they are like, so the one that nobody else claims to be comes first. */
const browsers: [mark: RegExp, browser: Agent['browser']][] = [
  [/Edg/, 'Edge'],
  [/Firefox|FxiOS/, 'Firefox'],
  [/Chrome|CriOS/, 'Chrome'],
  [/Safari/, 'Safari'],
]

/** The device and browser of a visitor, as far as they say it. */
export function parseUserAgent(text: string | null | undefined): Agent {
  const agent = text ?? ''
  const device = /tablet|ipad/i.test(agent) ? 'tablet' : /mobile|android|iphone/i.test(agent) ? 'mobile' : 'desktop'
  return { device, browser: browsers.find(([mark]) => mark.test(agent))?.[1] ?? 'Unknown' }
}
