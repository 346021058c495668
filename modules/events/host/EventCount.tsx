import { RowCount } from '~/shared/records/RowCount'

export const EventCount = () => <RowCount table="social_events" list="social-events" />
