import { lazyPart } from '~/packages/core/boot/lazyPart'

export const ScheduleMeetingDialog = lazyPart(() =>
  import('~/modules/calendar/services/form/ScheduleMeetingDialog').then((file) => file.ScheduleMeetingDialog),
)
