import { useSearchParams } from 'react-router'
import { VenuePage } from '~/modules/retail/services/VenuePage'
import { useStaffRights } from '~/modules/retail/services/useStaffRights'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { Tabs } from '~/shared/ui/Tabs'
import { RoleList } from './RoleList'
import { RosterWeek } from './RosterWeek'
import { StaffList } from './StaffList'

/** The shifts of a venue, its staff and what they may do. */
export function RosterScreen() {
  const { t } = useTranslation('retail')
  return (
    <VenuePage title={t('roster.title', 'Staff roster')} ground="sheet" scrolls={false}>
      {(venue) => <Roster key={venue.id} venue={venue} />}
    </VenuePage>
  )
}

function Roster({ venue }: { venue: Venue }) {
  const { t } = useTranslation('retail')
  const [params, setParams] = useSearchParams()
  const { query, may } = useStaffRights(venue)
  return (
    <QueryView query={query}>
      {() => {
        const tabs = [
          { value: 'week', label: t('roster.week', 'Week'), isOpen: may('schedule_view') || may('timesheet_view') },
          { value: 'staff', label: t('roster.staff', 'Staff'), isOpen: may('staff_view') },
          { value: 'roles', label: t('roster.roles', 'Roles'), isOpen: may('roles_view') },
        ].filter(({ isOpen }) => isOpen)
        const shown = tabs.find(({ value }) => value === params.get('tab')) ?? tabs[0]
        if (!shown) {
          return (
            <EmptyState
              title={t('roster.closed', 'You do not have access to the roster')}
              text={t('roster.closedText', 'Whoever manages the shop can give your role the right to see it')}
            />
          )
        }
        return (
          <>
            {tabs.length > 1 && (
              <Tabs
                isPageWide
                label={t('roster.title', 'Staff roster')}
                value={shown.value}
                onChange={(tab) => setParams(tab === 'week' ? {} : { tab }, { replace: true })}
                tabs={tabs}
              />
            )}
            {shown.value === 'week' && <RosterWeek venue={venue} may={may} />}
            {shown.value === 'staff' && <StaffList venue={venue} mayEdit={may('staff_edit')} />}
            {shown.value === 'roles' && <RoleList venue={venue} mayEdit={may('roles_edit')} />}
          </>
        )
      }}
    </QueryView>
  )
}
