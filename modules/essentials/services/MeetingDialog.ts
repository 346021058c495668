import { lazyPart } from '~/packages/core/boot/lazyPart'

export const MeetingDialog = lazyPart(() =>
  import('~/modules/essentials/meetings/MeetingDialog').then((file) => file.MeetingDialog),
)
