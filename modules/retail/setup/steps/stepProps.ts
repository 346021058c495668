import type { Store } from '~/modules/retail/services/store/storeData'
import type { Venue } from '~/modules/retail/services/venue'
import type { StoreSetup } from '~/modules/retail/setup/useStoreSetup'

export type StepProps = { venue: Venue; store: Store; setup: StoreSetup }
