/** To everybody's screen, and under a message of the meeting. */
export const reactionEmojis = ['👍', '❤️', '👏', '😂', '🎉', '🤔']
