import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import type { LegalEntity } from '~/shared/companies/companies'
import { documentDefaultsOf, mergeDocumentDefaults, type DocumentDefaults } from './documentDefaults'

/** With what each paper begins that a company sends or gets: as it says itself, else as the workspace does. */
export function useDocumentDefaults() {
  const { settings, loading } = useWorkspaceSettings('document_defaults')
  const usual = documentDefaultsOf({ metadata: { document_defaults: settings } })
  return {
    isLoading: loading,
    defaultsOf: (company: Pick<LegalEntity, 'metadata'> | null): DocumentDefaults =>
      mergeDocumentDefaults(usual, documentDefaultsOf(company)),
  }
}
