/** The typeface of the application for machines that have no emoji. */
export const emojiFamily = 'Emoji Fallback'

export const hasEmoji = (text: string): boolean => /\p{Emoji_Presentation}|\ufe0f/u.test(text)
