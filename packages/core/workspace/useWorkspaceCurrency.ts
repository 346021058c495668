import { useWorkspaceSettings } from './useWorkspaceSettings'

/** The currency in which new papers and deals of the workspace start; undefined until the workspace is read. */
export function useWorkspaceCurrency(): string | undefined {
  const { settings, loading } = useWorkspaceSettings('document_defaults')
  if (loading) return undefined
  const { default_currency } = settings
  return typeof default_currency === 'string' && default_currency ? default_currency : 'USD'
}
