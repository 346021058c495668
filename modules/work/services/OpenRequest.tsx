import { lazyPart } from '~/packages/core/boot/lazyPart'

/** A request beside the page that one is on. */
export const OpenRequest = lazyPart(async () => (await import('~/modules/work/requests/OpenedRequest')).OpenedRequest)
