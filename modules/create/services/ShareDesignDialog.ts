import { lazyPart } from '~/packages/core/boot/lazyPart'

/** Shares a design with people and by links, and shows what visitors answered. */
export const ShareDesignDialog = lazyPart(() =>
  import('~/modules/create/sharing/ShareDesignDialog').then((file) => file.ShareDesignDialog),
)
