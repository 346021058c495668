import { queryOptions } from '@tanstack/react-query'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'

/** What a person is told whose settings could not be saved. */
export function mapSettingsSaveError(error: unknown): string {
  const t = translations.t
  const message =
    (error instanceof Error ? error.message : typeof error === 'string' && error) ||
    t('ui-settings:save.failed', 'Failed to save')
  if (/omnar-sdk|PATCH/.test(message))
    return t('ui-settings:save.tryAgain', 'Failed to save settings. Please try again.')
  if (/401|Unauthorized/.test(message))
    return t('ui-settings:save.expired', 'Session expired. Please refresh the page.')
  if (/403|Forbidden/.test(message))
    return t('ui-settings:save.forbidden', 'You do not have permission to update these settings.')
  if (/500|Internal/.test(message)) return t('ui-settings:save.serverError', 'Server error. Please try again later.')
  return message
}

/** The legal entities of the company, its main one first. */
export function companyEntitiesQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['company-entities', workspaceId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('company_entities')
        .select('id, entity_name, legal_name, website, email, phone, registration_number, tax_id, address')
        .eq('workspace_id', workspaceId)
        .order('is_primary', { ascending: false })
        .order('entity_name')
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    enabled: workspaceId !== '',
  })
}
