import { nextPart } from '~/packages/core/boot/promptPart'

/** Whoever writes or only reads the first page goes without the cards of people. */
export const LateNameCards = nextPart(() => import('./NameCards').then((file) => file.NameCards))
