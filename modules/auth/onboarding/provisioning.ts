import { phonePlatform } from '~/packages/core/boot/phonePlatform'
import { languageOfTag } from '~/packages/core/languages/formats'
import { translations } from '~/packages/core/translations'
import { functionsAddress } from '~/packages/db/backendSettings'
import { edgeFunctionHeaders } from '~/packages/db/edgeFunctionHeaders'
import { applyRegionHeader, dataRegions, getRoutingRegion, keepRegion, regionHeader } from '~/packages/db/routingRegion'
import type { WizardData } from './wizard'

export class ProvisioningError extends Error {
  /** The token is not known where it was shown: another region may know it. */
  readonly unauthorized: boolean
  /** The server failed, and may do better in a moment. */
  readonly retryable: boolean

  constructor(message: string, { unauthorized = false, retryable = false } = {}) {
    super(message)
    this.unauthorized = unauthorized
    this.retryable = retryable
  }
}

type Request = {
  payload: object
  token: string
  /** Empty asks no region in particular; undefined the browser's own. */
  regionOverride?: string
}

export async function requestProvisionWorkspace({ payload, token, regionOverride }: Request): Promise<string> {
  const headers = applyRegionHeader(edgeFunctionHeaders(token), regionOverride)
  if (regionOverride === '') delete headers[regionHeader]
  const answer = await fetch(`${functionsAddress}/provision-workspace`, {
    method: 'POST',
    headers,
    body: JSON.stringify(payload),
  })
  const { workspace_id, error }: { workspace_id?: string; error?: string } = await answer.json().catch(() => ({}))
  if (answer.status === 401) {
    const regionAttempted = headers[regionHeader] ?? '(none)'
    console.warn('provision-workspace 401:', { serverMessage: error, regionAttempted, hasToken: token !== '' })
    throw new ProvisioningError(error ?? 'Your sign-in expired', { unauthorized: true })
  }
  if (answer.status >= 500) throw new ProvisioningError(`provision-workspace ${answer.status}`, { retryable: true })
  if (!answer.ok || error) throw new ProvisioningError(error ?? `provision-workspace returned ${answer.status}`)
  if (!workspace_id) throw new ProvisioningError('provision-workspace returned no workspace_id')
  return workspace_id
}

/** Makes the workspace where the person's account is known, and remembers that region. */
export async function provisionWorkspaceAcrossRegions({
  payload,
  token,
}: Omit<Request, 'regionOverride'>): Promise<{ workspace_id: string; resolvedRegion?: string }> {
  const stored = getRoutingRegion()
  const regions = new Set([stored, ...dataRegions.map(({ id }) => id)].filter(Boolean))
  let refusal: ProvisioningError | undefined
  for (const region of [...regions, '']) {
    try {
      const workspace_id = await requestProvisionWorkspace({ payload, token, regionOverride: region })
      if (region && region !== stored) keepRegion(region)
      return { workspace_id, resolvedRegion: region || undefined }
    } catch (error) {
      if (!(error instanceof ProvisioningError) || !error.unauthorized) throw error
      refusal = error
    }
  }
  throw refusal ?? new ProvisioningError('provision-workspace failed across all regions')
}

/** What the backend is told of the new workspace. Branding that was skipped stays out of it. */
export function provisioningPayload(data: WizardData, brand: string | undefined): object {
  const branding = {
    logo_url: data.logoUrl,
    primary_color: data.primaryColor,
    secondary_color: data.secondaryColor,
  }
  const language = languageOfTag(translations.language)
  const wish = {
    name: data.workspaceName.trim(),
    country: data.country,
    brand,
    brand_ownership_claim: data.brandOwnershipClaim,
    description: data.brandDescription,
    industry: data.industry,
    website: data.hasNoWebsite ? '' : data.websiteUrl,
    email: data.businessEmail,
    phone: data.businessPhone,
    address: data.businessAddress,
    template_style: data.bringOwnTemplates ? '' : data.templateStyle,
    ...(!data.brandingSkipped && branding),
    created_via: phonePlatform(),
    // Their profile does not know it yet. What is named in English stays as it is.
    language: language === 'en' ? '' : language,
  }
  return Object.fromEntries(Object.entries(wish).filter(([, value]) => value))
}
