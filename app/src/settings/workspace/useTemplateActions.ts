import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { backendClient } from '~/packages/db/backendClient'
import type { DocumentRecords } from '~/shared/documents/documentValues'
import { addressLine } from '~/shared/documents/documentValues'
import {
  regenerateSystemTemplates,
  seedSystemTemplates,
  type TemplateBrandContext,
} from '~/shared/documents/systemTemplates'
import { showToast } from '~/shared/ui/showToast'
import { companyDetailsOf } from './companyDetails'

function brandContextOf({ branding, company }: DocumentRecords): TemplateBrandContext {
  const details = companyDetailsOf(company)
  const { address_line1, address_line2, city, country, email, phone, website, legal_name } = details
  const text = (name: string) => (typeof branding[name] === 'string' ? branding[name] : undefined)
  return {
    companyName: legal_name || text('company_name'),
    logoUrl: text('logo_url'),
    primaryColor: text('primary_color'),
    address: addressLine({ address_line1, address_line2, city, country }),
    email,
    phone,
    website,
  }
}

/** Makes the built-in templates of a workspace, and makes them anew in another style. */
export function useTemplateActions(workspaceId: string, styleId: string, records: DocumentRecords | undefined) {
  const { t } = useTranslation('ui-settings')
  const queryClient = useQueryClient()
  const refresh = () =>
    Promise.all(['proposal-templates', 'workspaces'].map((name) => queryClient.invalidateQueries({ queryKey: [name] })))
  const tellFailure = (error: Error) =>
    showToast({
      kind: 'error',
      title: t('i18n.failedToGenerateDocuments', 'Failed to generate documents'),
      text: error.message,
    })
  const brandContext = records && brandContextOf(records)
  const generate = useMutation({
    mutationFn: async () => {
      const count = await seedSystemTemplates({ workspaceId, templateSetId: styleId, brandContext })
      await backendClient.rpc('set_missing_default_templates', { p_workspace_id: workspaceId }).throwOnError()
      return count
    },
    meta: { tellsFailure: true },
    onSuccess: (count) =>
      showToast({
        title:
          count > 0
            ? t('i18n.documentsGenerated', '{{count}} branded documents generated', { count })
            : t('i18n.documentsAlreadyGenerated', 'All documents for this style already exist'),
      }),
    onError: tellFailure,
    onSettled: refresh,
  })
  const changeStyle = useMutation({
    mutationFn: (nextId: string) => regenerateSystemTemplates(workspaceId, nextId, brandContext),
    meta: { tellsFailure: true },
    onError: tellFailure,
    onSettled: refresh,
  })
  return { generate, changeStyle }
}
