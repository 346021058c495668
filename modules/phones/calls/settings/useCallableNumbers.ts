import { useCallPhoneNumbers } from '~/modules/phones/services/calls/phoneNumbers'
import { useTelecomRegions } from '~/packages/core/phones/useTelecomRegions'

/** The numbers of the workspace, and whether calls from there can be carried: until the countries are known, all of them. */
export function useCallableNumbers() {
  const { phoneNumbers, isLoading, query } = useCallPhoneNumbers()
  const regions = useTelecomRegions()
  const { enabledRegions } = regions
  const isKnown = !regions.isLoading && enabledRegions.length > 0
  const usable = enabledRegions
    .filter((region) => region.twilio_account_sid_encrypted && region.twilio_auth_token_encrypted)
    .map(({ country_code }) => country_code)
  const isRegionEnabled = (code: string | null) => !isKnown || !code || usable.includes(code)
  const numbers = phoneNumbers.map((one) => ({ ...one, regionEnabled: isRegionEnabled(one.country_code) }))
  const firstUsable = numbers.find(({ regionEnabled }) => regionEnabled)
  return {
    numbers,
    query,
    isLoading: isLoading || regions.isLoading,
    hasNumbers: numbers.length > 0,
    hasUsableNumbers: firstUsable !== undefined,
    firstUsableId: (firstUsable ?? numbers[0])?.id ?? '',
    isRegionEnabled,
  }
}
