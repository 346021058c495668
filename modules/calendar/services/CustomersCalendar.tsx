import { lazyPart } from '~/packages/core/boot/lazyPart'

/** A month of what customers have planned with the workspace, for the pages about them. */
export const CustomersCalendar = lazyPart(() =>
  import('~/modules/calendar/page/CustomersCalendar').then((file) => file.CustomersCalendar),
)
