/*
 * Carries out the creation in a fixed order: session, name of the person, logo, workspace, entry,
 * and then a full page load. A failed step stops those after it, apart from the logo, which falls
 * back to the address it had. `phase` goes from 0 to 2 for the progress screen.
 */
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { enterNewWorkspace } from '~/modules/auth/services/joining/enterNewWorkspace'
import { onboardingPath, resolvePostAuthPath } from '~/modules/auth/services/signIn/postAuthPath'
import { signupBrand } from '~/modules/auth/services/signIn/signupBrand'
import { showBrandStyles } from '~/packages/core/theme/brandStyles'
import { backendClient } from '~/packages/db/backendClient'
import { brandRules } from '~/shared/brand/brandRules'
import { logoForPapers } from '~/shared/brand/storeLogo'
import { ProvisioningError, provisioningPayload, provisionWorkspaceAcrossRegions } from './provisioning'
import { waitForSession } from './waitForSession'
import type { WizardData } from './wizard'
import { forgetWizardDraft } from './wizardDraft'

/** Makes the workspace and opens it, at the page that somebody came for. `phase` counts the steps that are done. */
export function useCreateWorkspace(userId: string) {
  const [phase, setPhase] = useState(0)
  const create = useMutation({
    mutationFn: async (data: WizardData) => {
      // A second try begins its count anew.
      setPhase(0)
      const session = await waitForSession()
      // The same kind of error as a refused token, so the wizard offers a new sign-in here too.
      if (!session) throw new ProvisioningError('Your sign-in expired', { unauthorized: true })
      const full_name = data.personName.trim()
      // An empty name is skipped, so it doesn't overwrite the one in the account.
      if (full_name) await backendClient.auth.updateUser({ data: { full_name } })
      setPhase(1)
      // A logo that can't be drawn at the moment keeps nobody from beginning.
      const logoUrl = await logoForPapers(data.logoUrl, userId).catch(() => data.logoUrl)
      const payload = provisioningPayload({ ...data, logoUrl }, signupBrand() || undefined)
      const { workspace_id } = await provisionWorkspaceAcrossRegions({ payload, token: session.access_token })
      setPhase(2)
      await enterNewWorkspace(workspace_id)
      // Comes after the entry, so a failure before it leaves the draft for another try.
      forgetWizardDraft(userId)
      // The first page comes in the company's colour.
      if (!data.brandingSkipped && data.primaryColor) showBrandStyles(brandRules(data.primaryColor))
      const path = resolvePostAuthPath(new URLSearchParams(location.search).get('redirect'))
      // The onboarding page itself would lead straight back here, so it is replaced by the home
      // page.
      location.assign(path === onboardingPath ? '/home' : path)
    },
    meta: { tellsFailure: true },
  })
  return { ...create, phase }
}
