import { jsonObject } from '~/packages/db/jsonObject'
import { useCurrentWorkspace } from './useCurrentWorkspace'

/** The currency in which new papers and deals of the workspace start. */
export function useWorkspaceCurrency(): string {
  const { currentWorkspace } = useCurrentWorkspace()
  const { default_currency } = jsonObject(currentWorkspace?.settings.document_defaults)
  return typeof default_currency === 'string' && default_currency ? default_currency : 'USD'
}
