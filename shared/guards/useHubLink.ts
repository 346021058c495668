import { useMemo, useState } from 'react'
import { buildSettings } from '~/packages/core/buildSettings'
import { buildHubLink } from '~/packages/core/hosts/hubLink'
import { languageKey } from '~/packages/db/spokenLanguage'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useOmnarContext } from '~/packages/core/workspace/useOmnarContext'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { localText } from '~/packages/db/textStore'

const ownLanguage = () => localText.get(languageKey) || navigator.language.split('-')[0]

/** Where somebody reads more of an app that is not open here; nothing where the platform has no hub. */
export function useHubLink(reason: string, targetApp: string | undefined): string | undefined {
  const { currentTenant } = useOmnarContext()
  const { currentWorkspace } = useCurrentWorkspace()
  const [lang] = useState(ownLanguage)
  const { omnar_access_token: token, user_id: userId } = getOmnarSession() ?? {}
  const tenantId = currentTenant?.tenant_id
  const brandName = currentTenant?.branding.brand_name
  const fromGlimmora = currentWorkspace?.brand_slug === 'glimmora'
  return useMemo(
    () =>
      buildHubLink(buildSettings.hubAddress, {
        reason,
        targetApp,
        tenantId,
        token,
        userId,
        lang,
        brandName,
        fromGlimmora,
      }),
    [reason, targetApp, tenantId, token, userId, lang, brandName, fromGlimmora],
  )
}
