import { jsonObject } from '~/packages/db/jsonObject'
import { useCurrentWorkspace } from './useCurrentWorkspace'

/** The currency in which new papers and deals of the workspace start; undefined until the workspace is read. */
export function useWorkspaceCurrency(): string | undefined {
  const { currentWorkspace, loading } = useCurrentWorkspace()
  if (loading) return undefined
  const { default_currency } = jsonObject(currentWorkspace?.settings.document_defaults)
  return typeof default_currency === 'string' && default_currency ? default_currency : 'USD'
}
