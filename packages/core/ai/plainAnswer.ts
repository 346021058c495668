/** How every answer begins that stands in for one of an AI, as long as none is connected. */
export const noProviderNotice = 'AI is not available here yet'

/** By which the backend marks what stands in for an answer, or for a job. */
export const isPlainId = (id: string | undefined): boolean => id?.startsWith('plain-') === true

/** Whether an answer says only that there is none, or may still become one that does. */
export const isPlainAnswer = (text: string): boolean =>
  text !== '' && (text.startsWith(noProviderNotice) || noProviderNotice.startsWith(text))
