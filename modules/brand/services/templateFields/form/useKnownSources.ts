import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import type { KnownSources } from '~/modules/brand/services/templateFields/autoFill'
import {
  buildHubPlaceholderMaps,
  buildUserValueMaps,
  normalTag,
} from '~/modules/brand/services/templateFields/hubPlaceholders'
import { useUserId } from '~/packages/core/identity/useUserId'
import { buildSignatureVariables, toSignatureProfile } from '~/packages/core/mail/signatureVariables'
import { profileQuery } from '~/packages/core/people/profilesData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { filledPlacesQuery } from '~/shared/brand/filledPlaces'
import { myPlaceholderValuesQuery, placeholdersQuery } from '~/shared/brand/placeholdersData'
import { useCompanyFields } from '~/shared/companies/useCompanyFields'
import { useListingFromUrl } from './useListingFromUrl'

/** What is known of the person, the brand and the listing that the address names. Without `isAuto` only the names of fields are. */
export function useKnownSources(isAuto: boolean) {
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const hubs = useQuery(placeholdersQuery(workspaceId))
  const written = useQuery(myPlaceholderValuesQuery(workspaceId, userId))
  const profile = useQuery({ ...profileQuery(userId), enabled: userId !== '' })
  const places = useQuery(filledPlacesQuery(workspaceId, userId))
  const { values: company } = useCompanyFields()
  const { listing, isLoading, isError, searchKey, searchTerm } = useListingFromUrl(isAuto)
  const sources = useMemo((): KnownSources => {
    const rows = hubs.data ?? []
    const values = new Map((isAuto ? (written.data ?? []) : []).map((row) => [row.placeholder_id, row.value]))
    const ofBrand = isAuto ? rows.filter(({ source_type }) => source_type === 'brand_asset') : []
    const pictures = ofBrand.flatMap(({ variable_key }) => {
      const picture = places.data?.[variable_key ?? '']?.picture
      const value = picture?.storageKey ?? picture?.address
      return value ? [[normalTag(variable_key), value] as const] : []
    })
    const colors = ofBrand.flatMap(({ variable_key }) => {
      const own = places.data?.[variable_key ?? '']?.colors
      return own?.length ? [[normalTag(variable_key), own] as const] : []
    })
    return {
      hubMaps: buildHubPlaceholderMaps(rows),
      profile: isAuto ? buildSignatureVariables(toSignatureProfile(profile.data)) : {},
      userValueMaps: buildUserValueMaps(rows, values),
      brandPictures: new Map(pictures),
      brandColors: new Map(colors),
      listing,
      company,
    }
  }, [hubs.data, written.data, profile.data, places.data, listing, company, isAuto])
  // What cannot be had is typed.
  const isPending = [hubs, written, profile, places].some((query) => query.isPending && !query.isPaused)
  return {
    sources,
    isPending: isPending || isLoading,
    hasNoListing: isError,
    /** By which a design knows its house or flat later. */
    listingTerms: listing ? [{ search_key: searchKey, search_term: searchTerm }] : undefined,
  }
}
