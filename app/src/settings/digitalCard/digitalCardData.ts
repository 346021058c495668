import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { DigitalCard } from './digitalCard'

const columns =
  'id, display_name, job_title, company, email, phone, website, linkedin_url, twitter_url, instagram_url, bio, slug, show_create_card_cta, primary_color, secondary_color, avatar_url, logo_url'

/** The person's card in a workspace, if they have made one. */
export const digitalCardQuery = (workspaceId: string, userId: string) =>
  queryOptions({
    queryKey: ['digital-card', workspaceId, userId],
    queryFn: async ({ signal }): Promise<DigitalCard | null> => {
      const own = backendClient
        .from('digital_cards')
        .select(columns)
        .match({ workspace_id: workspaceId, user_id: userId })
      const { data } = await own.order('created_at').limit(1).abortSignal(signal).maybeSingle().throwOnError()
      return data
    },
  })

export const addressTakenQuery = (slug: string, cardId: string) =>
  queryOptions({
    queryKey: ['card-address', slug, cardId],
    queryFn: async ({ signal }): Promise<boolean> => {
      // Whoever goes on typing asks for another one.
      await new Promise((resolve) => setTimeout(resolve, 200))
      const asked = backendClient.rpc('is_card_address_taken', { p_slug: slug, p_card_id: cardId })
      return (await asked.abortSignal(signal).throwOnError()).data
    },
    enabled: slug !== '',
    staleTime: 10_000,
  })
