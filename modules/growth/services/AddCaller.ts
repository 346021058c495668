import { promptPart } from '~/packages/core/boot/promptPart'

/** Stands with each call and text, so that only pages which show one fetch it. */
export const AddCaller = promptPart(() => import('./AddCallerButton').then((file) => file.AddCallerButton))
