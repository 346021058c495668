/** How every answer begins that stands in for one of an AI, as long as none is connected. */
export const noProviderNotice = 'No AI provider is connected'

/** Whether an answer says only that there is none, or may still become one that does. */
export const isPlainAnswer = (text: string): boolean =>
  text !== '' && (text.startsWith(noProviderNotice) || noProviderNotice.startsWith(text))
