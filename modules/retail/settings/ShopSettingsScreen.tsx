import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { VenuePage } from '~/modules/retail/services/VenuePage'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { FormSection } from '~/shared/ui/FormSection'
import { QueryView } from '~/shared/ui/QueryView'
import { Locations } from './Locations'
import { hoursOf, type DayHours, type Weekday } from '~/packages/core/ordering/openingHours'
import { OpeningHoursEditor } from './OpeningHoursEditor'
import { openingHoursQuery } from './settingsData'

/** When a venue is open, and the places from which the company trades. */
export function ShopSettingsScreen() {
  const { t } = useTranslation('shop')
  const isManager = useModuleAccess().canAccess('retail', 'manage')
  return (
    <VenuePage title={t('nav:shopSettings', 'Shop settings')}>
      {(venue) => (
        <div key={venue.id} className="max-w-form">
          <OpeningHours venue={venue} isManager={isManager} />
          <Locations venue={venue} isManager={isManager} />
        </div>
      )}
    </VenuePage>
  )
}

function OpeningHours({ venue, isManager }: { venue: Venue; isManager: boolean }) {
  const { t } = useTranslation('shop')
  const refresh = useTableRefresh()
  const queryClient = useQueryClient()
  const { queryKey, ...rest } = openingHoursQuery(venue)
  const query = useQuery({ queryKey, ...rest })
  const change = useMutation({
    mutationFn: async ({ day, hours }: { day: Weekday; hours: DayHours }) => {
      const { open: p_open, close: p_close, closed: p_closed } = hours
      await backendClient
        .rpc('set_opening_hours', { p_venue_id: venue.id, p_day: day, p_open, p_close, p_closed })
        .throwOnError()
    },
    // One after the other, so that the last one stays.
    scope: { id: `opening hours ${venue.id}` },
    // Shown at once; what could not be saved goes back.
    onMutate: ({ day, hours }) => {
      const before = queryClient.getQueryData(queryKey)
      queryClient.setQueryData(queryKey, { ...Object(before), [day]: hours })
      return before
    },
    onError: (_error, _change, before) => queryClient.setQueryData(queryKey, before),
    onSettled: () => refresh('epos_store_settings'),
    meta: { failureTitle: t('settingsPage.hours.failed', 'The opening hours could not be saved') },
  })
  return (
    <FormSection
      title={t('settingsPage.hours.title', 'Opening hours')}
      text={
        isManager
          ? t('settingsPage.hours.text', 'Changes are saved at once')
          : t('settingsPage.hours.closedTo', 'Whoever manages the shop can change them')
      }
      columns={1}
    >
      <QueryView query={query} size="panel">
        {(stored) => (
          <OpeningHoursEditor
            hours={stored}
            disabled={!isManager}
            onChange={(day, changes) => change.mutate({ day, hours: { ...hoursOf(stored, day), ...changes } })}
          />
        )}
      </QueryView>
    </FormSection>
  )
}
