import { brandMetadataUpdate } from '~/packages/core/identity/brandMetadata'
import { backendClient } from '~/packages/db/backendClient'
import { localText, tabText } from '~/packages/db/textStore'

const tabKey = 'signup_brand'
const browserKey = 'onboarding_brand'

/** Keeps the brand that a person came by while they are away at a provider or in their mail. */
export function keepSignupBrand(brand: string | null | undefined): void {
  if (brand) tabText.set(tabKey, brand)
}

/** The same for a link that opens in another tab. */
export function keepOnboardingBrand(brand: string | null | undefined): void {
  if (brand) localText.set(browserKey, brand)
}

/** The brand that the person came by; empty when they came to the product itself. */
export function signupBrand(): string {
  const named = new URLSearchParams(location.search).get('brand')
  return (named || tabText.get(tabKey) || localText.get(browserKey) || '').trim().toLowerCase()
}

/** Notes at the account which brand brought it; without one nothing is noted. */
export async function recordSignupBrand(): Promise<string | undefined> {
  const brand = signupBrand()
  if (!brand) return undefined
  try {
    const { data } = await backendClient.auth.getSession()
    const changes = brandMetadataUpdate(brand, 'web', data.session?.user.user_metadata ?? {})
    if (changes) {
      const { error } = await backendClient.auth.updateUser({ data: changes })
      if (error) return undefined
    }
    return brand
  } catch {
    return undefined
  }
}
