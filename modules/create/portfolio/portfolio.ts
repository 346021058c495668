import { queryOptions } from '@tanstack/react-query'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'

export type ShownProject = { id: string; name: string; kind: string; thumbnail_url: string | null }

/** What everybody may see of somebody who made their profile public. */
export type PortfolioProfile = {
  username: string
  display_name: string | null
  avatar_url: string | null
  bio: string | null
  portfolio_headline: string | null
  website: string | null
  instagram: string | null
  facebook: string | null
  linkedin: string | null
  projects: ShownProject[]
}

export const portfolioQuery = (username: string) =>
  queryOptions({
    queryKey: ['portfolio', username],
    queryFn: () =>
      callAsVisitor<PortfolioProfile | null>('/rest/v1/rpc/public_profile', {
        p_username: decodeURIComponent(username),
      }),
  })
