import { localText } from '~/packages/db/textStore'

/** Under names that begin so the browser keeps messages until they are stored. */
export const sendingKey = 'zorvex:chat-sending:'

export const hasUnfinished = (): boolean => localText.keys().some((key) => key.startsWith(sendingKey))
