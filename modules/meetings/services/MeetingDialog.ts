import { lazyPart } from '~/packages/core/boot/lazyPart'

export const MeetingDialog = lazyPart(() =>
  import('~/modules/meetings/planning/MeetingDialog').then((file) => file.MeetingDialog),
)
