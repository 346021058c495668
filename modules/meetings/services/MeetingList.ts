import { lazyPart } from '~/packages/core/boot/lazyPart'

export const MeetingList = lazyPart(() => import('./list/MeetingList').then((file) => file.MeetingList))
