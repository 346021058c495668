import type { QueryClient } from '@tanstack/react-query'
import { browserCountry } from '~/packages/core/countries'
import { emptyProgramSpec } from '~/packages/core/marketing/programs/adProgramSpec'
import { backendClient } from '~/packages/db/backendClient'
import { adAccountsQuery } from '~/modules/marketing/ads/adsData'

type Place = { queryClient: QueryClient; workspaceId: string; workspaceCurrency: string; country: string | undefined }

/** Stores a new program, in the money of the account that ads begin with. Answers its id. */
export async function beginProgram({
  queryClient,
  workspaceId,
  workspaceCurrency,
  country = browserCountry(),
}: Place): Promise<string> {
  const accounts = await queryClient.fetchQuery(adAccountsQuery(workspaceId))
  const currency = accounts.find((one) => one.is_default)?.currency ?? workspaceCurrency
  const id = crypto.randomUUID()
  const p_spec = emptyProgramSpec(currency, [country].filter(Boolean))
  const made = { p_workspace_id: workspaceId, p_program_id: id, p_spec }
  await backendClient.rpc('create_ad_program', made).throwOnError()
  return id
}
