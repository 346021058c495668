import { queryOptions, useQuery } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { FormSection } from '~/shared/ui/FormSection'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'

const myDefaultBookingTypeQuery = (workspaceId: string, userId: string) =>
  queryOptions({
    queryKey: ['booking-types', workspaceId, 'myDefault', userId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('hub_booking_types')
        .select('id, name, duration_minutes, public_slug, is_default')
        .match({ workspace_id: workspaceId, assigned_to: userId, is_default: true, is_active: true })
        .limit(1)
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      return data
    },
  })

/** The own booking type that stands for all; null for whoever has none. */
const useMyDefaultBookingType = () => useQuery(myDefaultBookingTypeQuery(useWorkspaceId(), useUserId()))

/** What others book with the person, unless they choose something else. */
export function BookingType() {
  const { t, i18n } = useTranslation('ui-settings')
  const { data } = useMyDefaultBookingType()
  if (!data) return null
  const { name, duration_minutes: minutes, public_slug: slug } = data
  const length = new Intl.NumberFormat(i18n.language, { style: 'unit', unit: 'minute', unitDisplay: 'long' })
  const text = (value: string | null) => value && <bdi>{value}</bdi>
  return (
    <FormSection
      columns={1}
      title={t('profile.booking', 'Meetings with you')}
      text={t('profile.bookingText', 'What people book with you')}
    >
      <PropertyList>
        <Property label={t('profile.bookingName', 'Meeting')} value={name} show={text} />
        <Property
          label={t('profile.bookingLength', 'Length')}
          value={minutes === null ? null : length.format(minutes)}
          show={text}
        />
        <Property label={t('profile.bookingAddress', 'Address')} value={slug} show={text} />
      </PropertyList>
    </FormSection>
  )
}
