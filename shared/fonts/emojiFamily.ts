/** The typeface of the application for machines that have no emoji. */
export const emojiFamily = 'Emoji Fallback'

/** For signs that are emoji only where a mark after them says so: it draws them in colour wherever it is named. */
export const signFamily = 'Emoji Signs'

export const hasEmoji = (text: string): boolean => /\p{Emoji_Presentation}|\ufe0f/u.test(text)
