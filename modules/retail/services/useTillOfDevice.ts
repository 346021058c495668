import { usePersistedState } from '~/shared/ui/usePersistedState'

/** The till that stands beside this device. Sales go into it as long as it is open. */
export const useTillOfDevice = (venueId: string) =>
  usePersistedState<string | null>(`zorvex:shop:till:${venueId}`, null)
