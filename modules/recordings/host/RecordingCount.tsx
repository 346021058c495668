import { RowCount } from '~/shared/records/RowCount'

export const RecordingCount = () => <RowCount table="social_recordings" list="social-recordings" />
