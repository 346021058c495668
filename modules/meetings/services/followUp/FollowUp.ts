import { lazyPart } from '~/packages/core/boot/lazyPart'

export const FollowUpDialog = lazyPart(() => import('./FollowUpDialog').then((file) => file.FollowUpDialog))
