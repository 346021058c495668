import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { jsonObject } from '~/packages/db/jsonObject'
import { postalAddressOf } from './campaignMail'

/** Where the company of the workspace gets its post, as mails to many have to say. */
export function usePostalAddress(): string {
  const { currentWorkspace } = useCurrentWorkspace()
  return postalAddressOf(jsonObject(currentWorkspace?.settings?.company_details), currentWorkspace?.name ?? '')
}
