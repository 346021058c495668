import type { QueryClient } from '@tanstack/react-query'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'

type Change = { id: string; before?: number; after?: number }

/** Publishes a website whose project was changed from one version to the next. Other changes that wait there stay with their author. */
export async function publishAgain({ id, before = 0, after }: Change, icon: string, queryClient: QueryClient) {
  const { iconAddress, publishSite, siteOfProjectQuery } = await import('~/modules/websites/publishing/sitesData')
  const site = await queryClient.fetchQuery({ ...siteOfProjectQuery(id), staleTime: 0 })
  if (!site?.publication || (site.published_version ?? 0) < before || site.project?.current_version !== after) return
  await publishSite({
    siteId: site.id,
    projectId: id,
    publication: crypto.randomUUID(),
    language: jsonText(jsonObject(site.settings).language),
    icon: iconAddress(icon),
  })
  await queryClient.invalidateQueries({ queryKey: ['websites'] })
}
