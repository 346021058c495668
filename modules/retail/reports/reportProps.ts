import type { Days } from '~/modules/retail/services/figuresData'
import type { Venue } from '~/modules/retail/services/venue'
import type { Period } from './periods'

export type ReportProps = { venue: Venue; period: Period; days: Days }
