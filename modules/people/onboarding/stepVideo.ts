import { queryOptions } from '@tanstack/react-query'
import { resolveStorageKeys } from '~/packages/core/files/signedUrls'
import { backendClient } from '~/packages/db/backendClient'

const bucket = 'journey-videos'

/** Whether the video of a step is the company's own, and no address. */
export const isOwnVideo = (url: string): boolean => /^[\da-f-]{36}\/onboarding_steps\//.test(url)

/** Stores a video for a step. Whoever sees that may watch it. */
export async function storeVideo(workspaceId: string, stepId: string, file: File): Promise<string> {
  const path = `${workspaceId}/onboarding_steps/${stepId}/${crypto.randomUUID()}`
  const { error } = await backendClient.storage.from(bucket).upload(path, file, { contentType: file.type })
  if (error) throw error
  return path
}

/** Where the video of a step plays. */
export const stepVideoQuery = (url: string) =>
  queryOptions({
    queryKey: ['step-video', url],
    queryFn: async () => (isOwnVideo(url) ? ((await resolveStorageKeys([url], bucket))[url] ?? null) : url),
    staleTime: 3600_000,
  })
