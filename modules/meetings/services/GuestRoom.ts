import { lazyPart } from '~/packages/core/boot/lazyPart'

/** The door and the room for whoever was invited by mail. */
export const GuestRoom = lazyPart(() =>
  import('~/modules/meetings/room/MeetingPlace').then((file) => file.MeetingPlace),
)
