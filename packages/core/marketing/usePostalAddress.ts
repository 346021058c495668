import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { jsonObject } from '~/packages/db/jsonObject'
import { postalAddressOf } from './campaignMail'

/** Where the company of the workspace gets its post, as mails to many have to say. */
export function usePostalAddress(language?: string): string {
  const { i18n } = useTranslation()
  const { currentWorkspace } = useCurrentWorkspace()
  const details = jsonObject(currentWorkspace?.settings?.company_details)
  return postalAddressOf(details, currentWorkspace?.name ?? '', language ?? i18n.language)
}
